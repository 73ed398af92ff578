/*
 * Works out an explosion inside a sphere: props near the centre are battered, then targets are
 * gathered in `gravityTargetManager` and each is thrown and hurt according to its distance, and
 * last the shooter takes a share. Two free functions serve lobbed shots, one choosing the point to
 * aim at and the other scattering the direction.
 */
#include "world/weapons/launchers/BlastLauncher.h"
#include "engine/core/Describe.h"
#include "engine/math/Random.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "foundation/app/WhoIs.h"
#include "world/abilities/gravity/GravityTargetKinds.h"
#include "world/characters/damage/Health.h"
#include "world/hits/Hits.h"
#include "world/weapons/VirtualTarget.h"

ENGINE_DESCRIBE(App::BlastLauncher) {
    ENGINE_FIELD(humanForceMultiplier);
    ENGINE_FIELD(vehicleForceMultiplier);
    ENGINE_FIELD(damageRadius);
    ENGINE_FIELD(targetMask);
}

namespace App {

using engine::Random, engine::Ref, engine::Vector3;

void BlastLauncher::ExplosionDetection(Vector3 point) {
    gravityTargetManager.ClearTargets();
    // Each query reports at most 64 colliders. Both queries write into this array, so `struck`
    // must not be read after the second one.
    std::array<Ref<engine::Collider>, 64> colliders;
    const auto find = [&] {
        const int count = engine::Physics::FindInSphere(colliders, point, damageRadius,
                                                        {.layers = targetMask, .hitsTriggers = false});
        return std::span(colliders).first(count);
    };
    const auto struck = find();
    if (struck.empty()) return;
    for (const auto& collider : struck)
        if (collider) HitPropsInBlast(collider, point);
    for (const auto& collider : find()) // again: a broken prop may have taken the place of scenery
        if (collider) AddTargetsOf(collider, ThrowsLooseBodies());

    // A copy: a death may disarm this weapon, which clears the list.
    for (const GravityTargetPtr& target : GravityTargetList(gravityTargetManager.Targets)) {
        if (!target->Owner()) continue;
        target->SetState(GravityState::None);
        const Vector3 offset = target->Owner()->Position() - point;
        const float distance = offset.Length();
        // The height difference is replaced by a random upward part, so targets below the blast
        // are lifted too and the vector is never zero. With 0.5 upwards, a target 4 m away leaves
        // at a slope of 1 to 8, a nearer one more steeply.
        const Vector3 direction = Vector3{offset.x, Random::Range(0.2f, 0.75f), offset.z}.Unit();
        ThrowAndDecreaseHealth(*target,
                               {.direction = direction * (distance < damageRadius ? Falloff(distance) / 1.5f : 0.2f),
                                .force = WhoIs::CompareSceneling(target->Owner(), WhoIs::Masks().AllHumans())
                                             ? humanForceMultiplier
                                             : vehicleForceMultiplier,
                                .falloff = Falloff(distance)});
    }

    if (!Owner()) return;
    const auto shooter = Owner()->FindComponent<Health>();
    // The shooter is hurt by distance alone, whatever `targetMask` contains, but only if the first
    // query found something.
    if (const float falloff = Falloff(Distance(Owner()->Position(), point)); falloff > 0)
        ApplyDamage(shooter, GetDamage(shooter) * falloff);
}

void BlastLauncher::HitPropsInBlast(const Ref<engine::Collider>& collider, Vector3 point) const {
    // Props are battered only in the inner half, measured to the object's position: a radius of 6
    // reaches 3.
    if (Distance(collider->Sceneling()->Position(), point) <= damageRadius / 2) Batter(collider, point);
}

void BlastLauncher::Tumble(const GravityTarget& target) {
    const Vector3 torque{Random::Range(35.0f, 90.0f), Random::Range(0.0f, 90.0f), Random::Range(0.0f, 45.0f)};
    if (target.Rigidbody()) target.Rigidbody()->AddLocalTorque(torque, engine::Push::Impulse);
}

void BlastLauncher::Hurt(const Ref<engine::Sceneling>& object, float share) const {
    const auto health = object ? object->FindComponent<Health>() : nullptr;
    // A dead target neither screams nor takes damage again.
    if (!health || health->Dead()) return;
    Scream(object);
    ApplyDamage(health, GetDamage(health) * share);
}

Vector3 LobAimPoint(const WeaponBase& weapon) {
    // Without a hit the fallback still gives a definite point ahead of the owner, who must
    // therefore exist.
    if (const engine::RayHit& hit = weapon.VirtualTarget()->Hit()) return hit.point;
    return weapon.Owner()->Position() + weapon.Owner()->Forward() * 10 + Vector3::Up * 1.5f;
}

Vector3 LobDirection(Vector3 forward, float dissipation) {
    const auto scatter = [=] { return Random::Range(-dissipation, dissipation); };
    // The extra 0.1 tilts the shot upwards: a `dissipation` of 0.05 adds between 0.05 and 0.15 to
    // the height. The result is not normalized.
    return forward + Vector3{scatter(), scatter() + 0.1f, scatter()};
}

}
