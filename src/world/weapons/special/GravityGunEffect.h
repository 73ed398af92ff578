#pragma once
#include "world/projectiles/effects/SpiralRope.h"

namespace App {

/// The gravity gun's beam from one joint to the other. While no line is shown, a marker pulses at the first joint.
class GravityGunEffect final : public SpiralRope {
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

    engine::Ref<engine::Sceneling> lineRendererOriginPositionTransform, lineRendererTargetPositionTransform;
    engine::Ref<engine::Sceneling> joint1, joint2;
    engine::Ref<engine::Sceneling> pointEffect1; ///< the marker
    int pointEffectPulseWay = -1;                ///< 1 grows, -1 shrinks
};

}
