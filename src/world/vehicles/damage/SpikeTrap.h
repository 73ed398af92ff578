#pragma once
#include "engine/scene/Blueprint.h"
#include "foundation/app/BaseBehaviour.h"

namespace App {

class RoadSegment;
class VehicleComponents;

/// Bursts every tyre that passes through its trigger.
class DestroyWheelsTrigger final : public engine::Component {
    ENGINE_TYPE(DestroyWheelsTrigger)
public:
    void Initialize();
    /// The vehicle behind a collider, when it has tyres that can burst.
    static engine::Ref<VehicleComponents> TryGetVehicle(const engine::Ref<engine::Collider>& other);

private:
    void OnTriggerStay(const engine::Ref<engine::Collider>& other) override;
    void OnPhysicsStep(float) override;

    engine::List<engine::Ref<VehicleComponents>> m_passingVehicles; ///< touched in the last step
    engine::Ref<engine::Collider> m_collider;
};

/// A spike strip that the police lay across a road.
class SpikeTrap final : public BaseBehaviour {
    ENGINE_TYPE(SpikeTrap)
public:
    static constexpr float PartWidth = 1.85f; ///< metres

    void Initialize(const engine::Ref<DestroyWheelsTrigger>& trigger);
    void SpawnTrap(const engine::Ref<RoadSegment>& segment, const std::string& spikePartBlueprint);
    void DespawnTrap();

    engine::Ref<RoadSegment> AssignedSegment; ///< kept after the trap is gone
    bool IsSpawned = false;
    engine::Ref<DestroyWheelsTrigger> Trigger;

private:
    engine::List<engine::InstanceLoad> m_spawnedParts;
};

}
