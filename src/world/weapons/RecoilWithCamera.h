#pragma once
#include "engine/scene/Component.h"

namespace engine {
class Camera;
}

namespace App {

/// Kicks the player's camera when a gun fires, and lets it settle.
class RecoilWithCamera final : public engine::Component {
    ENGINE_TYPE(RecoilWithCamera)
public:
    /// Records the camera's local rotation as its rest pose.
    void Initialize();
    void ApplyRecoil();
    /// Ends a kick at once.
    void Deactivate();

private:
    void OnFrame(float deltaTime) override;

    engine::Ref<engine::Camera> playerCamera;                    ///< may be missing
    float cameraRecoilStrength = 2;                              ///< degrees of pitch; negative kicks upwards
    float cameraRecoilSpeed = 15;                                ///< share of the kick lost per second
    engine::Vector3 cameraOriginalRotation, cameraCurrentRecoil; ///< Euler angles
    bool m_IsInitialized = false;
    bool m_IsActive = false;
};

}
