#pragma once
#include "world/player/camera/CameraBase.h"

namespace App {

class InputActions;

/// Looks at the hero on a bench or a bed, and turns where it stands.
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

    float clampVerticalAngle = 60; ///< degrees, up and down
    engine::Ref<InputActions> input;
    float verticalSensitivity = 0, horizontalSensitivity = 0; ///< degrees a pixel
};

}
