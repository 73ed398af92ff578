/*
 * Shoots a slow-acting projectile at the current aim point and throws about what it touches. The
 * bullet is given this weapon and reports back through ProcessTargets, which collects the people
 * or vehicles at the collider and starts a routine. That routine goes over the gravity manager's
 * targets in up to three passes, a frame apart: people, vehicles, then damage for those still
 * inactive. PigGun adds a choking driver through the hook that the vehicle pass calls.
 */
#include "world/weapons/special/ParticleWeapon.h"
#include "engine/core/Describe.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "foundation/util/extensions/CustomVelmoExtensions.h"
#include "foundation/util/time/Runlets.h"
#include "world/abilities/effects/ChokeHelper.h"
#include "world/characters/Agent.h"
#include "world/characters/damage/Health.h"
#include "world/hits/Hits.h"
#include "world/player/CharacterModesHandler.h"
#include "world/projectiles/ParticleBullet.h"
#include "world/projectiles/effects/SpawnTimed.h"
#include "world/vehicles/VehicleComponents.h"
#include "world/weapons/VirtualTarget.h"

ENGINE_DESCRIBE(App::ParticleWeapon) {
    ENGINE_FIELD(m_NotKickOffVehicle);
    ENGINE_FIELD(hitForceBulletVehicleMultiplier);
    ENGINE_FIELD(hitForceBulletHumanMultiplier);
    ENGINE_FIELD(bulletLifeTime);
    ENGINE_FIELD(particleBullet);
    ENGINE_FIELD(layerMask);
}
ENGINE_DESCRIBE(App::PigGun) {
    ENGINE_FIELD(painMale);
    ENGINE_FIELD(painFemale);
}

namespace App {

using engine::Collider, engine::Ref, engine::Vector3;

namespace {

constexpr float ParticleDownTime = 4; ///< seconds until a thrown target is let go

}

void ParticleWeapon::OnInitialize() {
    KnockbackFirearm::OnInitialize();
    // Cleared here because OnDeinitialize sets it, and the weapon may be initialized again.
    m_IsDeinitialized = false;
    const WhoIsMasks& masks = WhoIs::Masks();
    allHumansDef = WhoIsMasks::MergeMasks({masks.AllHumans(), masks.AllRagdollableHumans(), masks.Boss()});
}

void ParticleWeapon::OnDeinitialize() {
    KnockbackFirearm::OnDeinitialize();
    // The routines use this weapon after each wait, so they must not outlive its active time.
    for (engine::RunletHandle routine : m_LiftRunlets) routine.Stop();
    m_IsDeinitialized = true;
}

void ParticleWeapon::OnShoot(const Ref<engine::Sceneling>& outer) {
    static const engine::Name shotTrigger("Shot");
    const engine::RayHit& hit = VirtualTarget()->Hit();
    // Without an aim point there is no direction for the bullet, so neither the bullet nor the
    // animation starts.
    if (!hit) return;
    const Vector3 start = outer->Position();
    const auto object = SpawnTimed(particleBullet, start, engine::Quaternion::Look(hit.point - start), bulletLifeTime);
    if (const auto bullet = GetComponentSafe<ParticleBullet>(object))
        bullet->Activate(this, layerMask, bulletLifeTime, Range(), SparedBy(Owner()));
    SetAnimationTrigger(shotTrigger);
}

void ParticleWeapon::ProcessTargets(const Ref<Collider>& collider, BulletAction bulletAction) {
    addedTargets.Clear();
    // Reset for each hit, so that LastHumanTarget cannot return somebody lifted by an earlier one.
    m_LastHumanTarget = {};
    const Vector3 push = AwayFrom(Position(), collider);
    Dent(collider, push);
    Break(collider, push);
    if (collider)
        gravityTargetManager.TryAddHumanOrVehicle(collider, allHumansDef, &addedTargets, true, true,
                                                  &m_NotKickOffVehicle, false);
    // Finished routines are dropped first, otherwise the list would grow with every hit.
    m_LiftRunlets.RemoveAll([](engine::RunletHandle routine) { return !routine; });
    m_LiftRunlets.Add(App::Runlets::Start(LiftTargets(collider, std::move(bulletAction))));
}

// Collider and action are taken by value because the routine goes on after ProcessTargets has
// returned.
engine::Runlet ParticleWeapon::LiftTargets(Ref<Collider> collider, BulletAction bulletAction) {
    gravityTargetManager.IsRunningRunlett = true;
    // A multiplier of 0 skips its pass without costing a frame. With 10 for humans and 0 for
    // vehicles, people are thrown first, and one frame later the vehicles, still inactive, are
    // only damaged.
    const std::pair<Pass, bool> passes[] = {{Pass::Humans, hitForceBulletHumanMultiplier > 0},
                                            {Pass::Vehicles, hitForceBulletVehicleMultiplier > 0},
                                            {Pass::DamageOnly, true}};
    for (const auto& [pass, isWanted] : passes) {
        if (!isWanted) continue;
        LiftTargets(pass, collider, bulletAction);
        co_await engine::NextFrame();
    }
    gravityTargetManager.IsRunningRunlett = false;
}

void ParticleWeapon::LiftTargets(Pass pass, const Ref<Collider>& collider, const BulletAction& bulletAction) {
    const GravityTargetList targets = gravityTargetManager.Targets; // a death may disarm this weapon
    for (int i = targets.Count(); i-- > 0;) {
        const GravityTargetPtr& target = targets[i];
        // Active targets are already being handled by a lift, and those without an owner have
        // nothing left to move or damage.
        if (target->IsActive() || !target->Owner()) continue;
        if (pass == Pass::DamageOnly) {
            ApplyDamage(*target);
            // Left in the list until its next tick, it would be damaged again by a hit on something else.
            gravityTargetManager.Targets.Remove(target);
        } else if (pass == Pass::Vehicles && target->Is<VehicleGravityTarget>()) {
            OnLiftVehicle(*target->As<VehicleGravityTarget>());
        } else if (pass == Pass::Humans && target->Is<HumanGravityTarget>()) {
            OnLiftHuman(*target->As<HumanGravityTarget>());
        }
        if (bulletAction) bulletAction(collider);
    }
}

void ParticleWeapon::OnLiftHuman(HumanGravityTarget& target) {
    // Set before the bullet's action runs for this target, so that the action can already ask for
    // LastHumanTarget.
    m_LastHumanTarget = target.Owner();
    target.Lift(0.001f);
    // The throw points from the weapon to the body. Without a body it is left out, but the target
    // still falls and takes damage.
    if (const auto& body = target.Rigidbody())
        target.Throw((body->Sceneling()->Position() - Position()).Unit(), hitForceBulletHumanMultiplier);
    target.Fall(ParticleDownTime);
    target.SetAutoStandUp(ParticleDownTime);
    ApplyDamage(target);
}

void ParticleWeapon::OnLiftVehicle(VehicleGravityTarget& target) {
    const Ref<engine::Sceneling> object = target.Owner();
    const auto vehicle = object->FindComponent<VehicleComponents>();
    // An empty vehicle, or an object without VehicleComponents, skips this block and goes straight
    // to the lift.
    if (const Ref<engine::Sceneling> driver = vehicle ? vehicle->driver : nullptr) {
        if (const auto modes = driver->FindComponent<CharacterModesHandler>()) modes->StopRunningVehicleDrivers();
        OnVehicleDriverHit(driver);
        Provoke(object->FindComponent<Agent>(), AgentOwner(), DamageTypes::Shot);
        // With the default list a car with a driver is damaged but stays on the ground, while an
        // empty car is lifted and thrown like other vehicles.
        if (m_NotKickOffVehicle.Contains(vehicle->type)) return ApplyDamage(target);
    }
    target.Lift(0.1f);
    target.Throw((object->Position() - Position()).Unit(), hitForceBulletVehicleMultiplier);
    target.Fall(ParticleDownTime);
    ApplyDamage(target);
}

void ParticleWeapon::ApplyDamage(const GravityTarget& target) const {
    // The class name is needed: this overload hides the inherited one, and an unqualified call
    // would look for a GravityTarget. The owner is checked again because it may have gone since
    // the target was listed.
    if (target.Owner()) WeaponBase::ApplyDamage(target.Owner()->FindComponent<Health>());
}

// Reached only from the vehicle pass, so a PigGun whose vehicle multiplier is 0 makes no driver
// choke. It also runs for vehicles that are then not lifted.
void PigGun::OnVehicleDriverHit(const Ref<engine::Sceneling>& driver) {
    ChokeHelper::StartChoke(driver, painFemale, painMale);
}

}
