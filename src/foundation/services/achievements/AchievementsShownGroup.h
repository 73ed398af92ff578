/*
 * Selects achievements by completion; the numbers match those described in
 * AchievementSettings.cpp.
 */
#pragma once

namespace App {

enum class AchievementsShownGroup : int32_t { All = 0, NotCompleted = 1, Completed = 2 };

}
