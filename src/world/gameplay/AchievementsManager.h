#pragma once
#include "engine/core/Payload.h"
#include "foundation/app/gameplay/GameplayManager.h"
#include "foundation/services/achievements/IAchievementsManager.h"

namespace App {

/// Counts the progress that the game reports, pays each star once, and saves shortly after a burst.
class AchievementsManager final : public GameplayManager, public IAchievementsManager, public IUpdatableComponent {
    ENGINE_TYPE(AchievementsManager)
public:
    void LoadAchievements() override;
    void SaveAchievements();
    void AddProgress(const std::string& id, int amount, bool isReportGameplayService) override;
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
