#pragma once
#include "engine/math/Curve.h"
#include "engine/scene/Component.h"

namespace App {

/// Shakes the main camera each time its object is shown, the less the farther away it is. The latest one silences all
/// others.
class Jx_Zfx4_CameraShake final : public engine::Component {
    ENGINE_TYPE(Jx_Zfx4_CameraShake)
public:
    /// Starts over.
    void PlayShake();

    engine::Curve ShakeCurve{{{0, 1}, {1, 0}}}; ///< strength over 0..1 of the duration
    float Duration = 2;                         ///< seconds
    float Speed = 22;                           ///< radians a second at full strength
    float Magnitude = 1;
    float DistanceForce = 100; ///< metres at which nothing is felt
    float RotationDamper = 2;  ///< degrees for each unit of magnitude

private:
    void OnObjectEnabled() override;
    void OnFrame(float) override;
    engine::Runlet Shake();

    static inline engine::Ref<Jx_Zfx4_CameraShake> s_Latest;

    bool m_IsShakeEnabled = true; ///< "IsEnabled" in content; off, it shakes only when it is told to
    bool isPlaying = false;       ///< armed: starts in its next frame
    bool canUpdate = false;
    engine::RunletHandle m_Routine;
};

}
