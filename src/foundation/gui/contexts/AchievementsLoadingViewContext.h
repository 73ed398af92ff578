#pragma once
#include "engine/core/Object.h"

namespace App {

/// Of the screen that synchronises the achievements.
struct AchievementsLoadingViewContext final : engine::Object {
    bool IsTryRateReview = false;
    std::function<void(const AchievementsLoadingViewContext&)> OnCloseView;
};

}
