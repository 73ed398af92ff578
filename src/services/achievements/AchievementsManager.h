#pragma once
#include "app/gameplay/GameplayManager.h"
#include "engine/core/Map.h"
#include "engine/core/Payload.h"
#include "services/achievements/AchievementSettings.h"

namespace App {

/// Counts the progress that the game reports, pays each star once, and saves shortly after a burst.
class AchievementsManager final : public GameplayManager, public IUpdatableComponent {
    ENGINE_TYPE(AchievementsManager)
public:
    engine::Map<std::string, engine::Ref<Achievement>> Achievements; ///< empty until loaded

    /// Once per manager.
    void LoadAchievements();
    void SaveAchievements();
    void AddProgress(const std::string& id, int amount, bool isReportGameplayService);
    void RequestSave();

    bool CanUpdate() const override { return true; }
    void Update(float) override;

private:
    void OnInitialize() override;
    void OnDeinitialize() override;
    void OnAddAchievementProgress(const engine::Payload&, const engine::Payload& id, const engine::Payload& amount);
    void OnPlayerSpawned(const engine::Payload&, const engine::Payload&);
    void OnAchievementComplete(const AchievementReward& reward, const std::string& title);
    int CountBoughtItems(BuyAchievementType type) const;

    double saveRequestTimer = 0; ///< real seconds since the start; a requested save runs after it
    bool saveRequested = false;
};

}
