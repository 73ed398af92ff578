#pragma once
#include "engine/math/Curve.h"
#include "engine/scene/Component.h"

namespace engine {
class Line;
}

namespace App {

/// The gravity gun's beam: a line that grows from one joint to the other, spirals and trembles. While no line is shown,
/// a marker pulses at the first joint.
class GravityGunEffect final : public engine::Component {
    ENGINE_TYPE(GravityGunEffect)
public:
    void DisplayEffect(const engine::Ref<engine::Sceneling>& from, const engine::Ref<engine::Sceneling>& to);
    void DisplayEffect();
    void HideEffect();
    /// 0 when a joint is missing.
    float GetJointDistance() const { return joint1 && joint2 ? Distance(joint1->Position(), joint2->Position()) : 0; }

private:
    void OnFrame(float deltaTime) override;
    void UpdateLine(float deltaTime);
    void UpdateMarker(float deltaTime);
    engine::Runlet SetSpeed();

    engine::Ref<engine::Line> lineRenderer; ///< in world space; keeps its number of points
    engine::Ref<engine::Sceneling> lineRendererOriginPositionTransform, lineRendererTargetPositionTransform;
    engine::Ref<engine::Sceneling> joint1, joint2;
    float speed = 3;                          ///< effect time per second
    float spiralSpeed = 4;                    ///< spiral phase per effect time, while the line grows
    float distanceSpeed = 2;                  ///< share of the full length per effect time
    float gravity = 0.5f;                     ///< metres of vertical offset
    engine::Vector2 magnitudePath{1, 1};      ///< metres of spiral, sideways and upwards
    float frequency = 0.5f;                   ///< turns per metre
    float horizontalOffsetMultiplier = 0.25f; ///< phase of the sideways spiral against the upward one
    float strength = 1;                       ///< noise amplitude
    float maxStrength = 10000;
    float scale = 0.25f;                                      ///< noise phase along the line
    engine::Curve curve;                                      ///< over the spiral phase
    engine::Curve magnitudeOverTime, gravityOverTime;         ///< over the effect time
    engine::Curve magnitudeOverDistance, gravityOverDistance; ///< over 0..1 of the line
    engine::Ref<engine::Sceneling> pointEffect1;              ///< the marker
    bool grapplingHookEffectActive = false;                   ///< the line is shown

    float scaledTimeOffset = 0; ///< effect time; never reset
    float spiralTimeOffset = 0;
    float lastGrappleTime = 0;    ///< noise phase
    int pointEffectPulseWay = -1; ///< 1 grows, -1 shrinks
};

}
