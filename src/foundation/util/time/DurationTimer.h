#pragma once
#include "engine/loop/Time.h"

namespace App {

enum class TimeType : int32_t {
    Default, ///< game time: stands still while the game is paused
    Fixed,   ///< physics time
    Unscaled ///< runs on while the game is paused
};

/// A timer that its owner polls; no callbacks. A new one is stopped.
class DurationTimer {
public:
    explicit DurationTimer(bool useFixedTime = false) : type(useFixedTime ? TimeType::Fixed : TimeType::Default) {}
    explicit DurationTimer(TimeType timeType) : type(timeType) {}

    float GetTime() const { return float(Now()); }
    /// Seconds; starts again when it is running.
    void Run(float seconds) {
        startedAt = Now();
        duration = seconds;
        doneAt = startedAt + seconds;
    }
    /// Keeps what `GetEndTime` and `GetRemainingTime` return.
    void Stop() { doneAt = -1; }
    /// As if a run of this length had just ended: skips a first wait.
    void FakeDone(float fakeDuration) {
        doneAt = Now();
        startedAt = doneAt - fakeDuration;
        duration = fakeDuration;
    }

    /// Started and not stopped, also when its time is over.
    bool Running() const { return doneAt >= 0; }
    /// Stays true until `Stop` or `Run`.
    bool Done() const { return doneAt >= 0 && Now() >= doneAt; }
    /// Whether this fraction of the run has passed.
    bool Done(float progress) const { return doneAt >= 0 && Now() >= startedAt + double(duration) * progress; }
    bool InProgress() const { return doneAt >= 0 && Now() < doneAt; }
    /// 0..1, 0 when stopped.
    float GetProgress() const {
        if (doneAt < 0) return 0;
        const double now = Now();
        return now >= doneAt ? 1 : float((now - startedAt) / duration);
    }
    float GetEndTime() const { return float(startedAt + duration); }
    /// Negative once the end has passed.
    float GetRemainingTime() const { return float(startedAt + duration - Now()); }

private:
    double Now() const {
        return type == TimeType::Default ? engine::Time::Now()
               : type == TimeType::Fixed ? engine::Time::PhysicsNow()
                                         : engine::Time::UnscaledNow();
    }

    double doneAt = -1; ///< below 0 when stopped
    double startedAt = 0;
    float duration = 0;
    TimeType type;
};

}
