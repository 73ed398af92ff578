#pragma once
#include "engine/core/Ref.h"

namespace App {

class AbstractVehicleDriver;
class PlayerAgent;
class VehicleComponents;

/// Finds the vehicle that a screen's vehicle button would enter, a few times a second.
class NearbyVehicleCheck {
public:
    struct Result {
        engine::Ref<AbstractVehicleDriver> driver; ///< missing when nothing is in reach
        engine::Ref<VehicleComponents> vehicle;    ///< may be missing although there is a driver
        std::string VehicleID() const;
    };

    /// Nothing between two checks. `sensorDriver` serves vehicles that only the hero's sensor sees; it may be empty.
    std::optional<Result> Update(const PlayerAgent& player, const engine::Ref<AbstractVehicleDriver>& sensorDriver);

private:
    float updateVehicleButtonTimer = 0; ///< seconds until the next check
};

}
