#pragma once
#include "engine/math/Curve.h"
#include "engine/scene/Component.h"

namespace engine {
class RectTransform;
}

namespace App {

enum class TransformDirection : int32_t { Horizontal = 0, Vertical = 1 };

/// Slides a panel in and out along a curve, in real time.
class TransformFadeAnimation final : public engine::Component {
    ENGINE_TYPE(TransformFadeAnimation)
public:
    void FadeIn();
    /// Switches the panel off when it is out.
    void FadeOut() { m_fadingIn = false; }
    /// Out at once: the panel is off in the next frame.
    void ForceFadeOut();
    bool IsFadingOut() const { return !m_fadingIn; }

private:
    void OnObjectCreated() override;
    void OnObjectEnabled() override;
    void OnFrame(float) override;
    void OnObjectDisabled() override;
    void ApplyPosition();

    engine::Curve animationCurve;                 ///< progress 0..1 to part of the way 0..1
    engine::Vector2 targetPosition, initPosition; ///< shown and hidden, anchored
    float speed = 1;                              ///< ways a second
    TransformDirection transformDirection = TransformDirection::Horizontal;
    float m_lastProgress = 0, Progress = 0; ///< 0..1
    bool m_fadingIn = true;
    engine::Ref<engine::RectTransform> m_rectTransform;
};

}
