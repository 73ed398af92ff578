#pragma once
#include "world/projectiles/effects/SpiralRope.h"

namespace App {

/// The visuals of the hook power: a marker on the first point, then a twisting rope to the second.
class HookEffect final : public SpiralRope {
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

    engine::Ref<engine::Sceneling> m_BlowScaleEffect; ///< marks the first point
    engine::Ref<engine::Sceneling> joint1, joint2;
};

}
