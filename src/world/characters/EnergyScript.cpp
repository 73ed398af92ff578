/*
 * Runs the hero's energy: spawning fills it, ConsumeEnergy drains it and marks the drain, and
 * OnUpdate refills it when no mark forbids that. Maximum, recovery speed and climb cost are worked
 * out on each call from a base value and the owner's attributes. Until initialisation the share of
 * energy left is reported as 0.
 */
#include "world/characters/EnergyScript.h"
#include "engine/core/Describe.h"
#include "engine/loop/Time.h"
#include "foundation/records/AttributeData.h"
#include "world/characters/Agent.h"
#include "world/characters/AgentExtensions.h"

ENGINE_DESCRIBE(App::EnergyScript) {
    ENGINE_FIELD(maxEnergyBase);
    ENGINE_FIELD(laserCost);
    ENGINE_FIELD(fastRunCost);
    ENGINE_FIELD(recoverySpeed);
    ENGINE_FIELD(flyCost);
    ENGINE_FIELD(climbCost);
    ENGINE_FIELD(fastSwimCost);
    ENGINE_FIELD(underwaterFlyCost);
}

namespace App {

float EnergyScript::GetMaxEnergy() const {
    // A base of 100 and an attribute value of 0.2 give 120.
    return maxEnergyBase * (1 + AgentExtensions::GetAttributeValuePercentual(owner, AttributeType::MaxEnergy));
}
float EnergyScript::GetRecoverySpeed() const {
    return recoverySpeed * (1 + AgentExtensions::GetAttributeValuePercentual(owner, AttributeType::EnergyRegeneration));
}
float EnergyScript::GetClimbEnergy() const {
    return climbCost * (1 + AgentExtensions::GetAttributeValuePercentual(owner, AttributeType::ClimbEnergyCost));
}
float EnergyScript::GetCurrentEnergy() const { return initialized ? currentEnergy / GetMaxEnergy() : 0; }

void EnergyScript::OnInitialize(const engine::Ref<Agent>& owner) {
    UpdatableAgentComponent::OnInitialize(owner);
    initialized = true;
}

void EnergyScript::OnSpawned() {
    UpdatableAgentComponent::OnSpawned();
    currentEnergy = GetMaxEnergy();
}

void EnergyScript::OnUpdate(float deltaTime) {
    UpdatableAgentComponent::OnUpdate(deltaTime);
    // The exchange must stay first: it clears the flag even when the physics time matches too, or
    // the flag would block a later tick as well.
    if (std::exchange(isConsumation, false) || m_DrainedAt == engine::Time::PhysicsNow()) return;
    const float maximum = GetMaxEnergy();
    // At a speed of 0.05 an empty store takes 20 seconds to fill, however large the maximum.
    currentEnergy = std::min(maximum, currentEnergy + maximum * engine::Time::Delta() * GetRecoverySpeed());
}

void EnergyScript::ConsumeEnergy(float amount) {
    // Draining 5 from 3 leaves 0; the shortfall is not remembered.
    currentEnergy = std::max(0.0f, currentEnergy - amount);
    isConsumation = true;
    m_DrainedAt = engine::Time::PhysicsNow();
}

}
