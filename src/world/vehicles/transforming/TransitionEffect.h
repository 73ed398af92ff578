#pragma once
#include "engine/scene/Blueprint.h"
#include "world/vehicles/transforming/TransformableObject.h"

namespace App {

/// Covers a transformation with two animations, one after the other. When the second one ends, the new form comes in.
/// An instance is reused.
class TransitionEffectBase : public engine::Component {
    ENGINE_TYPE(TransitionEffectBase)
public:
    /// A position that is not zero moves the new form there.
    using OnSwitch = std::function<void(engine::Vector3 position)>;

    void Restart();
    void Init(engine::Vector3 position, engine::Quaternion rotation, const App::TransformableSettings& target,
              OnSwitch onSwitch);
    void Activate();

    App::TransformableSettings TransformableSettings; ///< of the form that it leads to

protected:
    virtual void Init_Internal() {}
    virtual void PlayFirstAnimation();
    /// Whether there is ground within that many metres below the effect.
    bool HitLand(float distance) const;

    bool m_IsActivated = false; ///< until the second animation starts

private:
    using Object = engine::Ref<engine::Sceneling>;

    void OnFrame(float) override;
    Object InstantiateHidden(const engine::Held<engine::Blueprint>& animation, bool isScaled,
                             engine::Vector3 scale) const;
    /// Shows the object until its animation state is left.
    void Play(const Object& animation, std::function<void()> onExit) const;
    engine::Runlet PlaySecondAnimation();

    engine::Held<engine::Blueprint> m_FirstAnimation, m_SecondAnimation; ///< animators with an `AnimationBehaviour`
    float m_WaitOnSecondAnimation = 0.7f;                                ///< real seconds
    bool m_FirstAnimationAlter = false, m_SecondAnimationAlter = false;  ///< whether the scales apply
    engine::Vector3 m_FirstAnimationScale{3, 3, 3}, m_SecondAnimationScale{3, 3, 3};

    engine::Vector3 m_Position;
    engine::Quaternion m_Rotation;
    OnSwitch m_OnSwitch;
    Object m_InstancedFirstAnimation, m_InstancedSecondAnimation;
    bool m_IsFirstStarted = false;
};

}
