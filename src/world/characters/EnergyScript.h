#pragma once
#include "world/characters/AgentComponent.h"

namespace App {

/// The hero's energy. What he does drains it; it refills by itself in every frame in which nothing did.
class EnergyScript final : public UpdatableAgentComponent {
    ENGINE_TYPE(EnergyScript)
public:
    float CurrentEnergy() const { return currentEnergy; }
    float GetCurrentEnergy() const; ///< 0..1
    float MaxEnergy() const { return GetMaxEnergy(); }
    float GetMaxEnergy() const;
    float GetRecoverySpeed() const; ///< of the maximum, by the second
    float GetClimbEnergy() const;   ///< of the base maximum, by the second

    void ConsumeEnergy(float amount);
    // By the second; each costs a part of the base maximum, however much the hero can hold.
    void ConsumeLaserEnergy(float deltaTime) { ConsumeEnergyPercentually(laserCost, deltaTime); }
    void ConsumeFastRunEnergy(float deltaTime) { ConsumeEnergyPercentually(fastRunCost, deltaTime); }
    void ConsumeFlyEnergy(float deltaTime, bool underwater) {
        ConsumeEnergyPercentually(underwater ? underwaterFlyCost : flyCost, deltaTime);
    }
    void ConsumeFastSwimEnergy(float deltaTime) { ConsumeEnergyPercentually(fastSwimCost, deltaTime); }
    void ConsumeClimbEnergy(float deltaTime) { ConsumeEnergyPercentually(GetClimbEnergy(), deltaTime); }
    void ConsumeEnergyPercentually(float fraction, float deltaTime) {
        ConsumeEnergy(fraction * maxEnergyBase * deltaTime);
    }

    /// Nearly nothing will do.
    bool CanStartClimbingFromGliding() const { return currentEnergy >= climbCost; }

private:
    void OnInitialize(const engine::Ref<Agent>& owner) override;
    void OnSpawned() override;
    void OnUpdate(float deltaTime) override;

    float maxEnergyBase = 100;
    // Parts of the base maximum by the second
    float laserCost = 0.5f;
    float fastRunCost = 0.1f;
    float recoverySpeed = 0.05f; ///< of the real maximum
    float flyCost = 0.2f;
    float climbCost = 0.14f;
    float fastSwimCost = 0.14f;
    float underwaterFlyCost = 0.35f;
    bool isConsumation = false; ///< something drained it since the last tick
    double m_DrainedAt = -1;    ///< physics time: frames between two steps of a climb or a flight give no rest
    float currentEnergy = 0;
    bool initialized = false;
};

}
