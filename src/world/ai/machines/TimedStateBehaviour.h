#pragma once
#include "engine/animation/AnimatorController.h"
#include "engine/core/Event.h"
#include "foundation/util/time/DurationTimer.h"

namespace App {

/// A callback of an animator state behaviour: one listener, which may be missing.
template <class... Args>
using StateCallback = engine::Listener<Args...>;

/// Reports the start of its state, one moment in it, and its end. A state that is left early skips the moment.
class TimedStateBehaviour : public engine::StateBehaviour {
    ENGINE_TYPE(TimedStateBehaviour)
public:
    void OnStateEnter(engine::Animator&, const engine::StateInfo&, int) override;
    void OnStateUpdate(engine::Animator&, const engine::StateInfo&, int) override;
    void OnStateExit(engine::Animator&, const engine::StateInfo&, int) override;

protected:
    /// Seconds from the start of the state.
    virtual float EventTime() const = 0;
    virtual void RaiseEnter() = 0;
    virtual void RaiseEvent() = 0;
    virtual void RaiseExit() = 0;

private:
    DurationTimer timer;
};

}
