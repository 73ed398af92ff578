/*
 * Turns an animator state's enter, update and exit into three callbacks; entry starts the timer,
 * and the first update after it is done stops it and raises the event.
 */
#include "world/ai/machines/TimedStateBehaviour.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE(App::TimedStateBehaviour) {}

namespace App {

void TimedStateBehaviour::OnStateEnter(engine::Animator&, const engine::StateInfo&, int) {
    RaiseEnter();
    timer.Run(EventTime());
}

void TimedStateBehaviour::OnStateUpdate(engine::Animator&, const engine::StateInfo&, int) {
    if (!timer.Done()) return;
    timer.Stop();
    RaiseEvent();
}

void TimedStateBehaviour::OnStateExit(engine::Animator&, const engine::StateInfo&, int) {
    timer.Stop();
    RaiseExit();
}

}
