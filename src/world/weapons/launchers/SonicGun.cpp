/*
 * Sends one reusable wave object forward and flings what its trigger volume meets. Contacts reach
 * the gun through an event subscribed at initialization; the gun finds the gravity targets behind
 * each collider and throws them. Three lists, emptied at each shot, keep a body with several
 * colliders from being thrown or hurt repeatedly. Damage is deferred to a component on the flung
 * body, which waits for the landing. The wave leaves its gun's hierarchy while it travels, and
 * `Dissable` puts it back.
 */
#include "world/weapons/launchers/SonicGun.h"
#include "engine/animation/Animator.h"
#include "engine/core/Describe.h"
#include "engine/effects/Particles.h"
#include "engine/math/Math.h"
#include "engine/math/Random.h"
#include "engine/physics/Collider.h"
#include "foundation/app/WhoIs.h"
#include "world/abilities/gravity/GravityTargetKinds.h"
#include "world/characters/damage/Health.h"
#include "world/characters/ragdoll/RagdollHelper.h"
#include "world/characters/ragdoll/RagdollInteractor.h"
#include "world/hits/Hits.h"
#include "world/player/PlayerAnimatorHandler.h"
#include "world/weapons/VirtualTarget.h"

ENGINE_DESCRIBE(App::SonicGun) {
    ENGINE_FIELD(humanForceMultiplier);
    ENGINE_FIELD(vehicleForceMultiplier);
    ENGINE_FIELD(sonicGunTrigger);
    ENGINE_FIELD(sonicGunBullet);
    ENGINE_FIELD(sparks);
    ENGINE_FIELD(sparksFire);
}
ENGINE_DESCRIBE(App::SonicGunBullet) {
    ENGINE_FIELD(shotSpeed);
    ENGINE_FIELD(effectAnimator);
}
ENGINE_DESCRIBE(App::SonicGunTrigger) {}
ENGINE_DESCRIBE(App::SonicGunDamage) {}

namespace App {

using engine::Random, engine::Ref, engine::Vector3;

void SonicGun::OnInitialize() {
    KnockbackFirearm::OnInitialize();
    sonicGunTrigger->_OnTriggerEnter.Add(this, &SonicGun::OnGravityTriggerEnter);
    for (const auto& system : sparks) system->Play();
}

void SonicGun::OnDeinitialize() {
    KnockbackFirearm::OnDeinitialize();
    if (sonicGunBullet) sonicGunBullet->Dissable(); // a wave on its way would outlive the gun
}

void SonicGun::OnShoot(const Ref<engine::Sceneling>&) {
    // Emptied before the wave is released, so that even its first contact is judged as new.
    collided.Clear();
    impactObjects.Clear();
    healths.Clear();
    sonicGunBullet->Activate();
    if (!sparksFire) return;
    sparksFire->Sceneling()->SetActive(true);
    sparksFire->Play();
}

void SonicGun::OnGravityTriggerEnter(const Ref<engine::Collider>& collider) {
    if (Owner() && !WhoIs::Compare(collider, WhoIs::Masks().Player()) &&
        !collider->Sceneling()->IsChildOf(SparedBy(Owner())))
        ThrowOwner(collider);
}

// The first `Batter` runs at every contact, from the gun's position; the second runs once per
// collider and shot, from the owner's. The collider is tested after the first because battering
// may destroy it.
void SonicGun::ThrowOwner(const Ref<engine::Collider>& collider) {
    Batter(collider, Position());
    if (!collider) return;
    const int known = gravityTargetManager.Targets.Count();
    AddTargetsOf(collider, true);
    // Only targets added by this contact are handled: with 3 known and 2 added, indices 3 and 4.
    // The pointer is copied out because a reference into the list could dangle if the throw made
    // it grow.
    for (int i = known; i < gravityTargetManager.Targets.Count(); ++i) {
        const GravityTargetPtr target = gravityTargetManager.Targets[i];
        ThrowCheck(*target);
    }
    if (collider && collided.AddUnique(collider)) Batter(collider, Owner()->Position());
}

void SonicGun::ThrowCheck(GravityTarget& target) {
    const Ref<engine::Sceneling> object = target.Owner();
    // `AddUnique` stands last, so that rejected objects are not recorded.
    if (!object || object->Layer() == Layers::Player || !impactObjects.AddUnique(object)) return;
    target.SetState(GravityState::None);
    ApplyForce(target);
    const auto health = object->FindInParents<Health>();
    // Several thrown parts can share one `Health` further up; each is thrown, but the damage is
    // scheduled once.
    if (health && healths.AddUnique(health)) object->FindOrAdd<SonicGunDamage>()->ApplyDamageOnGround(health, this);
}

void SonicGun::ApplyForce(GravityTarget& target) const {
    const Vector3 offset = target.Owner()->Position() - Owner()->Position();
    const float downTime = Random::Range(3.0f, 7.0f);
    HumanGravityTarget* const human = target.As<HumanGravityTarget>();
    target.Lift(0.2f);
    // The height difference is dropped in favour of a small random lift: an offset of (6, 1, 0)
    // gives (2, 0.07 to 0.25, 0). The horizontal part grows with distance. A null `human` converts
    // to false and selects the vehicle multiplier.
    target.Throw(Vector3{offset.x, Random::Range(0.2f, 0.75f), offset.z} / 3, GetForceMultiplier(human));
    target.Fall(downTime);
    if (human) human->SetAutoStandUp(downTime);
}

void SonicGunBullet::Activate() {
    constexpr float Reach = 20; // metres
    static const engine::Name distortion("Gravity Gun Distortion OUT");
    const auto wave = Sceneling();
    // Works only while the wave is still below its gun, so the gun is found on the first shot and
    // remembered before the wave is detached.
    if (!gravityGun) gravityGun = wave->Parent()->FindComponent<SonicGun>();
    const auto gun = gravityGun->Sceneling();
    targetPosition =
        gun->Position() + gravityGun->VirtualTarget()->DirectionFrom(gun->Position(), gun->Forward()) * Reach;
    // Switched off during the move, so that a wave still travelling starts anew instead of
    // dragging its trigger back through the scene.
    wave->SetActive(false);
    wave->SetParent({});
    wave->SetPosition(gravityGun->AttackPosition()->Position());
    wave->LookAt(targetPosition);
    wave->SetActive(true);
    if (effectAnimator) effectAnimator->Play(distortion, 0, 0);
}

void SonicGunBullet::OnFrame(float deltaTime) {
    // A detached wave is not destroyed along with its gun, so it removes itself.
    if (!gravityGun) return Sceneling()->Destroy();
    const Vector3 position = engine::MoveTowards(Sceneling()->Position(), targetPosition, shotSpeed * deltaTime);
    Sceneling()->SetPosition(position);
    // At the default speed the 20 metres take 0.4 s. The second test ends a wave whose gun has
    // meanwhile moved far away.
    if (Distance(position, targetPosition) < 0.1f || Distance(position, gravityGun->Position()) > 50) Dissable();
}

void SonicGunBullet::Dissable() {
    Sceneling()->SetActive(false);
    // Before the first shot the gun is unset, but the wave is then still its child.
    if (gravityGun) Sceneling()->SetParent(gravityGun->Sceneling());
}

void SonicGunDamage::ApplyDamageOnGround(const Ref<Health>& health, const Ref<SonicGun>& gun) {
    weaponSettingsItem = gun->Settings();
    owner = gun->Owner();
    m_Removal.Cancel(); // a second shot gets its full time
    // One second more than the longest wait, so with the default 4 the component stays for 5
    // seconds and the damage comes first.
    m_Removal = CallLater(lifeTime + 1, [this] { Destroy(); });
    if (Sceneling()->IsActive()) StartRunlet(ApplyDamage(health));
}

// Takes `health` by value because it is used after the wait. A body still in the air at the
// deadline is hurt anyway, and one without an animator handler is hurt at once.
engine::Runlet SonicGunDamage::ApplyDamage(Ref<Health> health) {
    const Ref<engine::Sceneling> target = health->Sceneling();
    const auto animator = target->FindComponent<PlayerAnimatorHandler>();
    const double deadline = engine::Time::PhysicsNow() + lifeTime;
    while (animator && !animator->OnGround() && engine::Time::PhysicsNow() < deadline) co_await engine::NextFrame();
    // Checked after the wait, during which the body may have died or vanished.
    if (!health || health->Dead() || target->Layer() == Layers::Player) co_return;

    Scream(target);
    WeaponDamageHelper::ApplyDamage(health, weaponSettingsItem, owner);
    const auto ragdoll = target->FindComponent<RagdollHelper>();
    const auto interactor = target->FindComponent<RagdollInteractor>();
    // Only survivors are laid down with a stand-up timer.
    if (health->Dead() || !ragdoll || !interactor) co_return;
    ragdoll->SetRagdolled(true);
    interactor->SetStandUpTimer(Random::Range(3.0f, 6.0f));
    interactor->standUpBlocked = false;
}

}
