/*
 * Exposes the animation state of a unicycle, which is kept in the animator's integer parameter and
 * not in the component.
 */
#pragma once
#include "engine/scene/Component.h"

namespace engine {
class Animator;
}

namespace App {

// The order matters, because the values go to the animator as the numbers 0 to 3.
enum class UnicycleState : int32_t { EmptyIdleState, IdleState, Forward, Backward };

/// The unicycle's own animator, which turns wheel and pedals.
class UnicycleAnimatorHandler final : public engine::Component {
    ENGINE_TYPE(UnicycleAnimatorHandler)
public:
    bool IsAvailableAnimator() const { return bool(Animator); }
    App::UnicycleState UnicycleState() const;
    void SetUnicycleState(App::UnicycleState state);

private:
    void OnObjectCreated() override;

    engine::Ref<engine::Animator> Animator;
    engine::Name m_UnicycleState{"State"};
};

}
