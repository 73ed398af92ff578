/*
 * Fires one ray along the object's forward direction and settles the shot in the same call.
 * ForceUpdate, which OnFrame also calls, lets ProcessHit through once for each time the object is
 * enabled, and FindTarget picks the hit that counts. A hit zone takes the damage, another surface
 * gets an impact effect, and a miss sets off the explosion at its far end. The trail then joins
 * the start to AimPoint until LifeTime is over.
 */
#include "world/projectiles/RayShoot.h"
#include "engine/effects/Line.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "foundation/app/Layers.h"
#include "foundation/app/Tags.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/settings/catalogues/WeaponSettings.h"
#include "world/characters/damage/HitData.h"
#include "world/characters/damage/HitZone.h"
#include "world/hits/Hits.h"
#include "world/projectiles/ImpactEffectsManager.h"
#include "world/projectiles/effects/SpawnTimed.h"

ENGINE_DESCRIBE(App::RayShoot) {
    ENGINE_FIELD(Range);
    ENGINE_FIELD(Explosion);
    ENGINE_FIELD(additiveImpactEffect);
    ENGINE_FIELD(LifeTime);
    ENGINE_FIELD(Trail);
}

namespace App {

using engine::Vector3;

/// What the shot meets first. It sees triggers, because water and bushes are some, but passes over people's sensors.
static engine::RayHit FindTarget(Vector3 start, Vector3 direction, float range, const engine::Filter& filter) {
    // At most 32 hits are considered. The loop returns the first that counts, so it relies on
    // CastRay listing them from near to far.
    std::array<engine::RayHit, 32> hits;
    for (const engine::RayHit& hit :
         std::span(hits).first(engine::Physics::CastRay(hits, start, direction, range, filter))) {
        const engine::Name tag = hit.collider->Sceneling()->Tag();
        if (!IsSensor(hit.collider) || tag == Tags::DestroyableVegetation || tag == Tags::Foliage) return hit;
    }
    return {};
}

void RayShoot::ForceUpdate() {
    // The flag is cleared before the shot, so a direct call and the frame's own call fire only
    // once between them. Before initialization it is left set, and the shot waits.
    if (isInitialized && std::exchange(firstUpdate, false)) ProcessHit();
}

void RayShoot::ProcessHit() {
    constexpr auto layerMask = LayerMasks::Of({Layers::Default, Layers::Water, Layers::Impact, Layers::Player,
                                               Layers::Enemy, Layers::Climbable, Layers::Ground});
    const Vector3 start = Sceneling()->Position(), direction = Sceneling()->Forward();
    const engine::RayHit hit =
        FindTarget(start, direction, WeaponSettingsItem()->m_Range, {.layers = layerMask, .without = Owner()});
    // The ray reaches as far as the weapon's m_Range, whereas a miss is placed at Range, 10000 by
    // default.
    AimPoint = hit ? hit.point : start + direction * float(Range);
    if (hit) {
        SpawnTimed(additiveImpactEffect, AimPoint);
        const auto surface = hit.collider->Sceneling();
        if (const auto zone = surface->FindComponent<HitZone>())
            zone->Hit(HitData::GetHitData({}, WeaponSettingsItem(), Owner(), true, hit, direction));
        else if (const auto impacts = ServiceLocator::Get<ImpactEffectsManager>())
            impacts->Spawn(surface->Tag(), hit.point, hit.normal, surface);
    } else {
        ExplodeAtAimPoint();
    }
    if (Trail) Trail->m_Points = {start, AimPoint};
    ReturnOrDestroy(Sceneling(), LifeTime);
}

void RayShoot::ExplodeAtAimPoint() {
    const auto explosion = SpawnTimed(Explosion, AimPoint, Sceneling()->Rotation(), 0);
    const auto script = explosion ? explosion->FindComponent<DamageBase>() : nullptr;
    if (!script) return;
    // The explosion takes over the shot's pool, owner and tags, so it works for the same side and
    // against the same targets.
    script->smartPooler = smartPooler;
    script->SetOwner(Owner());
    script->TargetTag = TargetTag;
    script->IgnoreTag = IgnoreTag;
}

}
