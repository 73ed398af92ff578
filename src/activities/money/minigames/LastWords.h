#pragma once
#include "engine/core/Payload.h"

namespace App {

/// What is said at the end of a round of an activity: one of several lines, never the same twice in a row.
struct LastWords {
    int firstTextID, count;

    void Say(const engine::Payload& sender) const;
    /// One of them, for a place of its own on a screen.
    int Pick() const;
    static void Say(const engine::Payload& sender, int textID);
};

namespace LastWordsOf {
constexpr LastWords MownPlot{84118, 3}, OpenLock{84121, 3}, HackedMachine{84124, 3}, FailedLock{84136, 3},
    FailedHack{84150, 3}, FullDumpster{84153, 3}, EmptyDumpster{84156, 3}, SharesSoldWell{84139, 3},
    SharesSoldBadly{84142, 3}, SharesBought{84165, 3}, Photo{84181, 3};
}

}
