#pragma once
#include "engine/scene/Sceneling.h"

namespace App {

/// Shakes the view by random rotations that die away.
class CameraShake final : public engine::Component {
    ENGINE_TYPE(CameraShake)
public:
    void ShakeCamera() { ShakeCamera(baseShakeAmount, baseShakeDuration); }
    /// During a shake it restarts that one.
    void ShakeCamera(float amount, float duration);

private:
    engine::Runlet Shake();

    bool smooth = false;    ///< blends towards each new rotation
    float smoothAmount = 5; ///< per second
    float baseShakeDuration = 0;
    float baseShakeAmount = 0; ///< degrees
    float shakeDuration = 0, shakeAmount = 0, startAmount = 0, startDuration = 0;
    engine::RunletHandle m_Routine;
};

}
