/*
 * Flies a drone for one flight: loads its blueprint asynchronously, seats the pilot without a
 * climb, and removes the drone afterwards. SpawnDroneAndEnter stores the exit pose and passes
 * SpawnDrone a callback, which seats him once the object exists. Stop, called directly or through
 * the ExitDrone message, leads to SetVehicled(false), where the drone is despawned.
 * ExitedFromVehicle puts the pilot at the stored pose.
 */
#include "world/vehicles/drivers/DroneDriver.h"
#include "engine/core/Describe.h"
#include "engine/scene/Blueprint.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/settings/catalogues/VehicleSettings.h"
#include "world/population/vehicles/VehicleSpawnerBase.h"
#include "world/vehicles/ControlHintsDefinition.h"
#include "world/vehicles/VehicleComponents.h"

ENGINE_DESCRIBE(App::DroneDriver) {}

namespace App {

using engine::Ref;

engine::List<HintDefinition>& DroneDriver::GetControlHints() const {
    return ControlHintsDefinition::DRONE_CONTROL_HINTS();
}

void DroneDriver::OnInitialize(const Ref<Agent>& agent) {
    AbstractVehicleDriver::OnInitialize(agent);
    ServiceLocator::SubscribeMessage(MessageID::Drones::ExitDrone, this, &DroneDriver::OnDroneExit);
}

void DroneDriver::OnDeinitialize() {
    ServiceLocator::UnsubscribeMessage(MessageID::Drones::ExitDrone, this, &DroneDriver::OnDroneExit);
    AbstractVehicleDriver::OnDeinitialize();
}

void DroneDriver::SpawnDroneAndEnter(const std::string& vehicleID, const Ref<engine::Sceneling>& spawnPoint,
                                     const Ref<engine::Sceneling>& exitPoint) {
    // Tested before the exit pose is written, so a refused request cannot overwrite the pose of
    // the flight in progress.
    if (running || m_IsLoading) return;
    _exitPosition = exitPoint->Position();
    _exitRotation = exitPoint->Rotation();
    SpawnDrone(vehicleID, spawnPoint->Position(), spawnPoint->Rotation(), [this](const Ref<VehicleComponents>& drone) {
        // He may be on his way into another vehicle, which would hold him after the flight.
        for (const auto& driver : humanOwner->Drivers())
            if (driver->Running()) driver->ResetStates();
        RunDirectlySitting(drone, false);
    });
}

void DroneDriver::SpawnDrone(const std::string& vehicleID, engine::Vector3 position, engine::Quaternion rotation,
                             SpawnCallback onSpawned) {
    const auto settings = VehicleSpawnerBase::FindSettings(vehicleID);
    // An unknown id returns before the exchange and leaves the flag down. Otherwise the exchange
    // raises it and yields the old value, so a second request during loading stops here.
    if (!settings || std::exchange(m_IsLoading, true)) return;
    const auto load =
        engine::Blueprint::InstantiateAsync(settings->BlueprintReference().address, this, position, rotation);
    load.Then(this, [this, settings, onSpawned = std::move(onSpawned)](const Ref<engine::Sceneling>& object) {
        // Lowered ahead of the early returns, or a failed load would block every later one.
        m_IsLoading = false;
        if (!object) return;
        if (!gameplayDirector) return object->Destroy();
        const auto drone = object->FindComponent<VehicleComponents>();
        drone->Initialize(settings, gameplayDirector, VehicleSpawnerBase::ReleaseInstance, false);
        drone->Spawn();
        if (onSpawned) onSpawned(drone);
    });
}

void DroneDriver::Stop() {
    if (!running) return;
    ExitingFromVehicle();
    SetVehicled(false, {}, true, false);
}

void DroneDriver::SetVehicled(bool vehicled, Ref<VehicleComponents> vehicle, bool fixRotation,
                              bool isMorphTransforming) {
    // Held here because the base call may let go of vehicleComponents, and the drone is still
    // needed for Despawn.
    const auto drone = vehicleComponents;
    ManagePlayerStates(vehicled, isMorphTransforming);
    AbstractVehicleDriver::SetVehicled(vehicled, vehicle, fixRotation, isMorphTransforming);
    if (!vehicled && drone) drone->Despawn(); // also when the pilot died or was thrown out
}

void DroneDriver::EnteringToVehicle() {
    AbstractVehicleDriver::EnteringToVehicle();
    // There is no get-on clip to wait for, so both phases run in one call.
    EnteredToVehicle();
}

void DroneDriver::ExitedFromVehicle() {
    AbstractVehicleDriver::ExitedFromVehicle();
    // After the base call, so that this pose is the last one set here.
    Sceneling()->SetPose(_exitPosition, _exitRotation);
}

}
