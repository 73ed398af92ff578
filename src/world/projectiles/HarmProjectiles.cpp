/*
 * Defines four projectiles by overriding the hooks of MovingProjectile. The hit zone handlers
 * decide what happens to the victim, OnHit what becomes of the projectile, and OnUpdate counts
 * down the time it has left after a hit. For acid and arrow a timer of 0 means that no countdown
 * runs, so OnResetToDefault has to clear it before the object is used again. The sonic shot
 * replaces ProcessHit as well and works through a whole list of hits in one call.
 */
#include "world/projectiles/HarmProjectiles.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "foundation/app/Layers.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/settings/catalogues/WeaponSettings.h"
#include "world/characters/Agent.h"
#include "world/characters/AgentExtensions.h"
#include "world/characters/damage/HitZone.h"
#include "world/characters/damage/HumanFireManager.h"
#include "world/characters/ragdoll/RagdollHelper.h"
#include "world/combat/melee/LimbController.h"
#include "world/hits/Hits.h"
#include "world/projectiles/EffectsManager.h"
#include "world/props/BreakableItem.h"
#include "world/props/DestroyableVegetation.h"
#include "world/props/DormantProp.h"
#include "world/vehicles/VehicleComponents.h"
#include "world/vehicles/damage/DropOff.h"
#include "world/vehicles/damage/FragmentablePart.h"

ENGINE_DESCRIBE(App::AcidProjectile) { ENGINE_FIELD(m_DespawnDelay); }
ENGINE_DESCRIBE(App::ToxicGunProjectile) { ENGINE_FIELD(m_HitEffectRef); }
ENGINE_DESCRIBE(App::ArrowProjectile) {}
ENGINE_DESCRIBE(App::SonicGunProjectile) {}

namespace App {

using engine::RayHit, engine::Ref, engine::Vector3;

// Acid

void AcidProjectile::OnAgentHitZoneHit(const Ref<Agent>& agent, const Ref<HitZone>&, const HitData& data) {
    // The agent may be null, because the vehicle handler passes on whatever driver ThrowOutDriver
    // returns.
    if (const auto limbs = agent ? agent->GetAgentComponent<LimbController>() : nullptr)
        limbs->ExplosionDead(data.Attacker, DamageTypes::Acid);
}

void AcidProjectile::OnVehicleHitZoneHit(const Ref<VehicleComponents>& vehicle, const Ref<HitZone>& zone,
                                         const HitData& data) {
    const auto driver = ThrowOutDriver(vehicle);
    // The driver leaves any kind of vehicle, but only on street vehicles and motorbikes does the
    // acid also act on him.
    if (vehicle->IsStreetVehicleOrMotorbike()) OnAgentHitZoneHit(driver, zone, data);
}

void AcidProjectile::OnDestroyableVegetationHitZoneHit(const Ref<DestroyableVegetation>& plant, const Ref<HitZone>&,
                                                       const HitData&) {
    plant->Burn();
}

void AcidProjectile::OnHit(const RayHit& hit) {
    m_IsDone = true;
    SetPosition(hit.point);
    // A delay of 0 needs its own branch: OnUpdate reads a timer of 0 as not running and would
    // leave the projectile in place.
    if (m_DespawnDelay == 0)
        Despawn();
    else
        m_DespawnTimer = m_DespawnDelay;
}

void AcidProjectile::OnUpdate(float deltaTime) {
    // With a delay of 0.5 and steps of 0.2 seconds, the timer goes to 0.3, 0.1 and -0.1, and the
    // third step despawns it.
    if (m_DespawnTimer != 0 && (m_DespawnTimer -= deltaTime) <= 0) Despawn();
}

void AcidProjectile::OnResetToDefault() {
    MovingProjectile::OnResetToDefault();
    // The countdown usually ends below zero, which OnUpdate would take for a running timer and
    // despawn the next flight at once.
    m_DespawnTimer = 0;
}

// Toxic

void ToxicGunProjectile::OnAgentHitZoneHit(const Ref<Agent>& agent, const Ref<HitZone>&, const HitData& data) {
    if (const auto fire = agent ? agent->GetAgentComponent<HumanFireManager>() : nullptr)
        fire->StartFire(data.Attacker, true, {});
}

void ToxicGunProjectile::OnVehicleHitZoneHit(const Ref<VehicleComponents>& vehicle, const Ref<HitZone>& zone,
                                             const HitData& data) {
    if (const auto fragile = zone.As<FragmentableHitZone>(); fragile && fragile->FragmentablePart())
        fragile->FragmentablePart()->Explode(data.Normal, 2);
    // Unlike acid, this leaves the driver of other vehicles in his seat.
    if (vehicle->IsStreetVehicleOrMotorbike()) OnAgentHitZoneHit(ThrowOutDriver(vehicle), zone, data);
}

void ToxicGunProjectile::OnHit(const RayHit& hit) {
    MovingProjectile::OnHit(hit);
    // An effect comes from the pool not yet shown, so it has to be activated here; without a
    // template there is none.
    if (const auto effect = m_GameplayDirector->EffectsManager()->GetEffect(m_HitEffectRef))
        effect->Activate(hit.point);
}

// Arrow

void ArrowProjectile::OnAgentHitZoneHit(const Ref<Agent>& agent, const Ref<HitZone>&, const HitData&) {
    constexpr float WallReach = 5; // metres
    const auto ragdoll = agent->GetAgentComponent<RagdollHelper>();
    if (!ragdoll) return;
    ragdoll->SetRagdolled(true);
    // Looks onward from the arrow along its flight, for a wall behind the victim.
    const RayHit wall = engine::Physics::CastRay(
        Position(), Forward(), WallReach,
        {.layers = LayerMasks::Of({Layers::Climbable, Layers::NotClimb}), .hitsTriggers = false});
    // With no wall in reach he is only thrown along the flight: a body of mass 80 gets a velocity
    // of 8, and an agent without a body gets 0.
    if (!wall)
        return ragdoll->SetRagdollVelocity(Forward() * (agent->Rigidbody() ? agent->Rigidbody()->Mass() * 0.1f : 0));
    m_DragPoint = wall.point;
    m_Target = agent;
    // Ties the arrow to its victim: when he despawns, so does the arrow, which keeps OnUpdate from
    // dragging hips that are no longer in play.
    agent->Despawned().AddUnique(this, &ArrowProjectile::OnTargetDespawned);
    m_DragTransform = ragdoll->hipsBone;
}

void ArrowProjectile::OnHit(const RayHit& hit) {
    m_IsDone = true;
    m_DespawnTimer = 10;
    SetPosition(hit.point);
}

void ArrowProjectile::OnUpdate(float deltaTime) {
    // Released once he is up: else his hips would stay on the wall while he walks away.
    if (m_DragTransform && m_Target && !m_Target->GetAgentComponent<RagdollHelper>()->VeryRagdolled())
        m_DragTransform = {};
    if (m_DragTransform) {
        const Vector3 hips = m_DragTransform->Position();
        // Covers at most speed times deltaTime in each update, so 40 metres a second and 0.02
        // seconds give 0.8 metres. Within half a metre the hips snap to the point and are held
        // there.
        m_DragTransform->SetPosition(
            Distance(hips, m_DragPoint) < 0.5f
                ? m_DragPoint
                : MoveTowards(hips, m_DragPoint, m_WeaponSettings->m_ProjectileSpeed * deltaTime));
        // Renewed in each update while he is pinned, not just set once at the hit.
        AgentExtensions::SetRagdollStandUpTimer(m_Target, 2);
        // Teleports keep the velocity, which gravity would build up for as long as he hangs.
        if (const auto body = m_DragTransform->FindComponent<engine::Body>()) body->SetVelocity({});
    }
    if (m_DespawnTimer > 0 && (m_DespawnTimer -= deltaTime) <= 0) Despawn();
}

void ArrowProjectile::OnDespawn() {
    // Empties m_Target before unsubscribing, so a repeated call finds nothing to remove.
    if (const auto target = std::exchange(m_Target, {}))
        target->Despawned().Remove(this, &ArrowProjectile::OnTargetDespawned);
}

void ArrowProjectile::OnResetToDefault() {
    MovingProjectile::OnResetToDefault();
    // A leftover transform would make the next flight drag the previous victim.
    m_DragTransform = {};
    m_DragPoint = {};
    m_DespawnTimer = 0;
}

// Sonic

constexpr float SonicRadius = 3; ///< metres

void SonicGunProjectile::ProcessHit(std::span<const RayHit> hits, int hitsCount) {
    m_Hits.Clear();
    m_Hits.AddRange(hits.first(hitsCount));
    // Hitting something or OnHit may end this projectile, so the guard is tested before and after
    // OnHit, and the loop stops without touching it further.
    const engine::LifeRef<SonicGunProjectile> flight(this);
    for (const RayHit& hit : m_Hits) {
        if (!hit) continue;
        if (const auto zone = hit.collider->FindComponent<HitZone>()) {
            // An invalid target is passed over completely: it takes no hit, and OnHit does not run
            // for it.
            if (!IsValidTarget(zone->Owner())) continue;
            zone->Hit(GetHitData(hit));
        } else if (hit.body) {
            // The strength grows with mass, so a body of mass 50 gets 500 and one of mass 5 gets
            // 50.
            hit.body->AddExplosion(hit.body->Mass() * 10, Position(), SonicRadius);
        } else if (hit.collider->FindComponent<DormantProp>()) {
            // The push follows the line from the starting point to the present position.
            Break(hit.collider, (Position() - m_StartPos).Unit() * FORCE);
        }
        if (flight) OnHit(hit);
        if (!flight) return;
    }
}

void SonicGunProjectile::OnAgentHitZoneHit(const Ref<Agent>& agent, const Ref<HitZone>&, const HitData&) {
    if (const auto ragdoll = agent->GetAgentComponent<RagdollHelper>())
        ragdoll->ApplyExplosionForce(FORCE, Position(), 2, 0, 3);
}

void SonicGunProjectile::OnVehicleHitZoneHit(const Ref<VehicleComponents>& vehicle, const Ref<HitZone>& zone,
                                             const HitData&) {
    if (const auto loose = zone.As<DropOffVehicleHitZone>()) {
        if (!loose->DropOff()) return;
        // The part must come off before it is pushed as a body of its own; one that is already off
        // just gets another push.
        if (!loose->IsDroppedOff()) loose->DropOff()->Now();
        if (const auto body = loose->DropOff()->FindComponent<engine::Body>())
            body->AddExplosion(FORCE, Position(), SonicRadius);
    } else if (const auto fragile = zone.As<FragmentableHitZone>()) {
        if (fragile->FragmentablePart()) fragile->FragmentablePart()->Explode(Position(), FORCE, SonicRadius);
    } else if (const auto body = vehicle->Rigidbody()) {
        // The vehicle as a whole is pushed only when the zone is neither a loose nor a fragile
        // part. The strength is 100 times its mass, so 1500 gives 150000.
        body->AddExplosion(body->Mass() * FORCE, Position(), SonicRadius);
    }
}

void SonicGunProjectile::HitZoneHit(const Ref<BreakableItem>& item, const Ref<HitZone>&, const HitData&) {
    item->DestroyByForce((Position() - m_StartPos).Unit() * FORCE, 0.5f);
}

void SonicGunProjectile::HitZoneHit(const Ref<DestroyableVegetation>& plant, const Ref<HitZone>&, const HitData&) {
    plant->Explode(FORCE, Position(), 2, 0, true);
}

}
