#pragma once
#include "app/gameplay/GameplayManager.h"
#include "vehicles/damage/SpikeTrap.h"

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

class TrafficRoute final : public BaseBehaviour {
    ENGINE_TYPE(TrafficRoute)
public:
    float offset = 0; ///< metres beside the road's axis
};

class Road final : public BaseBehaviour {
    ENGINE_TYPE(Road)
public:
    float Length = 0; ///< metres
    engine::List<engine::Ref<TrafficRoute>> routes;
};

/// One piece of road.
class RoadSegment final : public BaseBehaviour {
    ENGINE_TYPE(RoadSegment)
public:
    engine::Ref<Road> road;
};

/// A car's place on the roads.
class RoadSeeker final : public BaseBehaviour {
    ENGINE_TYPE(RoadSeeker)
public:
    bool IsReadyForAI() const;
    engine::Ref<App::Road> Road() const;
    engine::Ref<TrafficRoute> Route() const;
    engine::Ref<TrafficRoute> NextRoute() const;
    float GetSeekPosition() const;
    engine::Ref<engine::Sceneling> ComponentsRoot() const { return Sceneling()->Parent(); }
};

class SkidBrake final : public BaseBehaviour {
    ENGINE_TYPE(SkidBrake)
public:
    void ForceBrake(float duration);
};

class VehicleStuckManager final : public BaseBehaviour {
    ENGINE_TYPE(VehicleStuckManager)
public:
    void MarkSleeping();
};

}
