/*
 * Shows the row of daily rewards and lets the player claim the day that is available. On refresh
 * the controller asks the progress tracker manager what can be claimed, writes the answer to the
 * view's variables and gives the tiles their states; the view redraws its text and button when a
 * variable changed. A click travels back through the ClaimDailyReward callback to the controller,
 * which claims through the manager. The tiles have to be created before a reward cycle can be
 * applied to them.
 */
#include "activities/loot/ProgressTrackerManager.h"
#include "activities/loot/progress/ControlItem.h"
#include "activities/loot/progress/DailyRewardsSettings.h"
#include "activities/loot/saves/ProgressTrackerSaveEntity.h"
#include "activities/quests/TutorialServiceManager.h"
#include "engine/core/Describe.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Slider.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/gui/PanelType.h"
#include "foundation/input/InputActions.h"
#include "foundation/input/hints/InputHelperManager.h"
#include "foundation/save/SaveEntities.h"
#include "foundation/settings/SettingsManager.h"
#include "world/gui/BaseController.h"

namespace App {

using engine::Ref;

/// The tile of one day.
class DailyRewardsControlItem final : public ControlItem<DailyRewardItem*> {
    ENGINE_TYPE(DailyRewardsControlItem)
public:
    int Day() const { return day; }
    void SetDay(int number) { day = number; }

    void RefreshData() override {
        dayText->SetText(LocalizationManager::GetLocalizedText(dayPrefix) + " " + std::to_string(day));
        RefreshAmounts();
    }
    void RefreshAmounts() {
        rewardText->SetText(data->Reward()->GetTitle());
        xpText->Sceneling()->Parent()->SetActive(data->XpAmount() > 0);
        xpText->SetText(std::to_string(data->XpAmount()));
    }
    void SetClaimableState(ProgressRewardState state) {
        ProgressTrackerUtils::RefreshClaimableState(state, *backgroundImage, *claimIndicatorImage, claimedMark);
    }
    void RefreshRewardsCycle(int rewardCycle, bool isInit) {
        data->Reward(); // generates the records that take the cycle
        data->SetCycleCount(rewardCycle);
        RefreshAmounts();
        SetClaimableState(ProgressRewardState::Unavailable);
        // At initialization the previews are left to OnShow, which turns them on for all tiles.
        if (!isInit) TogglePreviewBlueprint(true);
    }
    void TogglePreviewBlueprint(bool isShown) {
        ProgressTrackerUtils::TogglePreview(*rewardIcon, isShown ? data->Reward().get() : nullptr);
    }

private:
    Ref<engine::Image> backgroundImage, rewardIcon, claimIndicatorImage;
    Ref<engine::Text> dayText, rewardText, xpText;
    Ref<engine::Sceneling> claimedMark;
    int dayPrefix = 4060; ///< text id
    int day = 1;          ///< from 1
};

class DailyRewardsView final : public BaseView {
    ENGINE_TYPE(DailyRewardsView)
public:
    PanelType GetViewType() const override { return PanelType::DailyRewards; }
    bool IsGameplayView() const override { return false; }

    StringVar formattedTimeRemaining{""}; ///< empty when nothing is waited for
    BoolVar readyToClaim{false}, isTutorial{false};
    std::function<void()> ClaimDailyReward;
    engine::List<Ref<DailyRewardsControlItem>> allRewards; ///< in day order

    void CreateControls(bool isCasinoAllowed) {
        for (DailyRewardItem& item : SettingsManager::DailyRewardsSettings()->items) {
            // The count before adding gives 1 for the first tile, so the tile of day d sits at
            // index d - 1. Claim depends on this.
            const int day = allRewards.Count() + 1;
            // The item is a reference, so the generated reward replaces the empty entry in the
            // loaded settings themselves. The casino flag is set afterwards, or the replacement
            // would lose it.
            if (item.rewards.IsEmpty()) item = DailyRewardItem::GenerateMissingReward(day);
            item.SetIsCasinoMoneyIsAvailable(isCasinoAllowed);
            allRewards.Add(CreateControlItem<DailyRewardsControlItem>(&item, dailyRewardsBlueprint, dailyRewardsList))
                ->SetDay(day);
        }
    }
    /// Begins the row with half of the day before this one.
    void MoveIntoView(int day) {
        // The step between tiles is measured from the first two, so a shorter row cannot be moved.
        if (allRewards.Count() < 2) return;
        const auto row = engine::RectTransform::Of(dailyRewardsList);
        row->ForceLayout(); // the first time, the tiles have no places yet
        const auto x = [&](size_t tile) { return allRewards[tile]->Sceneling()->LocalPosition().x; };
        // With tiles 200 apart, day 3 gives 200 * (1.5 - 3) = -300, a shift of one and a half
        // tiles to the left. Days 0 and 1 give +300 and +100, which lie before the start of the
        // row, so KeepInside has to follow.
        row->SetAnchoredPosition({(x(1) - x(0)) * (1.5f - float(day)), row->AnchoredPosition().y});
        dailyRewardsList->FindInParents<engine::ScrollView>(true)->KeepInside();
    }

private:
    void OnShow(bool resume) override {
        BaseView::OnShow(resume);
        for (const auto& tile : allRewards) {
            tile->TogglePreviewBlueprint(true);
            tile->RefreshData();
        }
    }
    void OnHide(bool) override {
        for (const auto& tile : allRewards) tile->TogglePreviewBlueprint(false);
    }
    void OnRegisterInputs() override {
        BaseView::OnRegisterInputs();
        inputs.OnClick(claimDailyRewardButton, ClaimDailyReward);
        // This action does not pass through the button, so greying the button does not stop it.
        // Claim therefore tests readyToClaim itself.
        inputs.OnClick(m_input->Yes, ClaimDailyReward);
    }
    void OnRefresh(bool) override {
        if (InputHelperManager::IsGamepad()) // otherwise this stick is the mouse
            ProgressTrackerUtils::Scroll(*listScrollbar, m_input->RightJoystick.GetAxes().x, scrollBarSensitivity);
        ProgressTrackerUtils::Scroll(*listScrollbar, m_input->Joystick.GetAxes().x, scrollBarSensitivity);
        if (!VarIsDirty(formattedTimeRemaining, readyToClaim, isTutorial)) return;
        claimDailyRewardButton->SetInteractable(readyToClaim.Value()); // which greys its image too
        claimButtonText->SetTint(readyToClaim.Value() ? engine::Color::White : engine::Color{0.5f, 0.5f, 0.5f, 1});
        constexpr int AfterTutorialMessage = 106;
        // Ready is tested first, yet a tutorial still wins, because the controller keeps
        // readyToClaim false while one runs. If day 3 is available during a tutorial, the tutorial
        // text is shown and the time passed to it is empty.
        const int message = readyToClaim.Value() ? rewardAvailableMessage
                            : isTutorial.Value() ? AfterTutorialMessage
                                                 : comeBackLaterMessage;
        timeRemainingText->SetText(
            engine::Format(LocalizationManager::GetLocalizedText(message), formattedTimeRemaining.Value()));
    }

    Ref<engine::Button> claimDailyRewardButton;
    Ref<engine::Text> timeRemainingText, claimButtonText;
    engine::Held<engine::Blueprint> dailyRewardsBlueprint;
    Ref<engine::Sceneling> dailyRewardsList;
    Ref<engine::Scrollbar> listScrollbar;
    int rewardAvailableMessage = 11842, comeBackLaterMessage = 11843; ///< text ids
    float scrollBarSensitivity = 0.5f;                                ///< ranges per real second
};

class DailyRewardsViewController final : public BaseController<DailyRewardsView> {
    ENGINE_TYPE(DailyRewardsViewController)
private:
    DailyRewardsSaveEntity& Save() const {
        return gameplayDirector->Saves()->progressTrackerSaveEntity->DailyRewardsSaveEntity;
    }
    // Turns the last claimed day into a place in the present row: with 7 tiles, 5 stays 5, 7
    // becomes 0 and 9 becomes 2. At 0 no tile counts as claimed. The max keeps an empty row from
    // dividing by zero.
    int LastRewardInCycle() const { return Save().LastReward % std::max(1, view->allRewards.Count()); }

    void OnInitialize() override {
        BaseController::OnInitialize();
        progressTrackerManager = gameplayDirector->GetManager<ProgressTrackerManager>();
        view->CreateControls(
            gameplayDirector->Saves()->progressTrackerSaveEntity->ChallengeTrackSaveEntity.IsCasinoAllowed());
        view->ClaimDailyReward = [this] { Claim(); };
        RefreshRewardsCycle(true);
        ServiceLocator::SubscribeMessage(
            MessageID::ProgressTracker::DebugReset, this,
            [this](const engine::Payload&, const engine::Payload&) { RefreshRewardsCycle(false); });
    }
    // The scrolling waits for the next unforced OnRefresh, which clears this mark and moves the
    // row once.
    void OnShow(bool) override { m_IsFocusPending = true; }
    // Every frame: the countdown's last message comes up to a second before the day has passed.
    void OnRefresh(bool force) override {
        // If no manager was found, readyToClaim keeps its initial false, so Claim returns before
        // it would use the manager.
        if (!progressTrackerManager) return;
        const BoringContract remaining = progressTrackerManager->DailyRewardsCountDown.CountDownRemaining();
        progressTrackerManager->CheckDailyRewards();
        // A day number from 1; 0 or less means that nothing can be claimed. If nothing is
        // available and the seconds field is below 1, neither branch below writes, and the
        // previous text stays.
        const int available = progressTrackerManager->availableDailyReward;
        if (available > 0)
            view->formattedTimeRemaining.SetValue("");
        else if (remaining.seconds >= 1)
            view->formattedTimeRemaining.SetValue(remaining.simplifiedTimeText());
        // The available day is tested first, as it also lies beyond the last claimed one. With 7
        // tiles, LastReward 9 and day 3 available, days 1 and 2 are claimed and 4 to 7 are
        // unavailable.
        for (const auto& tile : view->allRewards)
            tile->SetClaimableState(tile->Day() == available            ? ProgressRewardState::Available
                                    : tile->Day() > LastRewardInCycle() ? ProgressRewardState::Unavailable
                                                                        : ProgressRewardState::Claimed);
        view->isTutorial.SetValue(TutorialServiceManager::IsTutorial(gameplayDirector));
        view->readyToClaim.SetValue(available > 0 && !view->isTutorial.Value());
        if (!force && std::exchange(m_IsFocusPending, false)) view->MoveIntoView(LastRewardInCycle());
    }
    void Claim() {
        if (!view->readyToClaim.Value()) return;
        // Read before the claim, after which the manager may name another day or none. It must lie
        // between 1 and the number of tiles, as it becomes the index day - 1.
        const int day = progressTrackerManager->availableDailyReward;
        progressTrackerManager->ClaimDailyReward();
        ProgressTrackerUtils::Celebrate(*view->allRewards[size_t(day - 1)]);
        // When the save reports a new cycle, all tiles take it at once; their real states follow
        // at the next refresh.
        if (Save().IncrementDailyRewardCycle()) RefreshRewardsCycle(false);
        m_IsFocusPending = true;
    }
    void RefreshRewardsCycle(bool isInit) {
        for (const auto& tile : view->allRewards) tile->RefreshRewardsCycle(Save().RewardsCycle, isInit);
    }

    Ref<ProgressTrackerManager> progressTrackerManager;
    bool m_IsFocusPending = false;
};

}

// The day number is left out because CreateControls sets it on each new tile.
ENGINE_DESCRIBE(App::DailyRewardsControlItem) {
    ENGINE_FIELD(backgroundImage);
    ENGINE_FIELD(rewardIcon);
    ENGINE_FIELD(claimIndicatorImage);
    ENGINE_FIELD(dayText);
    ENGINE_FIELD(rewardText);
    ENGINE_FIELD(xpText);
    ENGINE_FIELD(claimedMark);
    ENGINE_FIELD(dayPrefix);
}
ENGINE_DESCRIBE(App::DailyRewardsView) {
    ENGINE_FIELD(claimDailyRewardButton);
    ENGINE_FIELD(timeRemainingText);
    ENGINE_FIELD(claimButtonText);
    ENGINE_FIELD(dailyRewardsBlueprint);
    ENGINE_FIELD(dailyRewardsList);
    ENGINE_FIELD(listScrollbar);
    ENGINE_FIELD(rewardAvailableMessage);
    ENGINE_FIELD(comeBackLaterMessage);
    ENGINE_FIELD(scrollBarSensitivity);
}
ENGINE_DESCRIBE(App::DailyRewardsViewController) {}
