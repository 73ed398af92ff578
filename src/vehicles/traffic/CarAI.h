#pragma once
#include "app/gameplay/GameplayManager.h"

namespace App {

enum class AIVehicleMode : int32_t {
    Common, ///< follows the roads
    Target,
    Manual,
    Navmesh ///< after somebody, over the navigation mesh
};

/// Who steers a car without a player.
class AIVehicleModesHandler final : public BaseBehaviour {
    ENGINE_TYPE(AIVehicleModesHandler)
public:
    void SetMode(AIVehicleMode value);

    AIVehicleMode mode = AIVehicleMode::Common;
};

class CarNavmeshController final : public BaseBehaviour {
    ENGINE_TYPE(CarNavmeshController)
public:
    void ForceBrake();

    engine::Ref<engine::Sceneling> CustomTarget; ///< drives there
};

class PoliceCarAI final : public BaseBehaviour {
    ENGINE_TYPE(PoliceCarAI)
};

/// One piece of road.
class RoadSegment final : public BaseBehaviour {
    ENGINE_TYPE(RoadSegment)
};

/// Spikes across the road.
class SpikeTrap final : public BaseBehaviour {
    ENGINE_TYPE(SpikeTrap)
public:
    void SpawnTrap(const engine::Ref<RoadSegment>& segment, const std::string& partBlueprint);
    void DespawnTrap();

    bool IsSpawned = false;
    engine::Ref<RoadSegment> AssignedSegment; ///< its last one, kept after it is gone
};

}
