#pragma once
#include "engine/core/Map.h"
#include "foundation/services/achievements/AchievementSettings.h"

namespace App {

/// The local counters, as the platform's service brings them into step with its own.
class IAchievementsManager {
public:
    virtual ~IAchievementsManager() = default;
    /// Once per manager.
    virtual void LoadAchievements() = 0;
    virtual void AddProgress(const std::string& id, int amount, bool isReportGameplayService) = 0;

    engine::Map<std::string, engine::Ref<Achievement>> Achievements; ///< empty until loaded
};

}
