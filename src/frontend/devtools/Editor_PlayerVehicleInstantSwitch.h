#pragma once
#include "engine/assets/Assets.h"
#include "engine/core/Map.h"
#include "engine/scene/Component.h"

namespace engine {
class Blueprint;
class Camera;
}

namespace App {

class CameraManager;
class GameplayDirector;
class PlayerAgent;
class ThirdPersonCamera;
class VehicleComponents;
class VehicleSpawner;

/// For developers: L puts the player into the next vehicle of a list, in the middle of the drive, R begins the list
/// anew. Backspace switches to a smoother camera without the interface.
class Editor_PlayerVehicleInstantSwitch final : public engine::Component {
    ENGINE_TYPE(Editor_PlayerVehicleInstantSwitch)
public:
    void DoReset() { m_curId = 0; }

private:
    void OnObjectCreated() override;
    void OnFrame(float) override;
    void OnPhysicsStep(float step) override;

    void ToggleCamera();
    void SwitchToNext();
    /// Where the next vehicle's root belongs, so that its seat is where the player sits or stands.
    engine::Vector3 SpawnPlace(const engine::Ref<VehicleComponents>& current) const;
    void TakeOver(const engine::Ref<VehicleComponents>& current);
    void OnSpawned(const engine::Ref<VehicleComponents>& vehicle, const engine::Ref<VehicleComponents>& current);
    void Seat(const engine::Ref<VehicleComponents>& vehicle, const engine::Ref<VehicleComponents>& current);
    void HandOver(const engine::Ref<VehicleComponents>& vehicle) const;
    engine::Ref<engine::Sceneling> PlayerBody() const;

    engine::List<std::string> vehicleIDs;
    bool useCameraLerp = true; ///< makes the smoother camera
    engine::Held<engine::Blueprint> cameraBlueprint;
    float cameraLerpSpeed = 10;                        ///< share of the way in a second
    bool useFixedRotation = false;                     ///< looks from one side, in place of trailing the game's camera
    float fixedY_rotation = -65;                       ///< degrees from the way the player faces
    float fixedY_Y_correction = 1.57f;                 ///< metres above the player
    float fixedY_targetY_correction = 1.25f;           ///< metres above the player, looked at
    float fixedY_distance_correction = -1;             ///< factors on the distance: on foot,
    float fixedY_vehicle_distance_correction = -0.66f; ///< and in a vehicle

    int m_curId = -1;
    engine::Ref<engine::Sceneling> m_oldVehicle; ///< the one from the last switch
    engine::Vector3 m_oldVelocity;
    float m_oldTorque = 0, m_oldRpm = 0, m_oldThrust = 0;
    engine::Vector3 m_SeatOffset; ///< from the next vehicle's seat to its root
    engine::Ref<engine::Sceneling> m_camera_Copy;
    bool m_useLerpCamera = false;
    engine::Map<std::string, engine::Held<engine::Blueprint>> m_loadedVehicles;

    engine::Ref<VehicleSpawner> m_VehicleSpawner;
    engine::Ref<GameplayDirector> m_GameplayDirector;
    engine::Ref<CameraManager> m_CameraManager;
    engine::Ref<ThirdPersonCamera> m_CameraController;
    engine::Ref<engine::Camera> m_MainCamera;
};

}
