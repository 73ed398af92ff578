/*
 * Reports when an animator state is entered, a set time later, and when it is left. Entering
 * starts the timer, updates count it down, and leaving clears it, so a state left early skips the
 * timed notification.
 */
#include "world/vehicles/AnimationBehaviour.h"
#include "engine/core/Describe.h"
#include "engine/loop/Time.h"

ENGINE_DESCRIBE(App::AnimationBehaviour) {
    ENGINE_FIELD(m_NotifyTime);
    ENGINE_FIELD(m_ID);
}

namespace App {

void AnimationBehaviour::OnStateEnter(engine::Animator&, const engine::StateInfo&, int) {
    m_Timer = m_NotifyTime;
    if (OnEnter) OnEnter(this);
}

void AnimationBehaviour::OnStateUpdate(engine::Animator&, const engine::StateInfo&, int) {
    if (m_Timer == 0) return;
    m_Timer -= engine::Time::Delta();
    if (m_Timer > 0) return;
    // Exactly 0 means idle; a timer left below it would notify again at the next update.
    m_Timer = 0;
    m_OnNotify.Raise(this);
}

void AnimationBehaviour::OnStateExit(engine::Animator&, const engine::StateInfo&, int) {
    m_OnExitEvent.Raise(this);
    if (OnExit) OnExit(this);
    m_Timer = 0;
}

}
