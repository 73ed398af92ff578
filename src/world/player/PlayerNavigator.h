#pragma once
#include "engine/core/Event.h"
#include "foundation/util/time/DurationTimer.h"
#include "world/characters/AgentComponent.h"

namespace engine {
class NavObstacle;
}

namespace App {

class NavmeshWalker;
class VehicleHandleSensor;
class VehicleSensor;

/// Leads the hero to the door of a vehicle. Enabled only on the way.
class PlayerNavigator final : public UpdatableAgentComponent {
    ENGINE_TYPE(PlayerNavigator)
public:
    engine::Event<> OnReachTargetHandle; ///< also raised after a time-out

    bool Navigating() const { return m_Navigating; }
    void SetNavigating(bool value) { m_Navigating = value; }
    /// To the nearest one in range, if any.
    void NavigateToVehicle();
    void NavigateTo(const engine::Ref<engine::Sceneling>& handle);
    /// In the first moments only with `force`.
    void Interrupt(bool force);

private:
    void OnInitialize(const engine::Ref<Agent>& owner) override;
    void OnUpdate(float deltaTime) override;
    /// While walking, he is no obstacle to himself.
    void SetWalking(bool isWalking);
    bool m_Navigating = false;
    engine::Ref<engine::NavObstacle> obstacle;
    engine::Ref<NavmeshWalker> walker;
    engine::Ref<VehicleHandleSensor> vehicleHandleSensor;
    engine::Ref<VehicleSensor> playerCarSensor;
    engine::Ref<engine::Sceneling> target;
    DurationTimer preventInterruptTimer, interruptTimer;
};

}
