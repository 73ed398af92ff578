#pragma once
#include "engine/math/Curve.h"
#include "engine/math/Vector.h"
#include "engine/scene/Component.h"

namespace engine {
class Line;
}

namespace App {

/// The visuals of the hook power: a marker on the first point, then a twisting rope to the second.
class HookEffect final : public engine::Component {
    ENGINE_TYPE(HookEffect)
public:
    /// Fixes a rope end to `pointOwner` and returns its marker object. Any index but 1 is the second end.
    engine::Ref<engine::Sceneling> SetPoint(int index, const engine::Ref<engine::Sceneling>& pointOwner,
                                            engine::Vector3 pointPosition);
    void DisplayEffect();
    void HideEffect();
    bool HasJoints() const { return joint1 && joint2; }
    float GetJointDistance() const;

private:
    void OnLateFrame(float deltaTime) override;
    void OnObjectDestroyed() override;
    engine::Runlet RaiseStrength();
    void DrawRope(float deltaTime);

    engine::Ref<engine::Line> lineRenderer;              ///< has as many points as the rope
    engine::Ref<engine::Sceneling> m_BlowScaleEffect;    ///< marks the first point
    float speed = 3, spiralSpeed = 4, distanceSpeed = 2; ///< rates of the rope's clock, its spiral and its growth
    float gravity = 0.5f;                                ///< scale of the sag
    engine::Vector2 magnitudePath{1, 1};                 ///< amplitudes of the spiral, sideways and upwards
    float frequency = 0.5f;                              ///< waves a metre
    float horizontalOffsetMultiplier = 0.25f;            ///< phase of the side wave against the up wave
    float strength = 1, maxStrength = 10000;             ///< present and final amplitude of the noise
    float scale = 0.25f;                                 ///< how fast the noise varies along the rope
    engine::Curve curve;                                 ///< the shape of one wave
    engine::Curve magnitudeOverTime, magnitudeOverDistance, gravityOverDistance, gravityOverTime;

    engine::Ref<engine::Sceneling> joint1, joint2;
    bool grapplingHookEffectActive = false;
    float scaledTimeOffset = 0, spiralTimeOffset = 0; ///< never reset: only the first rope grows out
    float lastGrappleTime = 0;
};

}
