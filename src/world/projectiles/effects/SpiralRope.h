#pragma once
#include "engine/math/Curve.h"
#include "engine/scene/Component.h"

namespace engine {
class Line;
}

namespace App {

/// A line that grows from one place to another, winds in a travelling spiral and trembles.
class SpiralRope : public engine::Component {
    ENGINE_TYPE(SpiralRope)
protected:
    /// It trembles lightly for a second, then ever more.
    void ShowLine();
    void HideLine();
    bool IsLineShown() const { return grapplingHookEffectActive; }
    void DrawLine(engine::Vector3 from, engine::Vector3 to, float deltaTime);

private:
    engine::Runlet RaiseStrength();

    engine::Ref<engine::Line> lineRenderer;   ///< in world space, with as many points as the rope; may be missing
    float speed = 3;                          ///< effect time per second
    float spiralSpeed = 4;                    ///< spiral phase per effect time, while the line grows
    float distanceSpeed = 2;                  ///< share of the full length per effect time
    float gravity = 0.5f;                     ///< metres of vertical offset
    engine::Vector2 magnitudePath{1, 1};      ///< metres of spiral, sideways and upwards
    float frequency = 0.5f;                   ///< waves per metre
    float horizontalOffsetMultiplier = 0.25f; ///< phase of the sideways wave against the upward one
    float strength = 1, maxStrength = 10000;  ///< present and final amplitude of the noise
    float scale = 0.25f;                      ///< noise phase along the line
    engine::Curve curve;                      ///< one wave, over the spiral phase
    engine::Curve magnitudeOverTime, gravityOverTime;         ///< over the effect time
    engine::Curve magnitudeOverDistance, gravityOverDistance; ///< over 0..1 of the line
    bool grapplingHookEffectActive = false;                   ///< the line is shown

    float scaledTimeOffset = 0, spiralTimeOffset = 0; ///< never reset: only the first line grows out
    float lastGrappleTime = 0;                        ///< noise phase
};

}
