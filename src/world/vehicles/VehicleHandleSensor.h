#pragma once
#include "world/characters/AgentComponent.h"
#include "world/interaction/Triggers.h"

namespace engine {
class Renderer;
}

namespace App {

class DoorReservator;
class FragmentablePart;
class VehicleDoorHandle;

/// Reports the door-handle trigger that a character stands in, and whether he has reached the one he was sent to.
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

    TriggerMonitor handleTrigger, targetHandleTrigger;
    engine::Ref<engine::Sceneling> targetHandle;
    engine::Ref<VehicleDoorHandle> doorHandle;
    engine::Ref<engine::Renderer> doorGlassRenderer;
};

}
