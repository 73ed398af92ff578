#pragma once
#include "engine/core/List.h"
#include "foundation/util/time/DurationTimer.h"
#include "world/characters/AgentComponent.h"

namespace App {

class TurnToStoneManager;
class VehicleComponents;

/// Prepares the player, the citizens and, one at a time, the traffic for being turned to stone.
class GolemBoss final : public UpdatableAgentComponent {
    ENGINE_TYPE(GolemBoss)
public:
    float VehicleCheckFrequency = 0.2f; ///< seconds for each vehicle

private:
    void OnInitialize(const engine::Ref<Agent>&) override;
    void OnSpawned() override;
    void OnUpdate(float) override;
    /// Once for each object, also over several fights.
    void Prepare(const engine::Type& kind, const engine::Ref<engine::Sceneling>& object) const;

    engine::Ref<TurnToStoneManager> m_Stone; ///< may be missing
    engine::List<engine::Ref<VehicleComponents>> m_Vehicles;
    int m_NextVehicle = 0;
    DurationTimer m_Timer;
};

}
