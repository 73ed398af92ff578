#pragma once
#include "world/player/camera/CameraBase.h"

namespace App {

class InputActions;

/// Looks at the hero on a bench or a bed, and around him. In a moving place it only turns.
class RestPlaceCamera final : public CameraBase {
    ENGINE_TYPE(RestPlaceCamera)
public:
    engine::Ref<engine::Sceneling> CameraPosition;
    bool IsCameraFollow = false; ///< the place itself moves

private:
    void OnInitialize() override;
    void OnActivate() override;
    void OnUpdate(float) override;
    void OnLateFrame(float) override;
    std::optional<engine::Vector3> EyeAt(float yaw) const;

    float clampVerticalAngle = 60; ///< degrees, up and down
    engine::Ref<InputActions> input;
    engine::Vector3 m_Middle;                                 ///< the hero's head
    engine::Vector3 m_Offset;                                 ///< from there to the eye, as seen by it
    float verticalSensitivity = 0, horizontalSensitivity = 0; ///< degrees a pixel
};

}
