/*
 * Keeps one platform name for the whole program and answers questions about it by comparing text,
 * so case matters.
 */
#pragma once
#include "engine/core/List.h"

namespace App {

/// For which kind of device the game is played.
class InputModeProvider {
public:
    static constexpr const char *MOBILE = "Mobile", *PC = "PC", *SWITCH = "Switch";
    static inline std::string CurrentMode = MOBILE;

    static bool IsMobilePlatform() { return CurrentMode == MOBILE; }
    static bool IsSwitchOrPC() { return CurrentMode == PC || CurrentMode == SWITCH; }
    // An empty list matches no platform, so a caller for whom empty means all must test for that
    // first.
    static bool IsAnyOfPlatforms(const engine::List<std::string>& names) { return names.Contains(CurrentMode); }
};

}
