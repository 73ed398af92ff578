#pragma once
#include "engine/scene/Blueprint.h"

namespace App {

/// Names the vehicle template that carries it.
class VehicleBlueprintId final : public engine::Component {
    ENGINE_TYPE(VehicleBlueprintId)
public:
    const std::string& Tid() const { return tid; }

private:
    std::string tid;
};

/// Templates of vehicles by kind.
class VehicleBlueprintsDataform final : public engine::Asset {
    ENGINE_TYPE(VehicleBlueprintsDataform)
public:
    /// Among the cars and motorbikes; nothing when there is none.
    engine::Ref<VehicleBlueprintId> Find(std::string_view tid) const;

private:
    using Blueprints = engine::List<engine::Held<engine::Blueprint>>;
    Blueprints blueprints, bikeBlueprints, superSportBlueprints, policeBlueprints, taxiBlueprints, ambulanceBlueprints,
        firetruckBlueprints, garbageTruckBlueprints, skateboardBlueprints, airplaneBlueprints; ///< each with its id
    Blueprints bicycles, gyroboards;
};

}
