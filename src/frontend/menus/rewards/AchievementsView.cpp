/*
 * Shows every achievement as a row of its own under category tabs. The rows are built once, on the
 * first show that has all it needs; after that a tab only toggles which of them are active, and a
 * refresh rewrites their content from the achievement data. The controller listens for progress
 * messages while the view is shown and has all rows refreshed on each one. Whatever changed while
 * it was hidden is caught up by the refresh in OnShow.
 */
#include "activities/loot/progress/ControlItem.h"
#include "engine/core/Describe.h"
#include "engine/ui/Slider.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/gui/PanelType.h"
#include "foundation/input/InputActions.h"
#include "foundation/input/hints/InputHelperManager.h"
#include "foundation/save/CurrencyType.h"
#include "foundation/settings/SettingsManager.h"
#include "frontend/menus/rewards/AchievementsScrollView.h"
#include "world/gameplay/AchievementsManager.h"
#include "world/gui/BaseController.h"

namespace App {

using engine::Ref;

/// The row of one achievement: its stars, and the progress and reward of the next.
class AchievementControlItem final : public ControlItem<Ref<Achievement>> {
    ENGINE_TYPE(AchievementControlItem)
public:
    // Reads everything afresh from the achievement, so it can be repeated at will. The widgets are
    // used without a null check, so the row's blueprint has to assign all of them.
    void RefreshData() override {
        titleText->SetText(LocalizationManager::GetLocalizedText(data->TitleID()));
        descriptionText->SetText(LocalizationManager::GetLocalizedText(data->DescriptionID()));
        moneyRewardText->SetText(std::to_string(data->GetMoneyReward()) + MONEY_SYMBOL);
        experienceRewardText->SetText(std::to_string(data->GetExperienceReward()));
        progressText->SetText(std::to_string(data->Progress) + "/" + std::to_string(data->GetTargetProgress()));
        for (int i = 0; i < stars.Count(); ++i) stars[size_t(i)]->SetActive(data->GetStarCount() > i);
        const bool isCompleted = data->State() == AchievmentState::Completed;
        // A row at 45 percent gets a bar 45 units wide. A completed one is set to the full 100
        // without asking for its percentage.
        progressBar->SetWidth(isCompleted ? 100 : float(data->GetProgressPercentage()));
        completedGroup->SetActive(isCompleted);
        notCompletedGroup->SetActive(!isCompleted);
        backgroundImage->SetSprite(isCompleted ? completedImage : notCompletedImage);
    }

private:
    Ref<engine::Image> backgroundImage;
    Ref<engine::Text> titleText, descriptionText, moneyRewardText, experienceRewardText, progressText;
    Ref<engine::RectTransform> progressBar; ///< one canvas unit wide for each percent
    engine::List<Ref<engine::Sceneling>> stars;
    Ref<engine::Sceneling> completedGroup, notCompletedGroup;
    engine::Held<engine::Sprite> completedImage, notCompletedImage;
};

class AchievementsView final : public BaseView {
    ENGINE_TYPE(AchievementsView)
public:
    PanelType GetViewType() const override { return PanelType::Achievements; }
    bool IsGameplayView() const override { return false; }

    // Used by the tabs and by OnShow alike. The rows keep their order and are only switched on or
    // off, so changing tabs creates and destroys nothing.
    void FilterAchievements(AchievementsShownGroup achievementsGroup) {
        // Remembered so that the view reopens on the tab last chosen; the described value only
        // decides the first show.
        defaultCategory = achievementsGroup;
        // Tabs and categories share their indices. If no category carries this group, no tab is
        // marked here, yet the rows are still filtered by it.
        for (int i = 0; i < Categories().Count(); ++i)
            if (Categories()[size_t(i)].achievementsGroup == achievementsGroup) categoryControls.Mark(i);
        for (const auto& row : achievementControls) row->ToggleActive(IsInGroup(*row->GetData(), achievementsGroup));
    }
    void RefreshAchievementControlsProgress() {
        for (const auto& row : achievementControls) row->RefreshData();
    }

private:
    static const engine::List<AchievementCategorySettingsItem>& Categories() {
        return SettingsManager::ProgressTrackerSettings()->AchievementCategories();
    }
    void CreateControls() {
        // With any part missing, or no categories, nothing is built and both control lists stay
        // empty. The loops over the rows then do nothing, and the next OnShow tries again.
        if (!categoryBlueprint || !categoryList || !achievementBlueprint || !achievementList || Categories().IsEmpty())
            return;
        // OnShow takes a filled categoryControls as the sign that the view has been built, so tabs
        // and rows have to be created together.
        categoryControls.Create(
            Categories(), categoryBlueprint, lastCategoryBlueprint, categoryList,
            [this](int index) { FilterAchievements(Categories()[size_t(index)].achievementsGroup); });
        // Each row is given the address of the settings' own achievement rather than of a copy, so
        // a later RefreshData sees new progress. Rows follow the order of the settings and, unlike
        // in AchievementsScrollView, are not sorted by progress.
        for (Achievement& achievement : SettingsManager::AchievementSettings()->Achievements)
            achievementControls.Add(
                CreateControlItem<AchievementControlItem>(&achievement, achievementBlueprint, achievementList));
    }
    void OnShow(bool resume) override {
        BaseView::OnShow(resume);
        // Building again on a later show would add a second set of rows, since CreateControls does
        // not clear the first.
        if (categoryControls.IsEmpty()) CreateControls();
        // Has to follow CreateControls, as it toggles the rows made there.
        FilterAchievements(defaultCategory);
        RefreshAchievementControlsProgress();
    }
    void OnRegisterInputs() override {
        BaseView::OnRegisterInputs();
        // The two shoulder inputs step through the tabs, as an alternative to choosing one
        // directly.
        inputs.OnClick(m_input->AltGUI_LB, [this] { categoryControls.Previous(); });
        inputs.OnClick(m_input->AltGUI_RB, [this] { categoryControls.Next(); });
    }
    void OnRefresh(bool) override {
        if (InputHelperManager::IsGamepad()) // otherwise this stick is the mouse
            ProgressTrackerUtils::Scroll(*scrollAchievements, -m_input->RightJoystick.GetAxes().y, scrollSensitivity);
    }

    AchievementsShownGroup defaultCategory = AchievementsShownGroup::All;
    engine::Held<engine::Blueprint> categoryBlueprint, lastCategoryBlueprint, achievementBlueprint;
    Ref<engine::Sceneling> categoryList, achievementList;
    Ref<engine::Scrollbar> scrollAchievements;
    float scrollSensitivity = 0.5f; ///< ranges per real second

    CategoryTabs categoryControls;
    engine::List<Ref<AchievementControlItem>> achievementControls;
};

class AchievementsViewController final : public BaseController<AchievementsView> {
    ENGINE_TYPE(AchievementsViewController)
private:
    void OnShow(bool) override {
        // OnHide has to name the same message, object and method, so the two calls must be changed
        // together.
        ServiceLocator::SubscribeMessage(MessageID::Achievements::AddProgress, this,
                                         &AchievementsViewController::OnAddProgress);
    }
    void OnHide(bool) override {
        ServiceLocator::UnsubscribeMessage(MessageID::Achievements::AddProgress, this,
                                           &AchievementsViewController::OnAddProgress);
    }
    void OnAddProgress(const engine::Payload&, const engine::Payload&, const engine::Payload&) {
        // The payloads are ignored and every row is rewritten, not just the one that progressed.
        // The filter is not applied again, so a row completed while its tab is open stays there
        // until the next tab change or show.
        view->RefreshAchievementControlsProgress();
    }
};

}

ENGINE_DESCRIBE(App::AchievementControlItem) {
    ENGINE_FIELD(backgroundImage);
    ENGINE_FIELD(titleText);
    ENGINE_FIELD(descriptionText);
    ENGINE_FIELD(moneyRewardText);
    ENGINE_FIELD(experienceRewardText);
    ENGINE_FIELD(progressText);
    ENGINE_FIELD(progressBar);
    ENGINE_FIELD(stars);
    ENGINE_FIELD(completedGroup);
    ENGINE_FIELD(notCompletedGroup);
    ENGINE_FIELD(completedImage);
    ENGINE_FIELD(notCompletedImage);
}
ENGINE_DESCRIBE(App::AchievementsView) {
    ENGINE_FIELD(defaultCategory);
    ENGINE_FIELD(categoryBlueprint);
    ENGINE_FIELD(lastCategoryBlueprint);
    ENGINE_FIELD(achievementBlueprint);
    ENGINE_FIELD(categoryList);
    ENGINE_FIELD(achievementList);
    ENGINE_FIELD(scrollAchievements);
    ENGINE_FIELD(scrollSensitivity);
}
ENGINE_DESCRIBE(App::AchievementsViewController) {}
