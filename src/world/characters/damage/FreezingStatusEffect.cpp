/*
 * Freezes a character or a vehicle while the effect lasts. `OnActivate` gathers what can be
 * paralysed below the target, then puts a character into a crystal, or throws out the driver and
 * covers the vehicle. `OnUpdate` keeps renewing the paralysis, and `OnDeactivate` kills a
 * character who is still there and removes the ice.
 */
#include "world/characters/damage/FreezingStatusEffect.h"
#include "engine/core/Describe.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "world/abilities/AbilityEffect.h"
#include "world/characters/Agent.h"
#include "world/characters/damage/Health.h"
#include "world/characters/damage/IParalyzable.h"
#include "world/projectiles/EffectsManager.h"
#include "world/projectiles/effects/AddMaterialOnHitEffect.h"
#include "world/vehicles/VehicleComponents.h"

ENGINE_DESCRIBE(App::FreezingStatusEffect) {
    ENGINE_FIELD(m_CrystalBlueprint);
    ENGINE_FIELD(m_MaterialEffect);
}

namespace App {

using engine::Ref;

void FreezingStatusEffect::OnActivate(const Ref<IAttackableObject>& target) {
    NegativeStatusEffect::OnActivate(target);
    // Reset at each start, because a despawn in an earlier use leaves it true.
    m_HasLeft = false;
    m_FreezeTimer = 0;
    m_Paralyzables.Clear();
    target->Sceneling()->FindAllInChildren(m_Paralyzables);
    if (AgentTarget()) FreezeAgent();
    if (VehicleTarget()) FreezeVehicle();
}

void FreezingStatusEffect::FreezeAgent() {
    // Comes before the crystal, so that the character is held even if no effect is available.
    if (const auto own = AgentTarget()->FindComponent<IParalyzable>()) own->Paralyze(m_Duration);
    m_CrystalEffect = m_GameplayDirector->EffectsManager()->GetEffect(m_CrystalBlueprint);
    if (!m_CrystalEffect) return;
    m_CrystalEffect->Activate(AgentTarget()->Position());
    if (const auto ice = m_CrystalEffect->FindComponent<AbilityEffect>())
        ice->Activate(m_Attacker, AgentTarget()->Sceneling(), {});
}

void FreezingStatusEffect::FreezeVehicle() {
    VehicleTarget()->KickOffCurrentDriver(true, false);
    AddMaterialOnHitEffect::Cover(m_GameplayDirector->EffectsManager(), m_MaterialEffect, VehicleTarget()->Sceneling(),
                                  m_Effects);
}

void FreezingStatusEffect::OnUpdate(float deltaTime) {
    NegativeStatusEffect::OnUpdate(deltaTime);
    m_FreezeTimer -= deltaTime;
    if (m_FreezeTimer > 0) return;
    // A renewal asks for 1 and the next follows after 0.5, so the holds overlap. The timer starts
    // at 0, which makes the first update hold the target at once.
    m_FreezeTimer = 0.5f;
    for (const auto& paralyzable : m_Paralyzables)
        if (paralyzable) paralyzable->Paralyze(1);
}

void FreezingStatusEffect::OnAgentTargetDespawned(const Ref<Agent>& agent) {
    // Set before the base handles the despawn, so that an end of the effect from there already
    // finds it.
    m_HasLeft = true;
    NegativeStatusEffect::OnAgentTargetDespawned(agent);
}

void FreezingStatusEffect::OnDeactivate() {
    NegativeStatusEffect::OnDeactivate();
    // `Kill` passes by armour and resistances but refuses bosses, so a boss outlives the ice.
    if (AgentTarget() && AgentTarget()->IsAlive() && !m_HasLeft)
        AgentTarget()->Health()->Kill(m_Attacker, DamageTypes::Ability, 0);
    if (m_CrystalEffect) m_CrystalEffect->Deactivate();
    m_CrystalEffect = {};
    for (const auto& ice : m_Effects)
        if (ice) ice->SetVisible(false);
    m_Effects.Clear();
    m_Paralyzables.Clear();
}

}
