/*
 * Fires a ray that draws a trail and infects people, then runs the illness to its deadly end. A
 * hit on a person, or on the rider thrown off a street vehicle or motorbike, takes a disease
 * instance from the status effects manager and activates it for 20 seconds. The disease counts
 * down its own timers in its updates and deals the final damage when it is deactivated.
 */
#include "world/weapons/special/Infector.h"
#include "engine/animation/Skeleton.h"
#include "engine/core/Describe.h"
#include "engine/math/Random.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "world/characters/Agent.h"
#include "world/characters/damage/Health.h"
#include "world/characters/damage/StatusEffectsManager.h"
#include "world/combat/melee/LimbController.h"
#include "world/hits/Hits.h"
#include "world/player/PlayerAnimatorHandler.h"
#include "world/vehicles/VehicleComponents.h"
#include "world/weapons/PathTrailRenderer.h"

ENGINE_DESCRIBE(App::Infector) {
    ENGINE_FIELD(m_TrailBlueprint);
    ENGINE_FIELD(m_HitUpPower);
    ENGINE_FIELD(m_DiseaseBlueprintRef);
}
ENGINE_DESCRIBE(App::InfectorDisease) {}

namespace App {

using engine::HumanBone, engine::Random, engine::Ref;

void Infector::OnInitialize() {
    FirearmWeapon::OnInitialize();
    GameplayDirector()->StatusEffectsManager()->Register(m_DiseaseBlueprintRef, 3);
}

void Infector::OnShoot(const Ref<engine::Sceneling>& outer) {
    PathTrailRenderer::Draw(m_TrailBlueprint, m_AttackPosition->Position(), FireRay(outer, false));
}

// Other vehicles than street vehicles and motorbikes only hop, and nobody in them is infected.
void Infector::HitZoneHit(const Ref<VehicleComponents>& vehicle, const Ref<HitZone>&, const HitData&) {
    if (!vehicle->IsStreetVehicleOrMotorbike())
        Hop(vehicle, m_HitUpPower);
    else if (const auto rider = ThrowOffRider(vehicle))
        ApplyDamageToAgent(rider);
}

void Infector::ApplyDamageToAgent(const Ref<Agent>& agent) {
    constexpr float Duration = 20; // seconds
    if (const auto disease =
            GameplayDirector()->StatusEffectsManager()->GetInstance(m_DiseaseBlueprintRef).As<InfectorDisease>())
        disease->Activate(agent, Owner(), Settings(), Duration);
}

void InfectorDisease::OnActivate(const Ref<IAttackableObject>& target) {
    NegativeStatusEffect::OnActivate(target);
    // OnDeactivate leaves this flag as it was, so a value from an earlier victim must not carry
    // over.
    m_HasLeft = false;
    m_LimbController = target->Sceneling()->FindComponent<LimbController>();
    m_ScreamTimer = 2;
    // The chance is drawn separately for each limb. The latest cut falls at 16 seconds, inside the
    // 20 that the disease is given. A target without a LimbController keeps all three timers off.
    for (float* timer : {&m_LeftHandTimer, &m_RightHandTimer, &m_HeadCutTimer})
        *timer = m_LimbController && Random::Value() < CUT_CHANCE ? Random::Range(4.0f, 16.0f) : Off;
}

void InfectorDisease::OnUpdate(float deltaTime) {
    constexpr int DiseaseChoke = 401;
    if (!AgentTarget() || !AgentTarget()->IsAlive()) return;
    if (m_AnimatorHandler) m_AnimatorHandler->SetChoke(DiseaseChoke);
    m_ScreamTimer -= deltaTime;
    if (m_ScreamTimer < 0) {
        AgentTarget()->Yell();
        m_ScreamTimer = Random::Range(2.0f, 4.0f);
    }
    UpdateLimb(m_LeftHandTimer, HumanBone::LeftLowerArm, deltaTime);
    UpdateLimb(m_RightHandTimer, HumanBone::RightLowerArm, deltaTime);
    UpdateLimb(m_HeadCutTimer, HumanBone::Head, deltaTime);
}

void InfectorDisease::UpdateLimb(float& timer, HumanBone bone, float deltaTime) {
    // An armed timer never rests at this value: once it drops below zero it is set to Off in the
    // same call, so each cut happens once.
    if (timer == Off) return;
    timer -= deltaTime;
    if (timer >= 0) return;
    timer = Off;
    const auto health = AgentTarget()->Health();
    // With a maximum health of 70 each cut asks for 10, so even all three ask for only 30 and the
    // killing is left to OnDeactivate.
    WeaponDamageHelper::ApplyDamage(health, m_WeaponSettings, m_Attacker, health->MaxHealth() / 7);
    if (m_LimbController) m_LimbController->CutBonePart(bone, m_Attacker, DamageTypes::Internal, true, true);
}

void InfectorDisease::OnAgentTargetDespawned(const Ref<Agent>& agent) {
    // Set before the base call, so that a deactivation started from there already sees it and does
    // not hurt the victim.
    m_HasLeft = true;
    NegativeStatusEffect::OnAgentTargetDespawned(agent);
}

void InfectorDisease::OnDeactivate() {
    // The blow is worth the full maximum health, whatever is left of it. It comes before the base
    // call, while target and attacker are still set.
    if (const auto& victim = AgentTarget(); victim && !m_HasLeft && victim->IsAlive())
        WeaponDamageHelper::ApplyDamage(victim->Health(), m_WeaponSettings, m_Attacker, victim->Health()->MaxHealth());
    NegativeStatusEffect::OnDeactivate();
    m_LimbController = {};
    m_LeftHandTimer = m_RightHandTimer = m_HeadCutTimer = m_ScreamTimer = Off;
}

}
