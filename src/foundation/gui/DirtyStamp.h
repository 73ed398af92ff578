#pragma once

namespace App {

/// When something changed: the unscaled clock, and a number that tells apart what happened at the same time.
struct DirtyStamp {
    float time = 0;
    int32_t iterationNumber = 0;

    /// Later than every stamp before it.
    static DirtyStamp FetchStamp();
    bool IsOlderThan(const DirtyStamp& other) const {
        return time < other.time || (time == other.time && iterationNumber < other.iterationNumber);
    }

private:
    static float lastTime;
    static int32_t iterator;
};

}
