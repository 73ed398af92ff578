/*
 * Fires a salvo of pooled rockets that fly by script instead of physics forces. Each is popped,
 * activated with the shared hit point and its own index, then moved by `OnFrame` through the
 * virtual `UpdateTime`, which a homing variant extends. Contact, arrival, range and flight time
 * all end in `BulletDone`, which sets off the blast through the launcher and returns the rocket.
 * `blockedMovement` ties this together: while it is set, steps and contacts are ignored.
 */
#include "world/weapons/launchers/RocketLauncher.h"
#include "engine/core/Describe.h"
#include "engine/math/Math.h"
#include "engine/math/Random.h"
#include "engine/physics/Collider.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/settings/catalogues/WeaponSettings.h"
#include "foundation/util/extensions/CustomVelmoExtensions.h"
#include "world/abilities/portal/PortalTransition.h"
#include "world/characters/Agent.h"
#include "world/characters/damage/Health.h"
#include "world/characters/ragdoll/RagdollHelper.h"
#include "world/gameplay/GameHelper.h"
#include "world/hits/Hits.h"
#include "world/population/SmartPooler.h"
#include "world/projectiles/effects/SpawnTimed.h"
#include "world/vehicles/aircraft/HelicopterAI.h"
#include "world/weapons/VirtualTarget.h"

ENGINE_DESCRIBE(App::RocketLauncher) {
    ENGINE_FIELD(impactBlueprint);
    ENGINE_FIELD(rocketLauncherBullet);
}
ENGINE_DESCRIBE(App::RocketLauncherBullet) {
    ENGINE_FIELD(layerMask);
    ENGINE_FIELD(path);
    ENGINE_FIELD(bulletSpeed);
    ENGINE_FIELD(preciseNavigation);
    ENGINE_FIELD(maxFlyTime);
}
ENGINE_DESCRIBE(App::RM202Bullet) {}

namespace App {

using engine::Random, engine::Ref, engine::Vector3;

void RocketLauncher::OnShoot(const Ref<engine::Sceneling>&) {
    const engine::RayHit& hit = VirtualTarget()->Hit();
    if (!hit) return;
    // The rockets share one target point; the index and a random shift are what spread them.
    for (int index = 0; index < SalvoSize; ++index) GetBulletFromPool()->Activate(hit.point, this, index);
}

// The blueprint must carry a `RocketLauncherBullet`, since `OnShoot` uses the result at once.
Ref<RocketLauncherBullet> RocketLauncher::GetBulletFromPool() const {
    return GetComponentSafe<RocketLauncherBullet>(
        GameplayDirector()->SmartPooler()->Pop(rocketLauncherBullet, m_AttackPosition->Position()));
}

void RocketLauncher::DisplayImpact(Vector3 hitPoint) const { SpawnTimed(impactBlueprint, hitPoint, {}, 3); }

void RocketLauncher::ThrowAndDecreaseHealth(GravityTarget& target, const Push& push) {
    const Ref<engine::Sceneling> object = target.Owner();
    if (object->FindComponent<HelicopterAI>()) return; // only a direct hit hurts one
    // The body goes limp before it is thrown, so that the push acts on the ragdoll.
    if (const auto ragdoll = object->FindComponent<RagdollHelper>()) ragdoll->SetRagdolled(true);
    target.Throw(push.direction, push.force);
    Tumble(target);
    Hurt(object, push.falloff);
}

void RocketLauncherBullet::Activate(Vector3 target, const Ref<RocketLauncher>& launcher, int index) {
    Activate_Internal(target, launcher, index);
    // Set last, so that `OnFrame` moves nothing before the first launch has filled in the flight
    // state. Later flights are started and ended by `blockedMovement` alone.
    isActivated = true;
}

void RocketLauncherBullet::Activate_Internal(Vector3 target, const Ref<RocketLauncher>& launcher, int index) {
    rocketLauncher = launcher;
    // Settings and owner are kept here because a hit still needs them when the launcher is gone.
    weaponSettingsItem = launcher->Settings();
    owner = launcher->Owner();
    targetPoint = target;
    range = weaponSettingsItem->m_Range;
    initialPosition = launcher->AttackPosition()->Position();
    Sceneling()->SetParent({});
    Sceneling()->SetPose(initialPosition, owner->Rotation());
    Sceneling()->SetActive(true);
    blockedMovement = false;

    randomShift = {Random::Range(-0.5f, 0.5f), Random::Range(-0.5f, 0.5f), Random::Range(-0.5f, 0.5f)};
    wayTimer = distanceFromHero = 0;
    totalDistanceToTarget = Distance(initialPosition, target);
    // For a target along +z, `right` is (1, 0, 0), and the sides are left, right, up-right and
    // up-left. The last two are about 1.41 long and so pull harder. An index outside the table
    // keeps the previous side.
    const Vector3 right = Cross(Vector3::Up, target - initialPosition).Unit();
    const Vector3 sides[] = {-right, right, right + Vector3::Up, -right + Vector3::Up};
    if (index >= 0 && index < std::ssize(sides)) iniWayVector = sides[index];
}

void RocketLauncherBullet::OnFrame(float deltaTime) {
    // A rocket moves at most a metre at a time: long frames are split, so that it keeps its speed.
    const int steps = std::max(1, int(std::ceil(bulletSpeed * deltaTime)));
    // At 25 metres per second a frame of 0.1 s gives ceil(2.5) = 3 steps of about 0.83 metres. If
    // one of them ends the flight, the rest do nothing.
    for (int step = 0; step < steps && isActivated; ++step) UpdateTime(deltaTime / float(steps));
}

void RocketLauncherBullet::UpdateTime(float deltaTime) {
    if (blockedMovement) return;
    wayTimer += deltaTime;
    if (wayTimer > maxFlyTime) return BulletDone();

    const auto rocket = Sceneling();
    const Vector3 position = rocket->Position();
    Vector3 goal = position + rocket->Forward();
    bool steers = true;
    if (!preciseNavigation) {
        distanceFromHero = Distance(initialPosition, position);
        // A curved flight is pulled sideways and steered only in its first half: with a target 40
        // metres away, it keeps its last heading once it is 20 metres from the launch point.
        steers = distanceFromHero < totalDistanceToTarget / 2;
        if (steers) goal += iniWayVector * path.At(wayTimer);
    }
    rocket->SetPosition(engine::MoveTowards(position, goal, bulletSpeed * deltaTime));
    // One that seeks its target to the end must not pass beside it.
    const float scatter = preciseNavigation ? engine::Clamp01(Distance(position, targetPoint) / 10) : 1;
    // The shift is at most half a metre per axis. In precise flight it fades over the last 10
    // metres: 5 metres away, a shift of 0.5 becomes 0.25.
    if (steers) rocket->LookAt(targetPoint + randomShift * scatter);
    if (Distance(rocket->Position(), targetPoint) < 0.05f || distanceFromHero > range) BulletDone();
}

void RocketLauncherBullet::OnTriggerEnter(const Ref<engine::Collider>& other) {
    if (blockedMovement || !IsHittable(other, layerMask, owner) || other->FindComponent<PortalTransition>()) return;
    // Settled before `Batter` and `Burst` act on the collider, which may change what it belongs
    // to.
    const Struck struck = Identify(other);
    Batter(other, Sceneling()->Position());
    Burst(other, Sceneling()->Position());
    WeaponDamageHelper::ApplyDamage(struck.health, weaponSettingsItem, owner);
    // Health is read after the damage, so the hit that brings a vehicle from 0.7 to 0.6 already
    // counts.
    if (struck.vehicle && struck.health && struck.health->GetCurrentHealth() < 0.66f)
        GameHelper::TryKickOffDriver(struck.object);
    BulletDone();
}

void RocketLauncherBullet::BulletDone() {
    // The first call wins: a contact during the blast, or a second one in the same frame, cannot
    // set it off again.
    if (std::exchange(blockedMovement, true)) return;
    const Vector3 position = Sceneling()->Position();
    if (rocketLauncher) rocketLauncher->ExplosionDetection(position);
    // Tested again because the blast runs other code that may remove the launcher.
    if (rocketLauncher) rocketLauncher->DisplayImpact(position);
    ReturnOrDestroy(Sceneling());
}

// Runs for each partial step, before the base moves the rocket, so that steering and the arrival
// test use the target's current place. The aim is half a metre above its origin. Turning after it
// to the end takes `preciseNavigation`, as a curved flight stops steering halfway.
void RM202Bullet::UpdateTime(float deltaTime) {
    // A target that despawns is parked with its pool: the rocket flies on to where it last was.
    if (m_TargetTransform && m_TargetTransform->IsActive())
        SetTargetPoint(m_TargetTransform->Position() + Vector3::Up * 0.5f);
    else
        m_TargetTransform = {};
    RocketLauncherBullet::UpdateTime(deltaTime);
}

}
