/*
 * Ticks a countdown in a runlet on the owning component and reports through optional callbacks.
 * The clock is read at the start and on resume; between those the remaining seconds are simply
 * decremented. InitializeTimer must come before StartCountdown, which needs the owner and the
 * duration.
 */
#include "activities/loot/ProgressTrackerCountDown.h"
#include "engine/platform/Platform.h"

namespace App {

static void CallIfSet(const std::function<void()>& action) {
    if (action) action();
}

void ProgressTrackerCountDown::InitializeTimer(const engine::Ref<engine::Component>& owner, engine::DateTime startUtc,
                                               int seconds) {
    runletParent = owner;
    startedTime = startUtc;
    duration = BoringContract(seconds);
    ReadClock();
    engine::Platform::Resumed().AddUnique(this, &ProgressTrackerCountDown::OnApplicationPause);
}

void ProgressTrackerCountDown::ReadClock() {
    // The upper bound keeps the cast within int; a moment already past reads as 0.
    countDownRemaining.seconds = int(std::clamp(GetTimeDifference().TotalSeconds(), 0.0, 2e9));
}

void ProgressTrackerCountDown::StartCountdown() {
    StopCountdown();
    ReadClock();
    if (GetTimeDifference().ticks <= 0) return CallIfSet(OnExpired);
    if (runletParent->Sceneling()->IsActive()) runletParent->StartRunlet(Tick(m_Run));
}

void ProgressTrackerCountDown::StopCountdown() {
    ++m_Run;
    isCountingDown = false;
}

void ProgressTrackerCountDown::OnApplicationPause() {
    // A stopped timer keeps its last reading.
    if (isCountingDown) ReadClock();
}

engine::Runlet ProgressTrackerCountDown::Tick(int run) {
    isCountingDown = true;
    CallIfSet(PreLoopRefresh);
    while (run == m_Run) {
        if (IsReadyToClaim) {
            StopCountdown();
            CallIfSet(ClaimableRefresh);
            co_return;
        }
        // Decrements before the first wait: with 10.9 seconds left ReadClock stores 10, this makes
        // it 9 at once, and expiry follows after nine waits.
        countDownRemaining.seconds = std::max(0, countDownRemaining.seconds - 1);
        if (countDownRemaining.seconds > 0) {
            co_await engine::RealSeconds(1);
            if (run != m_Run) co_return;
        } else {
            StopCountdown();
            CallIfSet(OnExpired);
        }
        CallIfSet(PostWaitRefresh);
    }
}

bool ProgressTrackerCountDown::IsRequiredSetCorrectTime(engine::DateTime start, engine::DateTime& corrected) {
    corrected = engine::DateTime::UtcNow();
    return start > corrected;
}

}
