#pragma once

namespace App {

class ExperienceManager {
public:
    /// Each level takes a thousand points more than the one before. -1 below zero.
    static int GetLevelFromExperience(int gainedExperience) {
        int level = -1;
        for (int64_t needed = 0; needed <= gainedExperience; needed += 1000 * (++level + 1));
        return level;
    }
};

}
