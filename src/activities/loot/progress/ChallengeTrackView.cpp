/*
 * Shows a reward road whose segments fill with the player's points, and hands out the rewards
 * along it. The controller gives the saved track to the view, which builds the segments and
 * spreads the points over them in road order. Claimed challenges refresh the fill, while an
 * expired track or a debug message rebuilds the road. Milestones derive their claim state from the
 * saved flag and their own fill, so the fill has to be updated before that state is read. While
 * the view is open it also handles scrolling, claiming and the countdown.
 */
#include "activities/loot/ProgressTrackerCountDown.h"
#include "activities/loot/progress/ControlItem.h"
#include "activities/loot/saves/ProgressTrackerSaveEntity.h"
#include "engine/core/Describe.h"
#include "engine/ui/Slider.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/gui/PanelType.h"
#include "foundation/input/InputActions.h"
#include "foundation/input/hints/InputHelperManager.h"
#include "foundation/records/ChallengeTrackItem.h"
#include "foundation/save/SaveEntities.h"
#include "foundation/settings/SettingsManager.h"
#include "world/gui/BaseController.h"
#include "world/player/progression/ExperienceManager.h"

namespace App {

using engine::Payload, engine::Ref;

static ChallengeTrackSettingsItem& TrackSettings() {
    return SettingsManager::ProgressTrackerSettings()->challengeTrack;
}

// Joins a milestone's saved state with the reward that its id names in the settings.
class ChallengeTrackMilestone final : public ChallengeTrackItem {
public:
    explicit ChallengeTrackMilestone(std::shared_ptr<ChallengeTrackMilestoneSaveEntity> save)
        : ChallengeTrackItem(TrackSettings().MilestoneProgress()), SaveEntity(std::move(save)) {
        const auto item = TrackSettings().GetProgressTrackRewardItem(SaveEntity->RewardId);
        // An id that the settings don't hold gets a disabled placeholder, so the control can show
        // and claim a reward without a special case.
        Reward = item ? item->Reward() : ProgressRewardItem::EmptyDisabledReward();
    }

    std::shared_ptr<ChallengeTrackMilestoneSaveEntity> SaveEntity;
    std::shared_ptr<ProgressRewardItem> Reward;
};

/// A segment of the road.
class ChallengeTrackControlItem : public ControlItem<std::shared_ptr<ChallengeTrackItem>> {
    ENGINE_TYPE(ChallengeTrackControlItem)
public:
    // What this segment kept of the points; the view subtracts it before it goes on to the next
    // segment.
    int TotalProgress() const { return progress; }
    /// Keeps at most its own amount.
    void SetProgress(int points) {
        // Given 70 points and an amount of 50, the segment keeps 50 and leaves 20 for those behind
        // it.
        progress = std::min(points, data->ChallengeProgressAmount);
        RefreshData();
    }
    void RefreshData() override {
        // The lower bound of 1 avoids a division by zero. A segment with amount 0 therefore stays
        // empty.
        progressFill->SetFillAmount(float(progress) / float(std::max(1, data->ChallengeProgressAmount)));
    }

protected:
    Ref<engine::Image> progressFill;
    int progress = 0;
};

/// A segment with a reward.
class MilestoneControlItem final : public ChallengeTrackControlItem {
    ENGINE_TYPE(MilestoneControlItem)
public:
    // A collected milestone stays claimed whatever its fill is. Otherwise the marker's position
    // decides: at 0.5 and an amount of 100, the reward is available from 50 points in this
    // segment, before the segment is full.
    ProgressRewardState GetClaimState() const {
        if (Milestone().SaveEntity->IsCollected) return ProgressRewardState::Claimed;
        return progressFill->FillAmount() >= rewardFillPosition ? ProgressRewardState::Available
                                                                : ProgressRewardState::Unavailable;
    }
    void RefreshData() override {
        // The base sets the fill first, because GetClaimState reads it from the image.
        ChallengeTrackControlItem::RefreshData();
        ProgressTrackerUtils::RefreshClaimableState(GetClaimState(), *rewardBackgroundImage, *claimIndicatorImage,
                                                    claimedMark);
        rewardNameText->SetText(Milestone().Reward->GetTitle());
    }
    void TogglePreviewBlueprint(bool isShown) {
        ProgressTrackerUtils::TogglePreview(*rewardIcon, isShown ? Milestone().Reward.get() : nullptr);
    }
    void OnClick() override {
        // The view sends a click to all milestones at once, so those that are unavailable or
        // claimed must ignore it here.
        if (GetClaimState() != ProgressRewardState::Available) return;
        // Marked as collected before the reward is given, so a further click finds it claimed and
        // can't grant it twice.
        Milestone().SaveEntity->SaveAsCollected();
        RefreshData();
        Milestone().Reward->ClaimReward();
        ExperienceManager::AddExperience(ServiceLocator::Get<GameplayDirectorBase>(), this,
                                         Milestone().Reward->XpAmount());
        ServiceLocator::SendMessage(MessageID::GUI::ShowText, this,
                                    SettingsManager::ProgressTrackerSettings()->PrizeClaimedMessage());
        ServiceLocator::SendMessage(MessageID::ChallengeTrack::MilestoneClaimed, this);
        ProgressTrackerUtils::Celebrate(*this);
    }

private:
    // The cast holds because CreateControls pairs milestone data with the milestone and end
    // blueprints. Those two must carry a MilestoneControlItem, and the other blueprints must not.
    ChallengeTrackMilestone& Milestone() const { return static_cast<ChallengeTrackMilestone&>(*data); }

    float rewardFillPosition = 0.5f; ///< 0..1 of the segment; where the marker sits
    Ref<engine::Image> rewardBackgroundImage, rewardIcon, claimIndicatorImage;
    Ref<engine::Text> rewardNameText;
    Ref<engine::Sceneling> claimedMark;
};

/// The road that claimed challenges fill: a start, then a middle segment and a milestone for each reward.
class ChallengeTrackView final : public BaseView {
    ENGINE_TYPE(ChallengeTrackView)
public:
    PanelType GetViewType() const override { return PanelType::ChallengeTrack; }
    bool IsGameplayView() const override { return false; }

    /// Builds the road anew for the track's milestones.
    void CreateControls(const Ref<ChallengeTrackSaveEntity>& track) {
        m_Track = track;
        // The amounts are refreshed before the segments are built and filled, as both the fills
        // and the total depend on them.
        TrackSettings().RefreshTrackProgressAmounts();
        // The list is emptied before the old objects are destroyed, so it holds none of them while
        // the new road is built.
        for (const auto& control : std::exchange(trackControls, {})) control->Sceneling()->Destroy();
        const auto add = [&](std::shared_ptr<ChallengeTrackItem> item,
                             const engine::Held<engine::Blueprint>& blueprint) {
            trackControls.Add(CreateControlItem<ChallengeTrackControlItem>(item, blueprint, trackControlList));
        };
        const auto& milestones = track->MilestoneEntities();
        // Three milestones give seven segments: the start, then three pairs of middle and
        // milestone. Without milestones the road stays empty.
        if (!milestones.IsEmpty()) add(TrackSettings().StartProgress(), startTrackControlBlueprint);
        for (const auto& save : milestones) {
            // All middle segments share one settings item. That works because the points are kept
            // in the control and not in the item.
            add(TrackSettings().MiddleProgress(), middleTrackControlBlueprint);
            add(std::make_shared<ChallengeTrackMilestone>(save),
                save == milestones.Last() ? endTrackControlBlueprint : milestoneTrackControlBlueprint);
        }
        RefreshProgress(track->TrackProgress);
        // A rebuild while the view is open needs new previews and a new countdown; a closed view
        // gets them from OnShow.
        if (Sceneling()->IsActive()) ShowTrack();
    }
    void RefreshProgress(int points) {
        // The new points are stored here, before IsComplete below reads them.
        const bool hasChanged = std::exchange(trackProgress, points) != points;
        const int total = TrackSettings().TotalTrackProgress();
        progressText->SetText(std::to_string(std::min(points, total)) + "/" + std::to_string(total));
        // At 150 of 200 points the fill is 0.75. The complete case caps it at 1 and also keeps a
        // total of 0 from being divided by.
        progressSlider->SetFillAmount(IsComplete() ? 1 : float(points) / float(total));
        for (const auto& control : trackControls) {
            // The points run down the road: 120 points over amounts of 50, 100 and 100 leave 50,
            // 70 and 0. The list must therefore stay in road order.
            control->SetProgress(points);
            points -= control->TotalProgress();
        }
        bool isAnyAvailable = false;
        // Runs after the loop, since the claim states depend on the new fills.
        ForEachMilestone(
            [&](auto& milestone) { isAnyAvailable |= milestone.GetClaimState() == ProgressRewardState::Available; });
        // Adds to a focus request that is still waiting instead of cancelling it.
        m_IsFocusPending |= hasChanged;
        // Sent at any change of points while some reward waits, even one reached earlier. As
        // trackProgress starts at 0, the first refresh with saved points can send it too.
        if (hasChanged && isAnyAvailable)
            ServiceLocator::SendMessage(MessageID::ChallengeTrack::MilestoneReached, this);
    }

private:
    bool IsComplete() const { return trackProgress >= TrackSettings().TotalTrackProgress(); }
    // Start and middle segments fail the conversion and are passed over.
    void ForEachMilestone(const std::function<void(MilestoneControlItem&)>& call) const {
        for (const auto& control : trackControls)
            if (const auto milestone = control.As<MilestoneControlItem>()) call(*milestone);
    }
    void OnShow(bool resume) override {
        BaseView::OnShow(resume);
        // Needs the track from CreateControls, so that has to run before the view is first shown.
        RefreshProgress(m_Track->TrackProgress);
        ShowTrack();
    }
    // Used both when the view opens and when the road is rebuilt while it is open.
    void ShowTrack() {
        ForEachMilestone([](auto& milestone) { milestone.TogglePreviewBlueprint(true); });
        m_IsFocusPending = true;
        challengeTrackCountDown.InitializeTimer(this, m_Track->CategoryRefreshTimes[ChallengeDuration::Monthly],
                                                TrackSettings().TrackDuration().seconds);
        // The callbacks are set before the countdown starts, so its first pass can already update
        // the text.
        challengeTrackCountDown.PreLoopRefresh =
            challengeTrackCountDown.PostWaitRefresh = [this] { RefreshCountdown(); };
        challengeTrackCountDown.StartCountdown();
    }
    void OnHide(bool) override {
        ForEachMilestone([](auto& milestone) { milestone.TogglePreviewBlueprint(false); });
    }
    void OnRegisterInputs() override {
        BaseView::OnRegisterInputs();
        // One press claims every reward that is available at that moment.
        inputs.OnClick(m_input->Yes, [this] { ForEachMilestone([](auto& milestone) { milestone.OnClick(); }); });
    }
    void OnRefresh(bool force) override {
        // A forced refresh leaves the request pending, because the exchange isn't reached.
        // Otherwise it is used up once, and the player can scroll freely afterwards.
        if (!force && std::exchange(m_IsFocusPending, false)) MoveControlIntoFocus();
        // On a gamepad both sticks add up; with other input the right one counts as 0.
        const float rightStick = InputHelperManager::IsGamepad() ? m_input->RightJoystick.GetAxes().x : 0;
        ProgressTrackerUtils::Scroll(*scrollBar, m_input->Joystick.GetAxes().x + rightStick, scrollSensitivity);
        // Comes after the scrolling, so the backdrops follow the road's latest position.
        MoveBackdrops();
    }
    /// They travel with the road and span it.
    void MoveBackdrops() {
        const auto road = engine::RectTransform::Of(trackControlList);
        if (background) background->SetWidth(road->Width());
        for (const auto& backdrop : {background, particles})
            if (backdrop) backdrop->SetAnchoredPosition({road->AnchoredPosition().x, 0});
    }
    /// Brings the end of the fill to the middle of the window.
    void MoveControlIntoFocus() {
        const auto road = engine::RectTransform::Of(trackControlList);
        // Segments that were just created have no final width until the layout has run, and the
        // sums below need it.
        road->ForceLayout();
        // For a window of 1000 and a road of 3000, a fill of 0.5 gives 500 - 1500 = -1000. A fill
        // of 0.1 would give 200 and is held at 0, and a full road stops at -2000. A road narrower
        // than the window has nothing hidden and stays at 0.
        const float window = road->Parent()->Width(), hidden = std::max(0.f, road->Width() - window);
        road->SetAnchoredPosition(
            {std::clamp(window / 2 - progressSlider->FillAmount() * road->Width(), -hidden, 0.f), 0});
    }
    void RefreshCountdown() {
        // A completed track hides the ring and shows a fixed message instead of the time left.
        expiryProgressCircularFill->Sceneling()->SetActive(!IsComplete());
        expiryProgressCircularFill->SetFillAmount(challengeTrackCountDown.CountDownCompleted());
        expiryText->SetText(IsComplete()
                                ? LocalizationManager::GetLocalizedText(completedMessage)
                                : engine::Format(LocalizationManager::GetLocalizedText(remainingMessage), "\n",
                                                 challengeTrackCountDown.CountDownRemaining().simplifiedTimeText()));
    }

    // An image whose fill amount shows the whole road's progress; MoveControlIntoFocus reads it
    // back.
    Ref<engine::Image> progressSlider;
    Ref<engine::Text> progressText, expiryText;
    Ref<CircularFill> expiryProgressCircularFill;
    int remainingMessage = 11881, completedMessage = 11888; ///< text ids
    engine::Held<engine::Blueprint> startTrackControlBlueprint, middleTrackControlBlueprint,
        milestoneTrackControlBlueprint, endTrackControlBlueprint;
    Ref<engine::Sceneling> trackControlList;
    Ref<engine::RectTransform> background, particles; ///< may be missing
    Ref<engine::Scrollbar> scrollBar;
    float scrollSensitivity = 0.5f; ///< ranges per real second

    Ref<ChallengeTrackSaveEntity> m_Track;
    engine::List<Ref<ChallengeTrackControlItem>> trackControls; ///< in road order
    ProgressTrackerCountDown challengeTrackCountDown;
    int trackProgress = 0;
    // Set by ShowTrack and by changed points, used up by the next unforced OnRefresh.
    bool m_IsFocusPending = false;
};

class ChallengeTrackViewController final : public BaseController<ChallengeTrackView> {
    ENGINE_TYPE(ChallengeTrackViewController)
private:
    void OnInitialize() override {
        BaseController::OnInitialize();
        // Points into the player's save, and the handlers below keep it. They read the points when
        // a message arrives, so they see the current value.
        const Ref<ChallengeTrackSaveEntity> track =
            &gameplayDirector->Saves()->progressTrackerSaveEntity->ChallengeTrackSaveEntity;
        // The road is built before the subscriptions, so no message meets a view without a track.
        view->CreateControls(track);
        ServiceLocator::SubscribeMessage(
            MessageID::Challenges::ClaimChallenge, this,
            [=, this](const Payload&, const Payload&) { view->RefreshProgress(track->TrackProgress); });
        // These messages can change the milestones themselves, so a refresh of the points wouldn't
        // be enough.
        for (const MessageText* id : {&MessageID::ChallengeTrack::TrackExpired, &MessageID::ProgressTracker::DebugReset,
                                      &MessageID::ProgressTracker::DebugAdvanceTime})
            ServiceLocator::SubscribeMessage(
                *id, this, [=, this](const Payload&, const Payload&) { view->CreateControls(track); });
    }
};

}

// The kept points are not described, since RefreshProgress hands them out anew.
ENGINE_DESCRIBE(App::ChallengeTrackControlItem) { ENGINE_FIELD(progressFill); }
ENGINE_DESCRIBE(App::MilestoneControlItem) {
    // Has to match the marker's place in the blueprint, or rewards open before or after the fill
    // visibly reaches it.
    ENGINE_FIELD(rewardFillPosition);
    ENGINE_FIELD(rewardBackgroundImage);
    ENGINE_FIELD(rewardIcon);
    ENGINE_FIELD(claimIndicatorImage);
    ENGINE_FIELD(rewardNameText);
    ENGINE_FIELD(claimedMark);
}
ENGINE_DESCRIBE(App::ChallengeTrackView) {
    ENGINE_FIELD(progressSlider);
    ENGINE_FIELD(progressText);
    ENGINE_FIELD(expiryText);
    ENGINE_FIELD(expiryProgressCircularFill);
    ENGINE_FIELD(remainingMessage);
    ENGINE_FIELD(completedMessage);
    ENGINE_FIELD(startTrackControlBlueprint);
    ENGINE_FIELD(middleTrackControlBlueprint);
    ENGINE_FIELD(milestoneTrackControlBlueprint);
    ENGINE_FIELD(endTrackControlBlueprint);
    ENGINE_FIELD(trackControlList);
    ENGINE_FIELD(background);
    ENGINE_FIELD(particles);
    ENGINE_FIELD(scrollBar);
    ENGINE_FIELD(scrollSensitivity);
}
ENGINE_DESCRIBE(App::ChallengeTrackViewController) {}
