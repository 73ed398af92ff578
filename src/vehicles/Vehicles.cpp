/*
 * Gathers the engine descriptions of many vehicle types, from drivers and controllers to breakable
 * parts, together with method definitions for several of them. A description names the fields that
 * belong to it, and an empty body describes a type without fields of its own. Two methods of the
 * hub work out their result here: IsStreetVehicle from the type field, and ImpactEffectsManager
 * through the gameplay director. The other method bodies hand over to engine::NotBuiltYet().
 */
#include "agents/Health.h"
#include "agents/world/Water.h"
#include "app/gameplay/GameplayDirector.h"
#include "engine/core/Describe.h"
#include "engine/core/NotBuiltYet.h"
#include "vehicles/Controllers.h"
#include "vehicles/Drivers.h"
#include "vehicles/WreckHelper.h"
#include "vehicles/damage/DamageableParts.h"
#include "vehicles/other/air/AirplaneController.h"
#include "vehicles/other/air/HelicopterAI.h"
#include "vehicles/street/BreakableItem.h"

ENGINE_DESCRIBE_ENUM(App::VehicleType) {
    // The numbers are written out by hand, from 0 to 19 without gaps, and have to agree with the
    // VehicleType enum. When an enumerator is added or renumbered there, its entry here must
    // follow, or a name would stand for a different kind of vehicle.
    type.values = {{"Car", 0},      {"Bike", 1},       {"Helicopter", 2}, {"Bicycle", 3},      {"Gyroboard", 4},
                   {"Tank", 5},     {"Skateboard", 6}, {"Mech", 7},       {"Airplane", 8},     {"Unicycle", 9},
                   {"Glider", 10},  {"Mount", 11},     {"Train", 12},     {"Transformer", 13}, {"Animal", 14},
                   {"Trailer", 15}, {"Drone", 16},     {"Ship", 17},      {"Locomotive", 18},  {"Wagoon", 19}};
}
ENGINE_DESCRIBE(App::AbstractVehicleDriver) {}
ENGINE_DESCRIBE(App::CarDriver) {}
ENGINE_DESCRIBE(App::BikeDriver) {}
ENGINE_DESCRIBE(App::BicycleDriver) {}
ENGINE_DESCRIBE(App::GyroboardDriver) {}
ENGINE_DESCRIBE(App::SkateboardDriver) {}
ENGINE_DESCRIBE(App::MechDriver) {}
ENGINE_DESCRIBE(App::UnicycleDriver) {}
ENGINE_DESCRIBE(App::GliderDriver) {}
ENGINE_DESCRIBE(App::MountDriver) {}
ENGINE_DESCRIBE(App::AnimalDriver) {}
ENGINE_DESCRIBE(App::ShipDriver) {}
ENGINE_DESCRIBE(App::TankDriver) {}
ENGINE_DESCRIBE(App::HelicopterDriver) {}
ENGINE_DESCRIBE(App::HelicopterController) {}
ENGINE_DESCRIBE(App::TiltController) {}
ENGINE_DESCRIBE(App::TransformerDriver) {}
ENGINE_DESCRIBE(App::DroneDriver) {}
ENGINE_DESCRIBE(App::AirplaneDriver) {}
ENGINE_DESCRIBE(App::AirplaneController) {}
ENGINE_DESCRIBE(App::WreckHelper) {}
ENGINE_DESCRIBE(App::Engine) {}
// Just these two fields enter the description of a ship controller, so a further field that should
// be described needs its own line here.
ENGINE_DESCRIBE(App::ShipController) {
    ENGINE_FIELD(engines);
    ENGINE_FIELD(SPAWN_Y_OFFSET);
}
ENGINE_DESCRIBE(App::MechManager) {}
ENGINE_DESCRIBE(App::CarStopper) {}
ENGINE_DESCRIBE(App::BicycleController) {}
ENGINE_DESCRIBE(App::BikeController) {}
ENGINE_DESCRIBE(App::PlayerSkateboardController) {}
ENGINE_DESCRIBE(App::AccelerationJoystick) {}
ENGINE_DESCRIBE(App::MotorbikeCrasher) {}
ENGINE_DESCRIBE(App::StreetVehicleCrasher) {}
// The current mode is left out of the description: it begins as EmptyStanding through its
// initializer, and SetMode changes it at run time.
ENGINE_DESCRIBE(App::StreetVehicleModesHelper) { ENGINE_FIELD(playerStateColliders); }
// Lists every member of the record. One added to the struct needs a line here as well, or it stays
// out of the description and keeps its initializer's value.
ENGINE_DESCRIBE(App::CameraViewSetting) {
    ENGINE_FIELD(cameraViews);
    ENGINE_FIELD(distance);
    ENGINE_FIELD(height);
    ENGINE_FIELD(angle);
    ENGINE_FIELD(vehicleMinPitch);
    ENGINE_FIELD(vehicleMaxPitch);
}
ENGINE_DESCRIBE(App::DropOff) {}
ENGINE_DESCRIBE(App::FragmentablePart) {}
ENGINE_DESCRIBE(App::WheelDeformation) {}
ENGINE_DESCRIBE(App::HelicopterAI) {}
ENGINE_DESCRIBE(App::BreakableItem) {}
// Leaves out AllColliders, the stolen, owner and quest flags, and the three references for cars
// that drive by themselves. Those members begin with the defaults of the class and have to be
// filled in by code.
ENGINE_DESCRIBE(App::VehicleComponents) {
    ENGINE_FIELD(cameraViewSetting);
    ENGINE_FIELD(type);
    ENGINE_FIELD(sitPoint);
    ENGINE_FIELD(health);
    ENGINE_FIELD(wheelDeformations);
    ENGINE_FIELD(streetVehicleModesHelper);
}

namespace App {

// The bodies below that call engine::NotBuiltYet() leave their parameters unnamed because they
// read none of them. Where a result is due, the value of that call converts to whatever type the
// signature declares, be it bool, VehicleType or an engine::Ref.
bool AbstractVehicleDriver::Running() const { return engine::NotBuiltYet(); }
bool AbstractVehicleDriver::Run(bool, bool, bool) { return engine::NotBuiltYet(); }
void AbstractVehicleDriver::Stop() { engine::NotBuiltYet(); }
VehicleType AbstractVehicleDriver::DriverType() const { return engine::NotBuiltYet(); }
bool AbstractVehicleDriver::SittingInVehicle() const { return engine::NotBuiltYet(); }
engine::Ref<VehicleComponents> AbstractVehicleDriver::Vehicle() const { return engine::NotBuiltYet(); }
bool VehicleComponents::IsOpenable() const { return engine::NotBuiltYet(); }
void AbstractVehicleDriver::ResetStates() { engine::NotBuiltYet(); }
void AbstractVehicleDriver::RunDirectlySitting(const engine::Ref<VehicleComponents>&, bool) { engine::NotBuiltYet(); }
void TankDriver::ActivateDriver() { engine::NotBuiltYet(); }
void StreetVehicleModesHelper::SetPlayerState() { engine::NotBuiltYet(); }
engine::Ref<AbstractVehicleDriver> VehicleComponents::GetCurrentDriver() const { return engine::NotBuiltYet(); }
engine::Ref<AbstractVehicleDriver> VehicleComponents::KickOffPassenger(bool) { return engine::NotBuiltYet(); }
void VehicleComponents::SetPlayerControlled(bool) { engine::NotBuiltYet(); }
void StreetVehicleModesHelper::SetFreeState() { engine::NotBuiltYet(); }
void MechManager::Deactivate() { engine::NotBuiltYet(); }
void CarStopper::Paralyze() { engine::NotBuiltYet(); }
bool VehicleComponents::IsSpawned() const { return engine::NotBuiltYet(); }
// Goes by the type field alone, so a new kind that people ride in the open has to be added to this
// list. A Bike gives false here, which is why IsStreetVehicleOrMotorbike tests for it separately:
// a Bicycle passes both methods, a Bike only that one, and a Car neither.
bool VehicleComponents::IsStreetVehicle() const {
    return type == VehicleType::Bicycle || type == VehicleType::Gyroboard || type == VehicleType::Skateboard ||
           type == VehicleType::Unicycle;
}
// The manager is fetched through the director at each call and not kept in the hub. The
// precondition is therefore that gameplayDirector is set before anything asks for the effects.
engine::Ref<ImpactEffectsManager> VehicleComponents::ImpactEffectsManager() const {
    return gameplayDirector->ImpatEffectsManager();
}
void FragmentablePart::Hit(engine::Vector3, engine::Vector3, float) { engine::NotBuiltYet(); }
bool WheelDeformation::IsWheelHit(engine::Vector3) const { return engine::NotBuiltYet(); }
engine::Ref<Health> HelicopterAI::Health() const { return engine::NotBuiltYet(); }
engine::Ref<ImpactEffectsManager> HelicopterAI::ImpactEffectsManager() const { return engine::NotBuiltYet(); }
engine::Ref<ImpactEffectsManager> BreakableItem::ImpactEffectsManager() const { return engine::NotBuiltYet(); }
void VehicleComponents::Despawn() { engine::NotBuiltYet(); }
engine::Ref<Water> ShipController::ActiveWater() const { return engine::NotBuiltYet(); }
engine::Ref<AbstractVehicleDriver> VehicleComponents::KickOffCurrentDriver(bool, bool) { return engine::NotBuiltYet(); }
void AirplaneController::Kill() { engine::NotBuiltYet(); }
bool AirplaneController::IsActive() const { return engine::NotBuiltYet(); }
bool AirplaneController::IsOnWheels() const { return engine::NotBuiltYet(); }
bool AirplaneController::CheckGroundDistance(float, engine::Vector3) const { return engine::NotBuiltYet(); }

}
