#pragma once
#include "engine/core/List.h"

namespace App {

/// Lets each event of an animation act once, also when it is told twice.
class AnimatorEventBugFix {
public:
    explicit AnimatorEventBugFix(int size) : eventFired(size) {}

    /// Before each run of the animation.
    void Clear() { eventFired = engine::List<bool>(eventFired.size()); }
    /// True at the first call for this event.
    bool SetFiredAndTest(int eventIndex) { return !std::exchange(eventFired[eventIndex], true); }

private:
    engine::List<bool> eventFired;
};

}
