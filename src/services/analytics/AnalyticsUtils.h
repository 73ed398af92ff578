#pragma once
#include "save/CurrencyType.h"

namespace App {

/// Where the game would report what players do. It reports nothing.
struct AnalyticsUtils {
    static void SpendCurrencyAnalytics(const std::string&, int, CurrencyType) {}
};

}
