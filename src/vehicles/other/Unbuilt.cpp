// What the game already calls of the vehicle kinds that are not cars.
#include "agents/Health.h"
#include "agents/world/Water.h"
#include "engine/core/Describe.h"
#include "engine/core/NotBuiltYet.h"
#include "vehicles/Controllers.h"
#include "vehicles/StreetVehicleModesHelper.h"
#include "vehicles/drivers/OtherDrivers.h"

// Expands the list from OtherDrivers.h a second time, now into descriptions: X(Bike) becomes
// ENGINE_DESCRIBE(App::BikeDriver) {}. The header undefines its own APP_DRIVER after use, which
// leaves the name free here.
#define APP_DRIVER(kind) \
    ENGINE_DESCRIBE(App::kind##Driver) {}
APP_OTHER_DRIVERS(APP_DRIVER)
#undef APP_DRIVER
ENGINE_DESCRIBE(App::UnbuiltDriver) {}
ENGINE_DESCRIBE(App::BicycleController) {}
ENGINE_DESCRIBE(App::BikeController) {}
ENGINE_DESCRIBE(App::Engine) {}
ENGINE_DESCRIBE(App::MotorbikeAnimator) {}
ENGINE_DESCRIBE(App::MotorbikeCrasher) {}
ENGINE_DESCRIBE(App::PlayerSkateboardController) {}
ENGINE_DESCRIBE(App::ShipController) {
    ENGINE_FIELD(engines);
    ENGINE_FIELD(SPAWN_Y_OFFSET);
}
ENGINE_DESCRIBE(App::StreetVehicleCrasher) {}
ENGINE_DESCRIBE(App::StreetVehicleModesHelper) { ENGINE_FIELD(playerStateColliders); }

namespace App {

using engine::NotBuiltYet, engine::Ref;

// These four overrides serve all the generated drivers, which inherit them from UnbuiltDriver and
// do not override them again. The value of NotBuiltYet() converts to a pointer or a bool as the
// signature asks.
const AnimatorState* UnbuiltDriver::GetSittingState() const { return NotBuiltYet(); }
const AnimatorState* UnbuiltDriver::GetThrowOutDriverState() const { return NotBuiltYet(); }
bool UnbuiltDriver::GetUseVehicleParameter() const { return NotBuiltYet(); }
void UnbuiltDriver::SetUseVehicleParameter(bool) { NotBuiltYet(); }

// The three mode switches go straight to NotBuiltYet(), so none of them sets a mode in its own
// body.
void StreetVehicleModesHelper::SetEmptyStanding() { NotBuiltYet(); }
void StreetVehicleModesHelper::SetPlayerState() { NotBuiltYet(); }
void StreetVehicleModesHelper::SetFreeState() { NotBuiltYet(); }
Ref<Water> ShipController::ActiveWater() const { return NotBuiltYet(); }

}
