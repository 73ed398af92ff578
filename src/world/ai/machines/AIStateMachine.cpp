/*
 * Runs one state at a time and asks it in each update which state comes next. `Initialize` comes
 * first: it makes the states and links them to the machine, through which they find each other by
 * class.
 */
#include "world/ai/machines/AIStateMachine.h"
#include "engine/loop/Time.h"
#include "engine/scene/Sceneling.h"

namespace App {

void AIState::Enter() {
    OnEnter();
    // Without this the first tick would wait, since `Update` returns early until the timer is
    // done.
    if (TimerInterval > 0) timer.FakeDone(TimerInterval);
}

void AIState::Update(float deltaTime) {
    OnUpdate(deltaTime);
    if (TimerInterval > 0) {
        if (!timer.Done()) return;
        timer.Run(TimerInterval);
    }
    OnTimerTick();
}

void AIState::Exit() {
    timer.Stop();
    OnExit();
}

engine::Vector3 AIState::Position() const { return AIEntity.Owner()->Position(); }
AIState* AIState::GetState(const std::type_info& type) const { return machine ? machine->GetState(type) : nullptr; }

void AIStateMachine::Initialize() {
    if (!States.empty()) return;
    GenerateStates(States);
    for (const auto& state : States) state->machine = this;
    OnInitialize();
}

void AIStateMachine::Update() {
    if (!IsRunning) return;
    AIState* next = Current ? Current->GetNextState() : nullptr;
    if (!next) next = DefaultState();
    if (next != Current) {
        if (Current) Current->Exit();
        if (next) next->Enter();
        // Set last: during `OnExit` and `OnEnter` it still names the old state.
        Current = next;
    }
    if (Current) Current->Update(engine::Time::Delta());
}

AIState* AIStateMachine::GetState(const std::type_info& type) const {
    for (const auto& owned : States)
        if (AIState& state = *owned; typeid(state) == type) return &state;
    return nullptr;
}

}
