#pragma once
#include "activities/loot/progress/ProgressTrackerSettings.h"
#include "engine/scene/Component.h"
#include "engine/ui/VirtualList.h"
#include "world/gameplay/AchievementsManager.h"

namespace engine {
class RectTransform;
class Text;
}

namespace App {

bool IsInGroup(const Achievement& achievement, AchievementsShownGroup group);

/// Achievements in a recycling list, the nearest to their next star first. Sits beside a `VirtualList`.
class AchievementsScrollView final : public engine::Component {
    ENGINE_TYPE(AchievementsScrollView)
public:
    void InitAchievements(AchievementsShownGroup filteredGroup);
    void RefreshVisible();

    engine::List<engine::Ref<Achievement>> VisibleList; ///< in display order

private:
    void OnObjectEnabled() override { m_IsStale = true; }
    void OnFrame(float) override;

    float _itemSize = 200;                                             ///< canvas units
    AchievementsShownGroup m_ShownGroup = AchievementsShownGroup::All; ///< listed anew whenever the list is shown
    engine::Ref<engine::Sceneling> m_Box; ///< what frames the list; hidden while that is empty
    bool m_IsStale = false;
};

/// One row of an `AchievementsScrollView`.
class AchievementItemControl final : public engine::Component, public engine::IListRow {
    ENGINE_TYPE(AchievementItemControl)
public:
    void ShowItem(int index) override;

private:
    // A short row may leave out all but the title, the bar and the stars.
    engine::Ref<engine::Text> textTitle, textDescription, moneyRewardText, experienceRewardText, progressText;
    engine::Ref<engine::RectTransform> progressBar; ///< one canvas unit wide for each percent
    engine::List<engine::Ref<engine::Sceneling>> stars;
    engine::Ref<engine::Sceneling> CompletedGroup, NotCompletedGroup;
};

}
