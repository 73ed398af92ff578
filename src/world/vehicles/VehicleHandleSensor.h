#pragma once
#include "world/characters/AgentComponent.h"
#include "world/interaction/Triggers.h"

namespace engine {
class Renderer;
}

namespace App {

class DoorReservator;
class FragmentablePart;
class PlayerAgent;
class VehicleComponents;
class VehicleDoorHandle;

/// Reports the door-handle trigger that a character stands in, and whether he has reached the one he was sent to. Among
/// several, the hero means that of his quest, then what he faces, and what he rode before rather than a locked car. A
/// motorbike lies as it fell, so he only has to be beside it.
class VehicleHandleSensor final : public AgentComponent {
    ENGINE_TYPE(VehicleHandleSensor)
public:
    bool Triggered() const { return handleTrigger.IsTriggered(); }
    bool TargetTriggered() const { return targetHandleTrigger.IsTriggered(); }
    engine::Ref<engine::Collider> GetTrigger() const { return handleTrigger.GetTrigger().As<engine::Collider>(); }
    engine::Ref<engine::Collider> GetTargetTrigger() const {
        return targetHandleTrigger.GetTrigger().As<engine::Collider>();
    }

    /// `TargetTriggered` is false from now until the next physics step.
    void SetTargetHandle(const engine::Ref<engine::Sceneling>& handle);
    const engine::Ref<engine::Sceneling>& GetTargetHandle() const { return targetHandle; }
    // Nothing when the target has no `VehicleDoorHandle`
    engine::Ref<engine::Sceneling> GetTargetDoor() const;
    engine::Ref<engine::Sceneling> GetTargetSitPoint() const;
    engine::Ref<FragmentablePart> GetTargetDoorGlass() const;
    engine::Ref<DoorReservator> GetTargetDoorReservator() const;
    const engine::Ref<engine::Renderer>& GetTargetDoorGlassRenderer() const { return doorGlassRenderer; }

private:
    void OnPhysicsStep(float) override;
    void OnTriggerStay(const engine::Ref<engine::Collider>& other) override;
    /// He stands before the vehicle of his quest, and this is another one.
    static bool IsBesideQuest(const PlayerAgent& hero, const VehicleComponents& vehicle);
    /// How likely the hero means it.
    float Preference(const VehicleComponents& vehicle) const;
    void MarkLastRide(const PlayerAgent& hero);

    TriggerMonitor handleTrigger, targetHandleTrigger;
    engine::Ref<engine::Sceneling> targetHandle;
    engine::Ref<VehicleDoorHandle> doorHandle;
    engine::LifeRef<VehicleComponents> m_LastRide; ///< the hero's
    engine::Ref<engine::Renderer> doorGlassRenderer;
};

}
