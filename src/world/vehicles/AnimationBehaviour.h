#pragma once
#include "engine/animation/AnimatorController.h"
#include "engine/core/Event.h"

namespace App {

/// On an animator state: notifies code when the state is entered, a fixed time later, and when it is left.
class AnimationBehaviour final : public engine::StateBehaviour {
    ENGINE_TYPE(AnimationBehaviour)
public:
    using Self = const engine::Ref<AnimationBehaviour>&;

    const std::string& ID() const { return m_ID; }
    engine::Event<Self>& OnNotify() { return m_OnNotify; }
    engine::Event<Self>& OnExitEvent() { return m_OnExitEvent; }

    void OnStateEnter(engine::Animator&, const engine::StateInfo&, int) override;
    void OnStateUpdate(engine::Animator&, const engine::StateInfo&, int) override;
    void OnStateExit(engine::Animator&, const engine::StateInfo&, int) override;

    std::function<void(Self)> OnEnter, OnExit;

private:
    float m_NotifyTime = 0; ///< seconds into the state; exactly 0 never notifies
    std::string m_ID;
    engine::Event<Self> m_OnNotify, m_OnExitEvent;
    float m_Timer = 0; ///< seconds left
};

/// A listener for it that does nothing once its owner is gone.
template <class T>
auto WhileAlive(T* owner, void (T::*function)()) {
    return [self = engine::Ref<T>(owner), function](const auto&) {
        if (self) ((*self).*function)();
    };
}

}
