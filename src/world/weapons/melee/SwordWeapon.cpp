/*
 * Resolves the contacts of heavy swung weapons into cut limbs, battered bodies, damage and throws.
 * `SwordWeapon::OnTrigger` is the common sequence; the hammers wrap it with a guard against
 * repeats and a throw, while the slapping weapon runs a sequence of its own. Throws go through
 * `gravityTargetManager`, which is bound to the owner at initialization, advanced in the fixed
 * update and emptied on enabling and disabling. The slash effect runs apart from the contacts:
 * `OnSwing` starts its delay and `OnUpdate` shows it.
 */
#include "world/weapons/melee/SwordWeapon.h"
#include "engine/animation/BoneChain.h"
#include "engine/core/Describe.h"
#include "engine/math/Random.h"
#include "engine/physics/Collider.h"
#include "engine/render/Renderer.h"
#include "engine/scene/Blueprint.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "world/characters/damage/Health.h"
#include "world/characters/ragdoll/RagdollHelper.h"
#include "world/characters/ragdoll/RagdollInteractor.h"
#include "world/combat/melee/MeleeWeaponController.h"
#include "world/gameplay/GameHelper.h"
#include "world/hits/Hits.h"
#include "world/player/PlayerAnimatorHandler.h"
#include "world/population/SmartPooler.h"
#include "world/projectiles/effects/SpawnTimed.h"
#include "world/projectiles/explosions/HeadExplosion.h"

ENGINE_DESCRIBE(App::SwordWeapon) {
    ENGINE_FIELD(cutBoneChance);
    ENGINE_FIELD(slashParticle);
    ENGINE_FIELD(slashParticleVisibleTime);
    ENGINE_FIELD(hitEffectBlueprint);
    ENGINE_FIELD(restrictedKickOffVehicleTypes);
}
ENGINE_DESCRIBE(App::DeathSword) {}
ENGINE_DESCRIBE(App::ThrowingHammer) { ENGINE_FIELD(throwMultiplier); }
ENGINE_DESCRIBE(App::DevilsHammer) {}
ENGINE_DESCRIBE(App::SledgeHammer) { ENGINE_FIELD(headExplosionBlueprint); }
ENGINE_DESCRIBE(App::SlappingWeapon) {
    ENGINE_FIELD(tailAnimator);
    ENGINE_FIELD(tailRenderer);
    ENGINE_FIELD(tailPreviewMaterialRef);
}

namespace App {

using engine::Random;
using engine::Vector3;

SwordWeapon::SwordWeapon() { maxDistance = 3; }
// Defined here because the header only forward-declares the blueprint type that a member holds.
SwordWeapon::~SwordWeapon() = default;

void SwordWeapon::OnInitialize() {
    KnockDownWeapon::OnInitialize();
    gravityTargetManager.Initialize(Owner());
}

void SwordWeapon::OnObjectDisabled() {
    gravityTargetManager.ClearTargets();
    if (slashParticle) slashParticle->SetActive(false);
}

void SwordWeapon::OnFixedUpdate(float step) { gravityTargetManager.OnFixedUpdate(step); }

void SwordWeapon::OnSwing() {
    KnockDownWeapon::OnSwing();
    if (!slashParticle) return;
    // Each swing restarts the delay and hides the slash of the one before, so that switching it on
    // later starts it afresh.
    slashDuration.Run(slashParticleVisibleTime);
    slashParticle->SetActive(false);
}

void SwordWeapon::OnUpdate(float) {
    if (!slashParticle || !slashDuration.Done()) return;
    // The timer is stopped so that the slash is switched on once for a swing. If the attack state
    // has ended before the delay runs out, the slash stays hidden until another swing.
    slashDuration.Stop();
    if (meleeWeaponController && meleeWeaponController->IsInAttackState()) slashParticle->SetActive(true);
}

void SwordWeapon::DisplayHitEffectParticles(Vector3 position) const { SpawnTimed(hitEffectBlueprint, position, {}, 3); }

void SwordWeapon::OnTrigger(const ColliderRef& other, const ColliderRef& weapon) {
    const Struck struck = Identify(other);
    // Read before the calls below act on the object, so that the particles appear where the
    // contact took place.
    const Vector3 contact = other->Sceneling()->Position();
    if (cutBoneChance > Random::Value()) CutLimb(other, Owner());
    Batter(other, Position());
    const bool isPane = Burst(other, Position());
    if (isPane) playRandomSound(nonHumanHitSounds);
    if (isPane || struck.health) DisplayHitEffectParticles(contact);
    if (struck.IsCreature()) ApplyDamageToEnemy(struck.object, weapon);
    if (struck.vehicle) ApplyDamageToVehicle(struck.object, weapon);
    GameHelper::TryKickOffDriver(struck.vehicle, &restrictedKickOffVehicleTypes);
}

bool SwordWeapon::CanThrowVehicle(const VehicleComponents& vehicle) {
    using enum VehicleType;
    constexpr std::array heavy{Helicopter, Tank, Mech, Airplane, Train, Transformer};
    return std::ranges::find(heavy, vehicle.type) == heavy.end();
}

void SwordWeapon::Throw(const SceneRef& target, float multiplier) {
    constexpr float FlightTime = 1.5f; // seconds
    constexpr float HumanStrength = 8; // what throws a car would only topple a person
    if (!target || !Owner()) return;
    const Vector3 direction = (target->Position() - Owner()->Position()).Unit().Flat() * multiplier;
    // Both ragdoll components are needed for the human path. A target that lacks either one is
    // tried as a vehicle, and one that is neither is left where it is.
    if (target->FindComponent<RagdollInteractor>() && target->FindComponent<RagdollHelper>()) {
        const auto human = gravityTargetManager.AddHumanTarget(target);
        // Without an entry from the manager there is nothing to drive, so the target is neither
        // lifted nor thrown.
        if (!human) return;
        human->Lift(Random::Range(0.01f, 0.05f));
        human->Throw(direction * HumanStrength, 0.15f);
        // The fall and the standing up share one duration, so the body is not told to rise before
        // its flight time is over.
        human->Fall(FlightTime);
        human->SetAutoStandUp(FlightTime);
    } else if (const auto hub = target->FindComponent<VehicleComponents>(); hub && CanThrowVehicle(*hub)) {
        const auto vehicle = gravityTargetManager.AddVehicleTarget(target);
        if (!vehicle) return;
        vehicle->Lift(0.1f);
        vehicle->Throw(direction, 0.1f);
        vehicle->Fall(FlightTime);
    }
}

// --- Hammers

void ThrowingHammer::OnTrigger(const ColliderRef& other, const ColliderRef& weapon) {
    const auto controller = meleeWeaponController;
    const Struck struck = Identify(other);
    // A contact that belongs to no known object is tracked under the collider's own object, so the
    // guard below has a key for it too.
    const SceneRef victim = struck ? struck.object : other->Sceneling();
    // A repeated contact is dropped whole: no second cut, effect, damage or throw. The pair is
    // recorded at the end, after the sword's handling and the throw have run.
    if (controller->IsTargetInTargetList(victim, other)) return;
    SwordWeapon::OnTrigger(other, weapon);
    Throw(victim, throwMultiplier);
    controller->AddNewTarget(victim, other);
}

// A quarter of the plain hammer's default throw: a person is thrown with 0.25 × 8 = 2, a vehicle
// with 0.25.
SledgeHammer::SledgeHammer() { throwMultiplier = 0.25f; }
SledgeHammer::~SledgeHammer() = default;

void SledgeHammer::OnTrigger(const ColliderRef& other, const ColliderRef& weapon) {
    const SceneRef victim = Identify(other).object;
    const auto handler =
        victim && victim->Tag() == Tags::Enemy ? victim->FindComponent<PlayerAnimatorHandler>() : nullptr;
    // The head bone is compared with the touched object itself, so a blow to the chest or an arm
    // does not count. This has to precede the inherited handler, because its `CutLimb` may take
    // the head off.
    if (handler && handler->Animator()->Bone(engine::HumanBone::Head) == other->Sceneling())
        HeadExplosion(victim); // while he still has one
    ThrowingHammer::OnTrigger(other, weapon);
}

void SledgeHammer::HeadExplosion(const SceneRef& target) {
    // The type below needs its `App::` prefix, since inside this class the bare name finds the
    // method. Without a blueprint the blow simply has no head effect.
    if (headExplosionBlueprint)
        GameplayDirector()
            ->SmartPooler()
            ->Pop(headExplosionBlueprint)
            ->FindComponent<App::HeadExplosion>()
            ->SetTarget(target, this, 0.01f, false);
}

// --- The slap

SlappingWeapon::SlappingWeapon() = default;
SlappingWeapon::~SlappingWeapon() = default;

void SlappingWeapon::OnUpdate(float deltaTime) {
    SwordWeapon::OnUpdate(deltaTime);
    // The tail's bone chain is switched off while the owner runs and back on as soon as he stops.
    if (tailAnimator && meleeWeaponController) tailAnimator->SetEnabled(!meleeWeaponController->IsInRunState());
}

void SlappingWeapon::OnTrigger(const ColliderRef& other, const ColliderRef& weapon) {
    const Struck struck = Identify(other);
    // The sword's handler is not called from here, so this weapon skips the limb roll, the hit
    // particles and the kick-off list.
    Batter(other, Position());
    if (Burst(other, Position())) playRandomSound(nonHumanHitSounds);
    if (struck.IsCreature()) {
        Throw(struck.object, 1);
        ApplyDamageToEnemy(struck.object, weapon);
    } else if (struck) {
        // The rider comes off first, before his vehicle is damaged and sent flying.
        ThrowOffRider(struck.vehicle);
        ApplyDamageToVehicle(struck.object, weapon);
        Throw(struck.object, 1);
    }
}

void SlappingWeapon::OnActivatePreviewMode() {
    if (tailAnimator) tailAnimator->SetEnabled(false);
    if (!tailRenderer || !tailPreviewMaterialRef.IsSet()) return;
    // Saved only while nothing is held. A second activation in a row would otherwise store the
    // preview material as the original.
    if (!tailOrgMaterial) tailOrgMaterial = tailRenderer->SharedMaterial();
    tailRenderer->SetMaterial(tailPreviewMaterialRef.Load());
}

void SlappingWeapon::OnDeactivatePreviewMode() {
    if (tailAnimator) tailAnimator->SetEnabled(true);
    // The exchange empties the store along with the restoring, so a second deactivation leaves the
    // material alone and the next preview saves it anew.
    if (tailRenderer && tailOrgMaterial) tailRenderer->SetMaterial(std::exchange(tailOrgMaterial, nullptr));
}

}
