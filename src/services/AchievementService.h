/*
 * Declares one static check that callers can make without an instance.
 */
#pragma once

namespace App {

class AchievementService {
public:
    static bool CanSynchronize();
};

}
