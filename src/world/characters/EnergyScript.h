#pragma once
#include "world/characters/AgentComponent.h"

namespace App {

/// The hero's energy. His actions drain it; it refills by itself in every frame without a drain.
class EnergyScript final : public UpdatableAgentComponent {
    ENGINE_TYPE(EnergyScript)
public:
    float CurrentEnergy() const { return currentEnergy; }
    float GetCurrentEnergy() const; ///< 0..1
    float MaxEnergy() const { return GetMaxEnergy(); }
    float GetMaxEnergy() const;
    float GetRecoverySpeed() const; ///< of the maximum per second
    float GetClimbEnergy() const;   ///< of the base maximum per second

    void ConsumeEnergy(float amount);
    // Per second; each costs a part of the base maximum, whatever the hero's own maximum.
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

    /// A tiny amount will do.
    bool CanStartClimbingFromGliding() const { return currentEnergy >= climbCost; }

private:
    void OnInitialize(const engine::Ref<Agent>& owner) override;
    void OnSpawned() override;
    void OnUpdate(float deltaTime) override;

    float maxEnergyBase = 100;
    // Parts of the base maximum per second
    float laserCost = 0.5f;
    float fastRunCost = 0.1f;
    float recoverySpeed = 0.05f; ///< of the real maximum
    float flyCost = 0.2f;
    float climbCost = 0.14f;
    float fastSwimCost = 0.14f;
    float underwaterFlyCost = 0.35f;
    bool isConsumation = false; ///< something drained it since the last tick
    double m_DrainedAt = -1;    ///< physics time: no recovery in frames between two steps of a climb or flight
    float currentEnergy = 0;
    bool initialized = false;
};

}
