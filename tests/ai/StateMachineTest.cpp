/*
 * Checks when states are entered, ticked and left, using a sentry who does nothing but record. The
 * machine starts in Watch, which leads to Alarm while the sentry's flag is set; Alarm writes one
 * character per event into the trace, and the test compares the trace after each stretch of time.
 */
#include "support/Steps.h"
#include "world/ai/machines/AIStateMachine.h"

using namespace App;

namespace {

struct Sentry final : IAIEntity {
    engine::Ref<engine::Sceneling> Owner() const override { return {}; }
    ITargetManager* TargetManager() override { return nullptr; }
    engine::Ref<engine::NavAgent> NavMeshAgent() const override { return {}; }
    float Health() const override { return 1; }
    IBlackboard* Blackboard() override { return nullptr; }
    void Move(engine::Vector3) override {}
    void RotateTo(engine::Vector3) override {}
    void Attack(const engine::Ref<engine::Sceneling>&) override {}
    float GetWeaponRange() const override { return 0; }

    std::string trace;
    bool isAlarmed = false;
};

struct Alarm final : AIState {
    explicit Alarm(Sentry& sentry) : AIState(sentry), sentry(sentry) { TimerInterval = 1; }
    // Returning itself keeps the state current; null names no follower, and the last run of the
    // test needs Watch to be current again afterwards.
    AIState* GetNextState() override { return IsValid() ? this : nullptr; }
    bool OnIsValid() override { return sentry.isAlarmed; }
    void OnEnter() override { sentry.trace += '('; }
    void OnTimerTick() override { sentry.trace += '!'; }
    void OnExit() override { sentry.trace += ')'; }
    Sentry& sentry;
};

struct Watch final : AIState {
    using AIState::AIState;
    AIState* GetNextState() override { return GetFollower<Alarm>()->IsValid() ? GetFollower<Alarm>() : nullptr; }
};

struct SentryMachine final : AIStateMachine {
    using AIStateMachine::AIStateMachine;
    AIState* DefaultState() const override { return GetState(typeid(Watch)); }
    void GenerateStates(StateList& states) override {
        states.push_back(std::make_unique<Watch>(AIEntity));
        // The cast holds because the test builds this machine with a Sentry.
        states.push_back(std::make_unique<Alarm>(static_cast<Sentry&>(AIEntity)));
    }
};

TEST(StateMachine, AStateTicksOnEntryThenByItsIntervalAndResumesWithoutEntering) {
    Sentry sentry;
    SentryMachine machine(sentry);
    machine.Initialize();
    const auto run = [&](float seconds, bool isAlarmed, bool isRunning = true) {
        sentry.isAlarmed = isAlarmed;
        machine.IsRunning = isRunning;
        support::StepSeconds(seconds, [&] { machine.Update(); });
        return std::exchange(sentry.trace, {});
    };
    EXPECT_EQ(run(0.5f, false), "");
    // Entry, a tick at once, then ticks after 1 and 2 seconds; the next would be due at 3.
    EXPECT_EQ(run(2.5f, true), "(!!!");
    EXPECT_EQ(run(2, false, false), "");
    // No second entry. Only 0.5 + 0.2 s of running time lie since the last tick, less than the
    // interval, so the tick comes from the pause or the resuming.
    EXPECT_EQ(run(0.2f, true), "!");
    EXPECT_EQ(run(0.1f, false), ")");
    EXPECT_EQ(run(0.1f, true), "(!");
}

}
