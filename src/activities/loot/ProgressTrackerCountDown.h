#pragma once
#include "engine/core/DateTime.h"
#include "engine/scene/Component.h"
#include "foundation/records/BoringContract.h"

namespace App {

/// Counts whole real seconds down to a moment of the wall clock. It is a member of the component that runs it, and
/// catches up by itself when the application resumes.
class ProgressTrackerCountDown : public engine::Object {
public:
    bool IsReadyToClaim = false; ///< stops the ticking
    std::function<void()> PreLoopRefresh, ClaimableRefresh, OnExpired, PostWaitRefresh;

    void InitializeTimer(const engine::Ref<engine::Component>& owner, engine::DateTime startUtc, int seconds);
    /// Expires inside the call when the time is already up.
    void StartCountdown();
    void StopCountdown();
    void OnApplicationPause();

    engine::DateTime StartedTime() const { return startedTime; }
    BoringContract CountDownRemaining() const { return countDownRemaining; }
    /// The elapsed fraction, 0..1.
    float CountDownCompleted() const { return duration.seconds > 0 ? (duration - countDownRemaining) / duration : 1; }
    /// Zero when the start lies a whole duration ahead: a clock that was set back so far could let it last for years.
    engine::TimeSpan GetTimeDifference() const {
        const engine::TimeSpan length = engine::TimeSpan::FromSeconds(duration.seconds),
                               ahead = startedTime - engine::DateTime::UtcNow();
        return ahead >= length ? engine::TimeSpan() : ahead + length;
    }
    /// True when the start lies in the future.
    static bool IsRequiredSetCorrectTime(engine::DateTime start, engine::DateTime& corrected);

private:
    engine::Runlet Tick(int run);
    void ReadClock();

    engine::DateTime startedTime;
    BoringContract countDownRemaining, duration;
    bool isCountingDown = false;
    int m_Run = 0; ///< a routine of an earlier run ends at its next step, so callbacks may restart the timer
    engine::Ref<engine::Component> runletParent;
};

}
