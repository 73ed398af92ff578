/*
 * Decides a few times a second which driver and vehicle a button would use. Drivers that can run
 * or are running come first, in list order, and the sensor's driver is the fallback.
 */
#include "frontend/hud/NearbyVehicleCheck.h"
#include "engine/loop/Time.h"
#include "foundation/settings/catalogues/VehicleSettings.h"
#include "world/characters/PlayerAgent.h"
#include "world/vehicles/VehicleComponents.h"
#include "world/vehicles/VehicleSensor.h"
#include "world/vehicles/drivers/AbstractVehicleDriver.h"

namespace App {

std::string NearbyVehicleCheck::Result::VehicleID() const {
    return vehicle && vehicle->Settings() ? vehicle->Settings()->ID() : "";
}

std::optional<NearbyVehicleCheck::Result>
NearbyVehicleCheck::Update(const PlayerAgent& player, const engine::Ref<AbstractVehicleDriver>& sensorDriver) {
    constexpr float Interval = 0.25f;
    updateVehicleButtonTimer -= engine::Time::Delta();
    // The empty optional says that no check was due, unlike a Result without a driver.
    if (updateVehicleButtonTimer > 0) return {};
    updateVehicleButtonTimer = Interval;

    Result result;
    const auto& sensor = player.VehicleSensor();
    const auto usable = std::ranges::find_if(
        player.Drivers(), [](const auto& driver) { return driver->Runnable(false, false) || driver->Running(); });
    if (usable != player.Drivers().end())
        result.driver = *usable;
    else if (sensor && sensor->Triggered() && sensorDriver && !sensorDriver->Running())
        result.driver = sensorDriver;
    if (!result.driver) return result;
    result.vehicle = result.driver->GetTriggeredVehicle();
    // A driver may not know its vehicle; then the one seen by the sensor is taken.
    if (!result.vehicle && sensor) result.vehicle = sensor->Components();
    return result;
}

}
