#pragma once
#include "engine/core/Ref.h"
#include "foundation/save/CurrencyType.h"

namespace App {

class GameplayDirectorBase;

/// Where the game would report what players do. It reports nothing.
struct AnalyticsUtils {
    static bool IsEnable() { return false; }
    static void SpendCurrencyAnalytics(const std::string&, int, CurrencyType) {}
    static void LevelUpAnalytics(int, const engine::Ref<GameplayDirectorBase>&) {}
};

}
