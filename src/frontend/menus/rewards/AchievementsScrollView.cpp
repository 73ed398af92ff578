/*
 * Fills a recycling list with the achievements of one group and draws its rows. Enabling the
 * component marks it stale, and OnFrame waits until the manager has achievements before
 * InitAchievements filters and sorts them into VisibleList. The sibling VirtualList is given only
 * a count; each row looks up its achievement in VisibleList by index, so that list must be
 * complete before the count is set.
 */
#include "frontend/menus/rewards/AchievementsScrollView.h"
#include "engine/core/Describe.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/Text.h"
#include "foundation/app/localization/LocalizationManager.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/save/CurrencyType.h"

ENGINE_DESCRIBE(App::AchievementsScrollView) {
    ENGINE_FIELD(_itemSize);
    ENGINE_FIELD(m_ShownGroup);
    ENGINE_FIELD(m_Box);
}
ENGINE_DESCRIBE(App::AchievementItemControl) {
    ENGINE_FIELD(textTitle);
    ENGINE_FIELD(textDescription);
    ENGINE_FIELD(moneyRewardText);
    ENGINE_FIELD(experienceRewardText);
    ENGINE_FIELD(progressText);
    ENGINE_FIELD(progressBar);
    ENGINE_FIELD(stars);
    ENGINE_FIELD(CompletedGroup);
    ENGINE_FIELD(NotCompletedGroup);
}

namespace App {

// Any group other than All and Completed takes what is not completed: for such a group the left
// side is false, so only an achievement whose own test is false matches.
bool IsInGroup(const Achievement& achievement, AchievementsShownGroup group) {
    return group == AchievementsShownGroup::All ||
           (group == AchievementsShownGroup::Completed) == (achievement.State() == AchievmentState::Completed);
}

// Not when it is enabled: the screen may come before the scene's saves are loaded.
void AchievementsScrollView::OnFrame(float) {
    // The manager is looked up only while stale. If it is absent or still empty the flag stays
    // set, and the next frame tries again.
    const auto manager = m_IsStale ? ServiceLocator::Get<AchievementsManager>(false) : nullptr;
    if (manager && !manager->Achievements.IsEmpty()) InitAchievements(m_ShownGroup);
}

void AchievementsScrollView::InitAchievements(AchievementsShownGroup filteredGroup) {
    m_ShownGroup = filteredGroup;
    m_IsStale = false;
    const auto manager = ServiceLocator::Get<AchievementsManager>();
    if (manager->Achievements.IsEmpty()) manager->LoadAchievements();
    VisibleList.Clear();
    for (const auto& [id, achievement] : manager->Achievements)
        if (IsInGroup(*achievement, filteredGroup)) VisibleList.Add(achievement);
    // Highest percentage first. Being stable, the sort keeps the manager's order among equals, so
    // two rows at 40 do not swap places between calls.
    std::ranges::stable_sort(VisibleList.Span(), std::greater(),
                             [](const auto& each) { return each->GetProgressPercentage(); });
    const auto list = FindComponent<engine::VirtualList>();
    list->SetRowSize(_itemSize);
    list->SetCount(VisibleList.Count());
    // The old scroll position belonged to the previous group's rows.
    list->ScrollTo(0);
    m_Box->SetActive(!VisibleList.IsEmpty());
}

// VisibleList is neither filtered nor sorted again, so an achievement completed meanwhile keeps
// its place until InitAchievements runs.
void AchievementsScrollView::RefreshVisible() { FindComponent<engine::VirtualList>()->Refresh(); }

void AchievementItemControl::ShowItem(int index) {
    const auto& listed = FindInParents<AchievementsScrollView>(true)->VisibleList;
    // A row may be asked for an index that a shorter VisibleList no longer has; it then keeps its
    // old content.
    if (index >= listed.Count()) return;
    const Achievement& achievement = *listed[index];
    const auto write = [](const engine::Ref<engine::Text>& label, std::string text) {
        if (label) label->SetText(std::move(text));
    };
    write(textTitle, LocalizationManager::GetLocalizedText(achievement.TitleID()));
    write(textDescription, LocalizationManager::GetLocalizedText(achievement.DescriptionID()));
    write(moneyRewardText, GetFormatWithSymbol(CurrencyType::GameMoney, achievement.GetMoneyReward()));
    write(experienceRewardText, std::to_string(achievement.GetExperienceReward()));
    write(progressText, std::to_string(achievement.Progress) + "/" + std::to_string(achievement.GetTargetProgress()));
    // With two stars earned out of three, indices 0 and 1 are switched on and 2 is switched off,
    // which also clears what a recycled row showed before.
    for (int i = 0; i < stars.Count(); ++i) stars[i]->SetActive(achievement.GetStarCount() > i);
    const bool isCompleted = achievement.State() == AchievmentState::Completed;
    progressBar->SetWidth(isCompleted ? 100 : float(achievement.GetProgressPercentage()));
    if (CompletedGroup) CompletedGroup->SetActive(isCompleted);
    if (NotCompletedGroup) NotCompletedGroup->SetActive(!isCompleted);
}

}
