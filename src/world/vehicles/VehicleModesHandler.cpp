/*
 * Hands a vehicle to one driver at a time: setting a mode switches player control, AI and audio on
 * or off to match. Creation applies the authored mode, and the first call also looks up the parts
 * to switch.
 */
#include "world/vehicles/VehicleModesHandler.h"
#include "engine/core/Describe.h"
#include "foundation/util/extensions/CustomVelmoExtensions.h"
#include "world/vehicles/IVehicleController.h"
#include "world/vehicles/cars/CarAudio.h"
#include "world/vehicles/traffic/CarAI.h"

ENGINE_DESCRIBE_ENUM(App::VehicleMode) { type.values = {{"Empty", 0}, {"Player", 1}, {"AI", 2}}; }
ENGINE_DESCRIBE(App::VehicleModesHandler) { ENGINE_FIELD(mode); }

namespace App {

void VehicleModesHandler::SetMode(VehicleMode value) {
    // `exchange` returns the old flag, so the look-up runs once, whether creation or another
    // caller comes first.
    if (!std::exchange(initialized, true)) {
        playerControl = GetComponentSafe<IPlayerVehicleController>(this);
        aiModesHandler = FindInChildren<AIVehicleModesHandler>(true);
        carAudio = FindComponent<CarAudio>();
    }
    mode = value;
    // The one that stops goes first.
    if (aiModesHandler && mode != VehicleMode::AI) aiModesHandler->SetEnabled(false);
    if (playerControl) playerControl->SetControlEnabled(mode == VehicleMode::Player);
    if (aiModesHandler && mode == VehicleMode::AI) aiModesHandler->SetEnabled(true);
    if (carAudio) carAudio->SetEnabled(mode != VehicleMode::Empty);
}

}
