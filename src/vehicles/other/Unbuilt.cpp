// What the game already calls of the vehicle kinds that are not cars.
#include "agents/Health.h"
#include "agents/world/Water.h"
#include "engine/core/Describe.h"
#include "engine/core/NotBuiltYet.h"
#include "vehicles/Controllers.h"
#include "vehicles/StreetVehicleModesHelper.h"
#include "vehicles/WreckHelper.h"
#include "vehicles/drivers/OtherDrivers.h"
#include "vehicles/other/TransformableObject.h"

#define APP_DRIVER(kind) \
    ENGINE_DESCRIBE(App::kind##Driver) {}
APP_OTHER_DRIVERS(APP_DRIVER)
#undef APP_DRIVER
ENGINE_DESCRIBE(App::UnbuiltDriver) {}
ENGINE_DESCRIBE(App::TankDriver) {}
ENGINE_DESCRIBE(App::BicycleController) {}
ENGINE_DESCRIBE(App::BikeController) {}
ENGINE_DESCRIBE(App::Engine) {}
ENGINE_DESCRIBE(App::MechManager) {}
ENGINE_DESCRIBE(App::MotorbikeAnimator) {}
ENGINE_DESCRIBE(App::MotorbikeCrasher) {}
ENGINE_DESCRIBE(App::PlayerSkateboardController) {}
ENGINE_DESCRIBE(App::ShipController) {
    ENGINE_FIELD(engines);
    ENGINE_FIELD(SPAWN_Y_OFFSET);
}
ENGINE_DESCRIBE(App::StreetVehicleCrasher) {}
ENGINE_DESCRIBE(App::StreetVehicleModesHelper) { ENGINE_FIELD(playerStateColliders); }
ENGINE_DESCRIBE(App::TankCrushArea) {}
ENGINE_DESCRIBE(App::TankManager) {}
ENGINE_DESCRIBE(App::TransformableObject) { ENGINE_FIELD(m_TransformableObjectData); }
ENGINE_DESCRIBE(App::TransformableObjectData) { ENGINE_FIELD(m_AvailableSettings); }
ENGINE_DESCRIBE(App::TransformableSettings) { ENGINE_FIELD(m_VehicleID); }
ENGINE_DESCRIBE(App::WreckHelper) {}

namespace App {

using engine::NotBuiltYet, engine::Ref;

const AnimatorState* UnbuiltDriver::GetSittingState() const { return NotBuiltYet(); }
const AnimatorState* UnbuiltDriver::GetThrowOutDriverState() const { return NotBuiltYet(); }
bool UnbuiltDriver::GetUseVehicleParameter() const { return NotBuiltYet(); }
void UnbuiltDriver::SetUseVehicleParameter(bool) { NotBuiltYet(); }
void TankDriver::ActivateDriver() { NotBuiltYet(); }

void StreetVehicleModesHelper::SetEmptyStanding() { NotBuiltYet(); }
void StreetVehicleModesHelper::SetPlayerState() { NotBuiltYet(); }
void StreetVehicleModesHelper::SetFreeState() { NotBuiltYet(); }
void MechManager::Deactivate() { NotBuiltYet(); }
void WreckHelper::FixTankTower(const Ref<engine::Sceneling>&, const Ref<engine::Sceneling>&) { NotBuiltYet(); }
Ref<Water> ShipController::ActiveWater() const { return NotBuiltYet(); }

void TransformableObject::Initialize(std::function<void(const std::string&)>, std::function<void()>,
                                     const Ref<VehicleComponents>&, const Ref<engine::Sceneling>&) {
    NotBuiltYet();
}
void TransformableObject::Switch(const std::string&) { NotBuiltYet(); }
bool TransformableObject::IsAvailableTransformableObjects() const { return NotBuiltYet(); }
bool TransformableObject::IsAvailableExitVehicle() const { return NotBuiltYet(); }

}

bool App::TankManager::HasMinigun() const { return engine::NotBuiltYet(); }
bool App::TankManager::HasRockets() const { return engine::NotBuiltYet(); }
