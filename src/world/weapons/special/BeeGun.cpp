/*
 * Turns a hit into a swarm that rides on its victim and does its damage later. OnShoot fires the
 * ray and draws the trail; the HitZoneHit handlers lead to HitAgent, which spawns the swarm and
 * hands it the weapon's owner and settings. From SetTarget on, the swarm runs by itself in OnFrame
 * until Impact or until the victim despawns or respawns. Both ends go through LeaveTarget before
 * the swarm is given back, so that it can be used on someone else.
 */
#include "world/weapons/special/BeeGun.h"
#include "engine/animation/Animator.h"
#include "engine/animation/Skeleton.h"
#include "engine/core/Describe.h"
#include "engine/math/Random.h"
#include "foundation/util/extensions/AudioSourceExtenions.h"
#include "foundation/util/extensions/CustomVelmoExtensions.h"
#include "world/characters/Agent.h"
#include "world/characters/AgentExtensions.h"
#include "world/hits/Hits.h"
#include "world/player/PlayerAnimatorHandler.h"
#include "world/projectiles/effects/SpawnTimed.h"
#include "world/vehicles/VehicleComponents.h"
#include "world/weapons/PathTrailRenderer.h"
#include "world/weapons/VirtualTarget.h"

ENGINE_DESCRIBE(App::BeeGun) {
    ENGINE_FIELD(beeBlueprint);
    ENGINE_FIELD(trailBlueprint);
}
ENGINE_DESCRIBE(App::Bees) {}

namespace App {

using engine::Ref;

void BeeGun::OnShoot(const Ref<engine::Sceneling>& outer) {
    // The trail starts at the main attack position, even when the ray is fired from another
    // muzzle.
    PathTrailRenderer::Draw(trailBlueprint, m_AttackPosition->Position(), FireRay(outer, false));
}

void BeeGun::HitZoneHit(const Ref<VehicleComponents>& vehicle, const Ref<HitZone>&, const HitData&) {
    // Other vehicles just hop; a street vehicle or motorbike is affected only through a rider who
    // can be thrown off.
    if (!vehicle->IsStreetVehicleOrMotorbike())
        Hop(vehicle, 1);
    else if (const auto rider = ThrowOffRider(vehicle))
        HitAgent(rider);
}

void BeeGun::HitAgent(const Ref<Agent>& agent) {
    if (const auto animator = agent->GetAgentComponent<PlayerAnimatorHandler>()) {
        // A choke value other than 0 marks a victim who is already taken. It is set before the
        // swarm spawns, so a further hit finds it at once.
        if (animator->Choke() != 0) return;
        animator->SetChoke(Bees::Choke);
    }
    if (const auto swarm = GetComponentSafe<Bees>(SpawnTimed(beeBlueprint, agent->Position(), {}, 0)))
        swarm->SetTarget(agent, Owner(), Settings());
    Pacify(agent);
}

void Bees::SetTarget(const Ref<Agent>& target, const Ref<engine::Sceneling>& attacker,
                     const Ref<WeaponSettingsItem>& settings) {
    if (std::exchange(m_IsRunning, true)) return;
    m_Target = target;
    m_Attacker = attacker;
    m_Settings = settings;
    m_AnimHandler = target->GetAgentComponent<PlayerAnimatorHandler>();
    const auto head = target->Animator()->Bone(engine::HumanBone::Head);
    // The parent must be set first, so that the zero local position means the head, or the body's
    // origin when there is no head bone.
    Sceneling()->SetParent(head ? head : target->Sceneling());
    Sceneling()->SetLocalPosition({});
    m_ScreamTimer = 2;
    m_KillTimer = 0;
    Sceneling()->SetActive(true);
    // Both events end the swarm, and LeaveTarget must remove both, or a reused swarm would still
    // react to its former victim.
    target->Despawned().Add(this, &Bees::OnTargetDespawned);
    target->Respawned().Add(this, &Bees::OnTargetDespawned);
}

void Bees::OnFrame(float deltaTime) {
    constexpr float TimeToKill = 7; // seconds
    if (!m_IsRunning) return;
    TryDoLongScream(deltaTime);
    ClearAggresion();
    // Without the handler the countdown never starts: the swarm goes on screaming and pacifying
    // until the victim despawns or respawns.
    if (!m_AnimHandler) return;
    // Puts the choke back if something else has cleared it while the victim lives.
    if (m_Target->IsAlive() && m_AnimHandler->Choke() == 0) m_AnimHandler->SetChoke(Choke);
    const bool isDying = !AgentExtensions::IsHuman(m_Target) || m_AnimHandler->BeesDeathState().Running();
    if (m_KillTimer == 0 && isDying) m_KillTimer = TimeToKill;
    if (m_KillTimer == 0) return;
    m_KillTimer -= deltaTime;
    // Reaching exactly 0 counts as done, so a finished countdown is not taken for one that has not
    // started.
    if (m_KillTimer <= 0) Impact();
}

void Bees::TryDoLongScream(float deltaTime) {
    m_ScreamTimer -= deltaTime;
    if (m_ScreamTimer > 0) return;
    m_ScreamTimer = engine::Random::Range(2.0f, 4.0f);
    if (m_Target->IsAlive()) m_Target->Yell();
}

void Bees::ClearAggresion() const {
    if (m_Target->IsAlive()) Pacify(m_Target);
}

void Bees::Impact() {
    // Must come before the damage: if that made the victim despawn, a handler still attached would
    // return the swarm a second time. m_Target stays set for the lines below.
    LeaveTarget();
    WeaponDamageHelper::ApplyDamage(m_Target->Health(), m_Settings, m_Attacker);
    m_AnimHandler->SetChoke(0);
    ClearAggresion();
    ReturnOrDestroy(Sceneling());
}

void Bees::OnTargetDespawned(const Ref<Agent>&) {
    LeaveTarget();
    ReturnOrDestroy(Sceneling());
}

void Bees::LeaveTarget() {
    m_IsRunning = false;
    StopSafe(m_Target->Audio());
    m_Target->Despawned().RemoveAll(this);
    m_Target->Respawned().RemoveAll(this);
    Sceneling()->SetParent({});
}

}
