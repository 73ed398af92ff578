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
constexpr LastWords GoodDance{84100, 3}, BadDance{84103, 3}, Flight{84106, 3}, AirTrack{84109, 3},
    HappyCustomer{84112, 3}, UnhappyCustomer{84115, 3}, MownPlot{84118, 3}, OpenLock{84121, 3}, HackedMachine{84124, 3},
    LostBet{84133, 3}, FailedLock{84136, 3}, FailedHack{84150, 3}, FullDumpster{84153, 3}, EmptyDumpster{84156, 3},
    LostHand{84159, 3}, WonHand{84162, 3}, SharesSoldWell{84139, 3}, SharesSoldBadly{84142, 3}, SharesBought{84165, 3},
    LostSpin{84145, 5}, WonFight{84168, 3}, LostFight{84171, 3}, WonBet{84174, 3}, Photo{84181, 3};
constexpr int WinningHorse = 84127; ///< the first line's; the others follow
}

}
