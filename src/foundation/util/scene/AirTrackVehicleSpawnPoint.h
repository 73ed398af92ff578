#pragma once
#include "engine/scene/Component.h"

namespace App {

/// Where the air-track game puts a vehicle, and which.
class AirTrackVehicleSpawnPoint final : public engine::Component {
    ENGINE_TYPE(AirTrackVehicleSpawnPoint)
public:
    std::string VehicleSettingsID;
};

}
