/*
 * Connects a drone with its driver and lets a station hand drones out. During a ride the stick
 * axes go to the flight controller on physics steps, the camera target is placed by the drone's
 * heading, and the driver is scaled down. DriverEntered and DriverExited work in pairs: the second
 * restores what the first changed. The camera mode is separate and keeps a detached rig level for
 * photos.
 */
#include "world/vehicles/aircraft/drones/DroneParts.h"
#include "engine/core/Describe.h"
#include "engine/physics/DroneFlight.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/input/InputActions.h"
#include "world/characters/PlayerAgent.h"
#include "world/vehicles/VehicleComponents.h"

ENGINE_DESCRIBE(App::DroneInputController) { ENGINE_FIELD(_droneController); }
ENGINE_DESCRIBE(App::DroneCameraModeController) {
    ENGINE_FIELD(CameraHolder);
    ENGINE_FIELD(_gyro);
    ENGINE_FIELD(_angularSpeed);
}
ENGINE_DESCRIBE(App::DroneCameraPositionController) { ENGINE_FIELD(_cameraOffset); }
ENGINE_DESCRIBE(App::DroneDriverVisibilityController) {}
ENGINE_DESCRIBE(App::DroneStation) {
    ENGINE_FIELD(ExitPoint);
    ENGINE_FIELD(_spawnpoint);
    ENGINE_FIELD(_drones);
}

namespace App {

using engine::Quaternion, engine::Vector3;

void DroneInputController::OnInitialize() { m_input = ServiceLocator::GetInput(); }

void DroneInputController::OnPhysicsStep(float) {
    if (!isInitialized || !Driver) return;
    const engine::Vector2 left = m_input->Joystick.GetAxes(), right = m_input->RightJoystick.GetAxes();
    _droneController->SetInputs(left.x, left.y, right.x, right.y);
}

void DroneCameraModeController::SetCameraMode(bool isOn) {
    m_InCameraMode = isOn;
    if (!_gyro) return;
    // Without a parent the rig does not pitch and roll with the drone. On its return the local
    // pose is reset, or it would keep the offset from its time in the world.
    _gyro->SetParent(isOn ? nullptr : _cachedGyroParent);
    if (!isOn) _gyro->SetLocalPose({}, {}, Vector3::One);
}

void DroneCameraModeController::TakePhoto() {
    ServiceLocator::SendMessage(MessageID::Drones::TakeCameraPhoto, this, CameraHolder);
}

void DroneCameraModeController::OnFrame(float deltaTime) {
    if (!m_InCameraMode) return;
    // The drone's heading, not the rig's own: a detached rig would never turn, and no photo could be aimed.
    const Quaternion level = Quaternion::Euler(0, _cachedGyroParent->EulerAngles().y, 0);
    // Pitch and roll are left out: a drone at (20, 130, 5) degrees gives the target (0, 130, 0),
    // which the rig approaches at _angularSpeed while its position follows at once.
    _gyro->SetPose(_cachedGyroParent->Position(), RotateTowards(_gyro->Rotation(), level, _angularSpeed * deltaTime));
}

void DroneCameraPositionController::OnInitialize() { _cameraParent = vehicle->cameraTarget->Parent(); }

void DroneCameraPositionController::DriverEntered() {
    vehicle->cameraTarget->SetParent({});
    _isActive = true;
}

void DroneCameraPositionController::DriverExited() {
    // Outside the drone's hierarchy the target has a life of its own and may already be destroyed.
    if (vehicle->cameraTarget) vehicle->cameraTarget->SetParent(_cameraParent);
    _isActive = false;
}

void DroneCameraPositionController::OnFrame(float) {
    if (!_isActive) return;
    const Vector3 heading = Sceneling()->Forward().Flat();
    // For a drone at (10, 20, 30) with heading (0, 0, 1), an offset of (0, 2, -6) gives (10, 22,
    // 24). The x of the offset is not used.
    vehicle->cameraTarget->SetPose(Position() + heading * _cameraOffset.z + Vector3::Up * _cameraOffset.y,
                                   Quaternion::Look(heading));
}

void DroneDriverVisibilityController::DriverEntered() {
    // Scaling hides him while his object stays active.
    Driver->Sceneling()->SetLocalScale(AbstractVehicleDriver::MinPlayerScale);
}

void DroneDriverVisibilityController::DriverExited() {
    Driver->Sceneling()->SetLocalScale(AbstractVehicleDriver::NormalPlayerScale);
}

void DroneStation::OnInteract(const InteractiveAction&) {
    if (ServiceLocator::GetInput()->Vehicle.IsLocked()) return ShowLockMessage(); // he could not leave the drone
    ServiceLocator::SendMessage(MessageID::GUI::ShowDroneStation, this, this);
}

void DroneStation::SpawnDrone(int index) {
    // With three drones 0 to 2 are accepted, and another index does nothing.
    if (index < 0 || index >= _drones.Count()) return;
    GameplayDirector()->Player()->GetDriver<DroneDriver>()->SpawnDroneAndEnter(_drones[index], _spawnpoint, ExitPoint);
}

}
