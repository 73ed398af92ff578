#include "world/vehicles/aircraft/drones/DroneParts.h"
#include "engine/core/Describe.h"
#include "engine/loop/Time.h"
#include "engine/physics/DroneFlight.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/input/InputActions.h"
#include "foundation/save/SaveEntities.h"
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

using engine::Quaternion, engine::Ref, engine::Vector3;

void DroneInputController::OnInitialize() { m_input = ServiceLocator::GetInput(); }

static bool IsTakingPhotos(const Ref<VehicleComponents>& drone) {
    const auto camera = drone->FindComponent<DroneCameraModeController>();
    return camera && camera->InCameraMode();
}

void DroneInputController::OnFrame(float deltaTime) {
    constexpr float Highest = -40, Lowest = 75, StickSpeed = 50; // degrees, and degrees a second
    if (!isInitialized || !Driver || engine::Time::Scale() <= 0) return;
    const auto saves = vehicle->GameplayDirector()->Saves();
    const engine::Vector2 look = m_input->ScreenPad.GetAxes() * (saves ? saves->settingsSave.screenSensitivy : 1);
    _droneController->Turn(look.x);
    const float stick = IsTakingPhotos(vehicle) ? m_input->RightJoystick.GetAxes().y * StickSpeed * deltaTime : 0;
    const float up = look.y + stick;
    m_Pitch = engine::Clamp(m_Pitch - (saves && saves->settingsSave.invertYAxis ? -up : up), Highest, Lowest);
}

/// Of both cameras; level without a pilot.
static float PitchOf(const Ref<VehicleComponents>& drone) {
    const auto input = drone->FindComponent<DroneInputController>();
    return input ? input->Pitch() : 0;
}

void DroneInputController::OnPhysicsStep(float) {
    if (!isInitialized || !Driver) return;
    const engine::Vector2 left = m_input->Joystick.GetAxes(), right = m_input->RightJoystick.GetAxes();
    _droneController->SetInputs(left.x, left.y, right.x, IsTakingPhotos(vehicle) ? 0 : right.y);
}

void DroneCameraModeController::SetCameraMode(bool isOn) {
    m_InCameraMode = isOn;
    if (!_gyro) return;
    _gyro->SetParent(isOn ? nullptr : _cachedGyroParent);
    if (!isOn) _gyro->SetLocalPose({}, {}, Vector3::One);
}

void DroneCameraModeController::TakePhoto() {
    ServiceLocator::SendMessage(MessageID::Drones::TakeCameraPhoto, this, CameraHolder);
}

void DroneCameraModeController::OnFrame(float deltaTime) {
    if (!m_InCameraMode) return;
    // The drone's heading, not the rig's own: a detached rig would never turn, and no photo could be aimed.
    const Quaternion level = Quaternion::Euler(PitchOf(vehicle), _cachedGyroParent->EulerAngles().y, 0);
    _gyro->SetPose(_cachedGyroParent->Position(), RotateTowards(_gyro->Rotation(), level, _angularSpeed * deltaTime));
}

void DroneCameraPositionController::OnInitialize() { _cameraParent = vehicle->cameraTarget->Parent(); }

void DroneCameraPositionController::DriverEntered() {
    vehicle->cameraTarget->SetParent({});
    _isActive = true;
}

void DroneCameraPositionController::DriverExited() {
    if (vehicle->cameraTarget) vehicle->cameraTarget->SetParent(_cameraParent);
    _isActive = false;
}

void DroneCameraPositionController::OnFrame(float) {
    if (!_isActive) return;
    const Quaternion view = Quaternion::Look(Sceneling()->Forward().Flat()) * Quaternion::Euler(PitchOf(vehicle), 0, 0);
    vehicle->cameraTarget->SetPose(Position() + view * Vector3{0, _cameraOffset.y, _cameraOffset.z}, view);
}

void DroneDriverVisibilityController::DriverEntered() {
    Driver->Sceneling()->SetLocalScale(AbstractVehicleDriver::MinPlayerScale);
}

void DroneDriverVisibilityController::DriverExited() {
    Driver->Sceneling()->SetLocalScale(AbstractVehicleDriver::NormalPlayerScale);
}

void DroneStation::OnInteract(const InteractiveAction&) {
    ServiceLocator::SendMessage(MessageID::GUI::ShowDroneStation, this, this);
}

void DroneStation::SpawnDrone(int index) {
    if (index < 0 || index >= _drones.Count()) return;
    GameplayDirector()->Player()->GetDriver<DroneDriver>()->SpawnDroneAndEnter(_drones[index], _spawnpoint, ExitPoint);
}

}
