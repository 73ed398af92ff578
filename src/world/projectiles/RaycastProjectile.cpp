/*
 * Resolves a projectile's whole flight with a single ray in OnSpawned. Hits are handed to
 * ProcessHit, and OnHit draws the line to the hit point; a miss explodes at the end of the range
 * and draws the line there. Both then go through ProcessDespawn, which ends the projectile at once
 * or starts the timer that OnUpdate runs down. HeavenGunProjectile changes only what a hit does to
 * agents and vehicles: a HeavenController on the target, added if there is none, receives the
 * damage.
 */
#include "world/projectiles/RaycastProjectile.h"
#include "engine/effects/Line.h"
#include "foundation/settings/catalogues/WeaponSettings.h"
#include "foundation/util/physics/PhysicsUtils.h"
#include "world/abilities/effects/HeavenController.h"
#include "world/characters/Agent.h"
#include "world/hits/Hits.h"
#include "world/vehicles/VehicleComponents.h"

ENGINE_DESCRIBE(App::RaycastProjectile) {
    ENGINE_FIELD(m_DespawnDelay);
    ENGINE_FIELD(m_LineRenderer);
}

ENGINE_DESCRIBE(App::HeavenGunProjectile) {
    ENGINE_FIELD(m_TravelParticleBlueprint);
    ENGINE_FIELD(m_EffectShortClips);
    ENGINE_FIELD(m_EffectLongClips);
}

namespace App {

using engine::Ref, engine::Vector3;

Vector3 RaycastProjectile::EndOfRange() const { return m_StartPos + Forward() * m_WeaponSettings->m_Range; }

void RaycastProjectile::OnSpawned() {
    const auto hits = PhysicsUtils::HitList.Span();
    const int count =
        engine::Physics::CastRay(hits, m_StartPos, Forward(), m_WeaponSettings->m_Range,
                                 {.layers = m_LayerMask, .hitsTriggers = false, .without = SparedBy(m_Owner)});
    if (count > 0) {
        ProcessHit(hits, count);
        // The hit list belongs to PhysicsUtils and is shared, so nothing may keep the span past
        // this point.
        PhysicsUtils::ClearHitList();
        return;
    }
    // The explosion may end this very projectile. Its life is watched across the call, because
    // afterwards the line and the timer may no longer be touched.
    const engine::LifeRef<RaycastProjectile> flight(this);
    ExplodeOnMaxRangeReached();
    if (!flight) return;
    SetTrailRenderer(EndOfRange());
    ProcessDespawn();
}

void RaycastProjectile::OnHit(const engine::RayHit& hit) {
    SetTrailRenderer(hit.point);
    ProcessDespawn();
}

void RaycastProjectile::ProcessDespawn() {
    if (m_DespawnDelay > 0)
        m_DespawnTimer = m_DespawnDelay;
    else
        Despawn();
}

void RaycastProjectile::OnUpdate(float deltaTime) {
    m_DespawnTimer -= deltaTime;
    // With a delay of 0.1 and frames of 0.04 seconds the timer goes 0.06, 0.02, -0.02, and the
    // third frame despawns it.
    if (m_DespawnTimer < 0) Despawn();
}

void RaycastProjectile::SetTrailRenderer(Vector3 target) {
    if (m_LineRenderer) m_LineRenderer->m_Points = {m_StartPos, target};
}

void RaycastProjectile::OnResetToDefault() {
    m_DespawnTimer = 0;
    // With both ends at the start the line has no length, so a reused projectile doesn't show its
    // last shot.
    SetTrailRenderer(m_StartPos);
}

void HeavenGunProjectile::OnAgentHitZoneHit(const Ref<Agent>& agent, const Ref<HitZone>&, const HitData& data) {
    Provoke(agent->Sceneling(), m_AgentOwner, DamageTypes::Shot);
    // The clips are chosen before the damage below is dealt, so they go by the state the agent was
    // in until then.
    const auto& clips = agent->IsAlive() ? m_EffectShortClips : m_EffectLongClips;
    agent->Sceneling()->FindOrAdd<HeavenController>()->Damage(data.AgentDamage, clips, m_TravelParticleBlueprint,
                                                              false);
}

void HeavenGunProjectile::OnVehicleHitZoneHit(const Ref<VehicleComponents>& vehicle, const Ref<HitZone>&,
                                              const HitData& data) {
    vehicle->Sceneling()->FindOrAdd<HeavenController>()->Damage(data.VehicleDamage, m_EffectShortClips,
                                                                m_TravelParticleBlueprint, true);
}

}
