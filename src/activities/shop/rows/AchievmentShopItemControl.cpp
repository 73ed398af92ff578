/*
 * Fills a shop row with the title, rewards, stars and progress of an achievement. Initialize
 * stores the vendor item and must run before Refresh, which reads the achievement from it and
 * rewrites all the texts and pictures. Nothing is cached between refreshes, so a change in
 * progress shows after the next one.
 */
#include "activities/shop/rows/AchievmentShopItemControl.h"

#include "activities/shop/ShopFeedback.h"
#include "activities/shop/VendorItem.h"
#include "engine/core/Describe.h"
#include "engine/ui/Image.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/Text.h"
#include "foundation/services/achievements/AchievementSettings.h"

ENGINE_DESCRIBE(App::AchievmentShopItemControl) {
    ENGINE_FIELD(m_Frame);
    ENGINE_FIELD(m_Backgorud);
    ENGINE_FIELD(m_TextTitle);
    ENGINE_FIELD(m_TextDescription);
    ENGINE_FIELD(m_MoneyRewardText);
    ENGINE_FIELD(m_ExperienceRewardText);
    ENGINE_FIELD(m_ProgressText);
    ENGINE_FIELD(m_ProgressBar);
    ENGINE_FIELD(m_Stars);
    ENGINE_FIELD(m_CompletedGroup);
    ENGINE_FIELD(m_NotCompletedGroup);
    ENGINE_FIELD(m_ImageCompleted);
    ENGINE_FIELD(m_ImageNotCompleted);
    ENGINE_FIELD(m_debugCompleteButton);
}

namespace App {

engine::Ref<engine::RectTransform> AchievmentShopItemControl::RectFrame() const {
    return FindComponent<engine::RectTransform>();
}
void AchievmentShopItemControl::SetActiveFrame(bool isActive) { m_Frame->SetActive(isActive); }

void AchievmentShopItemControl::Initialize(ShopRowSetup setup) {
    m_VendorItem = setup.vendorItem;
    // The button is optional in the layout and is hidden wherever it exists.
    if (m_debugCompleteButton) m_debugCompleteButton->SetActive(false);
}

void AchievmentShopItemControl::Refresh() {
    const Achievement& achievement = *m_VendorItem->Product().Cast<Achievement>();
    const bool isCompleted = achievement.State() == AchievmentState::Completed;
    // A completed achievement is measured against the target of its third star, an unfinished one
    // against its current target.
    const int target = isCompleted ? achievement.ThreeStarReward.TargetValue : achievement.GetTargetProgress();
    m_TextTitle->SetText(ShopFeedback::Text(achievement.TitleID()));
    m_TextDescription->SetText(ShopFeedback::Text(achievement.DescriptionID()));
    m_MoneyRewardText->SetText(GetFormatWithSymbol(CurrencyType::GameMoney, achievement.GetMoneyReward()));
    m_ExperienceRewardText->SetText(std::to_string(achievement.GetExperienceReward()));
    m_ProgressText->SetText(std::to_string(achievement.Progress) + "/" + std::to_string(target));
    // With two stars earned, indexes 0 and 1 light up and index 2 goes dark. Setting both states
    // lets a row be refreshed repeatedly.
    for (int i = 0; i < m_Stars.Count(); ++i) m_Stars[i]->SetActive(achievement.GetStarCount() > i);
    // The percentage serves directly as the width, as a full bar is 100 units wide: 40 percent
    // gives 40 units.
    m_ProgressBar->SetWidth(isCompleted ? 100.f : float(achievement.GetProgressPercentage()));
    m_CompletedGroup->SetActive(isCompleted);
    m_NotCompletedGroup->SetActive(!isCompleted);
    m_Backgorud->SetSprite(isCompleted ? m_ImageCompleted : m_ImageNotCompleted);
}

}
