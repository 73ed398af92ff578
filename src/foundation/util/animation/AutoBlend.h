#pragma once
#include "engine/animation/Animator.h"

namespace App {

/// Moves a parameter of an animator towards a target at an even speed. Its owner calls `Update` each frame.
class AutoBlend {
public:
    AutoBlend(engine::Name hash, float speed, const engine::Ref<engine::Animator>& animator)
        : m_TargetValue(animator->Float(hash)), hash(hash), speed(speed), animator(animator) {}

    float TargetValue() const { return m_TargetValue; }
    bool Done() const { return m_Done; }

    void BlendTo(float value) {
        m_TargetValue = value;
        m_Done = false;
    }
    void ForceValue(float value) {
        m_TargetValue = value;
        m_Done = true;
        animator->SetFloat(hash, value);
    }
    /// Goes on from what the animator has now, whoever wrote it.
    void Update(float deltaTime) {
        if (m_Done) return;
        const float value = engine::MoveTowards(animator->Float(hash), m_TargetValue, speed * deltaTime);
        m_Done = value == m_TargetValue;
        animator->SetFloat(hash, value);
    }

private:
    float m_TargetValue;
    bool m_Done = true;
    engine::Name hash;
    float speed; ///< of the parameter, a second
    engine::Ref<engine::Animator> animator;
};

}
