#pragma once
#include "world/interaction/InteractiveObject.h"
#include "world/vehicles/VehicleComponent.h"
#include "world/vehicles/drivers/DroneDriver.h"

namespace engine {
class DroneFlight;
}

namespace App {

class InputActions;

/// The left stick strafes and drives, the right one turns and climbs.
class DroneInputController final : public DriverableVehicleComponentOf<DroneDriver> {
    ENGINE_TYPE(DroneInputController)
private:
    void OnInitialize() override;
    void OnPhysicsStep(float) override;

    engine::Ref<engine::DroneFlight> _droneController;
    engine::Ref<InputActions> m_input;
};

/// The photo camera, on a gimbal that levels itself in camera mode.
class DroneCameraModeController final : public DriverableVehicleComponentOf<DroneDriver> {
    ENGINE_TYPE(DroneCameraModeController)
public:
    bool InCameraMode() const { return m_InCameraMode; }
    void SetCameraMode(bool isOn);
    void TakePhoto();

    engine::Ref<engine::Sceneling> CameraHolder;

private:
    void OnInitialize() override { _cachedGyroParent = _gyro->Parent(); }
    void OnDeinitialize() override { SetCameraMode(false); }
    void OnFrame(float deltaTime) override;

    engine::Ref<engine::Sceneling> _gyro, _cachedGyroParent;
    float _angularSpeed = 90; ///< degrees per second
    bool m_InCameraMode = false;
};

/// Keeps the camera target level behind the drone, however that tilts.
class DroneCameraPositionController final : public DriverableVehicleComponentOf<DroneDriver> {
    ENGINE_TYPE(DroneCameraPositionController)
private:
    void OnInitialize() override;
    void DriverEntered() override;
    void DriverExited() override;
    void OnFrame(float) override;

    engine::Vector3 _cameraOffset; ///< metres; y is the height, z the distance along the heading
    engine::Ref<engine::Sceneling> _cameraParent;
    bool _isActive = false;
};

/// The pilot rides along, too small to be seen.
class DroneDriverVisibilityController final : public DriverableVehicleComponentOf<DroneDriver> {
    ENGINE_TYPE(DroneDriverVisibilityController)
private:
    void DriverEntered() override;
    void DriverExited() override;
};

/// Where the hero chooses a drone, and stands again after the flight.
class DroneStation final : public InteractiveObject {
    ENGINE_TYPE(DroneStation)
public:
    const engine::List<std::string>& GetDroneVehicleIDs() const { return _drones; }
    /// Does nothing for an index outside the list.
    void SpawnDrone(int index);

    engine::Ref<engine::Sceneling> ExitPoint;

private:
    void OnInteract(const InteractiveAction&) override;

    engine::Ref<engine::Sceneling> _spawnpoint;
    engine::List<std::string> _drones;
};

}
