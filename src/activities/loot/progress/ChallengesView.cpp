/*
 * Shows the running challenges as rows under one tab per duration and lets the player claim or
 * abandon them. The controller gives the view its save entity, the view fills a fixed pool of rows
 * from it, and a tab merely hides the rows of other durations. A row claims its own challenge but
 * leaves abandoning to the controller, which it reaches by message and which puts a replacement
 * into the same row. Messages that affect many challenges set a flag in the controller, and a
 * later refresh refills the rows. Each row counts down its cooldown, the view the renewal of the
 * chosen category.
 */
#include "activities/loot/ProgressTrackerManager.h"
#include "activities/loot/progress/ControlItem.h"
#include "activities/loot/saves/ProgressTrackerSaveEntity.h"
#include "engine/core/Describe.h"
#include "engine/ui/EventSystem.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/gui/PanelType.h"
#include "foundation/input/InputActions.h"
#include "foundation/save/SaveEntities.h"
#include "foundation/settings/SettingsManager.h"
#include "world/gui/BaseController.h"

namespace App {

using engine::Payload, engine::Ref;

/// The row of one challenge, with its claim or abandon button.
class ChallengeControlItem final : public ControlItem<std::shared_ptr<ChallengeSaveEntity>> {
    ENGINE_TYPE(ChallengeControlItem)
public:
    // False for a row without data, so the filter hides cleared rows. The two tests below read the
    // record unchecked; the view calls them only after this one has passed.
    bool Is(ChallengeDuration duration) const { return data && data->ChallengeDuration == duration; }
    bool IsClaimed() const { return data->State == ChallengeState::Claimed; }
    bool IsReadyToClaim() const { return !IsClaimed() && data->IsReadyToClaim(); }

    // RefreshProgress comes first because it blanks the expiry text, which the cooldown's
    // callbacks then fill.
    void RefreshData() override {
        settings = SettingsManager::ChallengeSettings()->Find(data->SettingsId);
        challengeName->SetText(settings->ChallengeName());
        challengeDescription->SetText(settings->ChallengeDescription());
        RefreshProgress();
        InitializeCountDown();
    }
    void RefreshProgress() {
        // A claimed challenge counts as complete whatever progress was saved: with a target of 10
        // it reads "10/10".
        const int target = settings->TargetValue(data->ChallengeDuration),
                  value = IsClaimed() ? target : data->Progress;
        // Progress 3 of 12 fills a quarter of the bar. A target of zero would divide by zero, so
        // it shows a full bar.
        progressSlider->SetFillAmount(target > 0 ? float(value) / float(target) : 1);
        progressText->SetText(std::to_string(value) + "/" + std::to_string(target));
        rewardAmount->Sceneling()->Parent()->SetActive(!IsClaimed());
        rewardAmount->SetText(std::to_string(settings->RewardAmount(data->ChallengeDuration)));
        expiryText->SetText(IsClaimed() ? Text(controlItemSettings->ChallengeCompleteMessageId()) : "");

        const bool isReady = AbandonCooldown.IsReadyToClaim = IsReadyToClaim();
        // Daily challenges can't be abandoned, nor can one that is still cooling. If the challenge
        // isn't ready to claim either, the button disappears.
        const bool canAbandon = !Is(ChallengeDuration::Daily) && data->State == ChallengeState::Active;
        expiryProgressCircularFill->Sceneling()->SetActive(IsCooling() && !isReady);
        controlButton->Sceneling()->SetActive(isReady || canAbandon);
        claimAbandonButtonText->SetText(
            Text(isReady ? controlItemSettings->ClaimMessageId() : controlItemSettings->AbandonMessageId()));
        backgroundImage->SetColor(isReady ? controlItemSettings->ClaimableColor()
                                          : controlItemSettings->DefaultColor());
    }
    void OnClick() override {
        // Read before the message goes out, because the controller's answer to an abandon may put
        // another record into this row.
        const ChallengeDuration duration = data->ChallengeDuration;
        if (IsReadyToClaim()) {
            data->ClaimChallenge();
            ServiceLocator::SendMessage(MessageID::Challenges::ClaimChallenge, this, settings->RewardAmount(duration));
            ProgressTrackerUtils::Celebrate(*this);
        } else {
            // Nothing is checked here: the button shows only for a challenge that can be claimed
            // or abandoned, so what isn't ready is to be abandoned. Callers other than the button
            // must test ControlButtonActive first.
            ServiceLocator::SendMessage(MessageID::Challenges::AbandonChallenge, this, duration);
        }
        RefreshData();
    }
    void AdvanceAbandonCooldownTimer(engine::TimeSpan span) {
        if (!IsCooling()) return;
        // Moving the start back makes more time seem to have passed: a start at 12:00 and a span
        // of one hour give 11:00. The countdown is then set up again, as it was given the old
        // start.
        data->SaveCooldownStartTime(data->CooldownStartTime - span, true);
        InitializeCountDown();
    }

private:
    static const std::string& Text(int id) { return LocalizationManager::GetLocalizedText(id); }
    bool IsCooling() const {
        return data && !Is(ChallengeDuration::Daily) && data->State == ChallengeState::ActiveCooling;
    }
    void OnObjectEnabled() override { InitializeCountDown(); }
    // Runs whenever the row gets data or is enabled, which can be before it has any; IsCooling
    // covers that case. The old countdown is stopped before the test, so that a row whose new
    // challenge isn't cooling doesn't go on counting for the previous one.
    void InitializeCountDown() {
        AbandonCooldown.StopCountdown();
        if (!IsCooling()) return;
        AbandonCooldown.InitializeTimer(
            this, data->CooldownStartTime,
            SettingsManager::ProgressTrackerSettings()->AbandonChallengeCooldownDuration().seconds);
        AbandonCooldown.PreLoopRefresh = AbandonCooldown.PostWaitRefresh = [this] { RefreshExpiration(); };
        AbandonCooldown.OnExpired = [this] {
            // The cooldown ends before the redraw, since RefreshProgress decides from the record's
            // state whether to show the button and the circle.
            data->EndCooldown();
            RefreshProgress();
        };
        AbandonCooldown.StartCountdown();
    }
    void RefreshExpiration() {
        expiryProgressCircularFill->SetFillAmount(AbandonCooldown.CountDownCompleted());
        // The test keeps the countdown from overwriting the text that RefreshProgress has set for
        // other states. This message takes the line break and the time as two arguments, whereas
        // the view's expiry message takes them joined as one.
        if (IsCooling() && !IsReadyToClaim())
            expiryText->SetText(engine::Format(Text(controlItemSettings->ExpiryMessageId()), "\n",
                                               AbandonCooldown.CountDownRemaining().simplifiedTimeText()));
    }

    engine::Held<ChallengeControlItemSettings> controlItemSettings;
    Ref<engine::Image> backgroundImage, progressSlider;
    Ref<engine::Text> challengeName, challengeDescription, expiryText, progressText, rewardAmount,
        claimAbandonButtonText;
    Ref<CircularFill> expiryProgressCircularFill;

    Ref<ChallengeSettingsItem> settings;
    ProgressTrackerCountDown AbandonCooldown;
};

/// The daily, weekly and monthly challenges, one tab each.
class ChallengesView final : public BaseView {
    ENGINE_TYPE(ChallengesView)
public:
    PanelType GetViewType() const override { return PanelType::Challenges; }
    bool IsGameplayView() const override { return false; }

    Ref<App::ProgressTrackerSaveEntity> ProgressTrackerSaveEntity;
    engine::List<Ref<ChallengeControlItem>> challengeControls;

    /// Hands the active challenges to the rows.
    void SetControls() {
        // Rows aren't tied to a category: row i takes the i-th active challenge of whatever
        // duration. With six rows and four challenges the last two rows are emptied; challenges
        // beyond the last row aren't shown.
        const auto active = ProgressTrackerManager::PrepareData(*ProgressTrackerSaveEntity);
        for (size_t i = 0; i < challengeControls.size(); ++i)
            i < active.size() ? challengeControls[i]->SetData(active[i]) : challengeControls[i]->ClearData();
        FilterChallenges(defaultCategory);
    }
    void FilterChallenges(ChallengeDuration duration) {
        defaultCategory = duration;
        // Mark changes only the look and the remembered index. Choose would call back into this
        // method and never end.
        for (int i = 0; i < Categories().Count(); ++i)
            if (Categories()[size_t(i)].challengeDuration == duration) categoryControls.Mark(i);
        // Must precede the sorting, which ends by selecting among the visible rows.
        for (const auto& row : challengeControls) row->ToggleActive(row->Is(duration));
        SortChallengeControls();
        InitializeExpiryCountDown();
    }
    /// Ready rows to the top, claimed ones to the bottom.
    void SortChallengeControls() {
        // Each ready row goes to the very top in turn, so the last one found ends up first. With A
        // ready, B active, C ready and D claimed, the order becomes C, A, B, D. Positions also
        // count the hidden rows of other tabs, which doesn't disturb the order of the visible
        // ones.
        for (const auto& row : challengeControls) {
            if (!row->Is(defaultCategory)) continue;
            row->RefreshProgress();
            if (row->IsReadyToClaim()) row->Sceneling()->SetSiblingIndex(0);
            if (row->IsClaimed()) row->Sceneling()->SetSiblingIndex(challengeList->ChildCount() - 1);
        }
        // With nothing selected, a step of 1 lands on the first visible row, so the selection
        // returns to the top after each sort.
        engine::EventSystem::Select({});
        SelectItem(1);
    }

private:
    static const engine::List<ChallengeCategorySettingsItem>& Categories() {
        return SettingsManager::ProgressTrackerSettings()->ChallengeCategories();
    }
    void CreateCategories() {
        // The tabs keep pointers to the elements of this list, so it must not be resized or
        // replaced while they exist. The index they report is a position in the same list.
        categoryControls.Create(Categories(), categoryBlueprint, lastCategoryBlueprint, categoryList,
                                [this](int index) { FilterChallenges(Categories()[size_t(index)].challengeDuration); });
        // The pool holds as many rows as all categories allow together: limits of 3, 2 and 1 make
        // six rows.
        for (const auto& category : Categories())
            for (int i = 0; i < category.maxActive; ++i)
                challengeControls.Add(
                    challengeBlueprint->Instantiate(challengeList)->FindComponent<ChallengeControlItem>());
    }
    void OnShow(bool resume) override {
        BaseView::OnShow(resume);
        // Tabs and rows are made on the first showing and reused later. They must exist before
        // SetControls, which fills them. The controller must have set the save entity by then.
        if (categoryControls.IsEmpty()) CreateCategories();
        SetControls();
        SelectItem(1); // from the first row to the second
        ServiceLocator::SubscribeMessage(MessageID::Challenges::AddProgress, this, &ChallengesView::OnAddProgress);
    }
    void OnHide(bool) override {
        // Mirrors the subscription in OnShow, so that progress re-sorts the rows only while the
        // view is open.
        ServiceLocator::UnsubscribeMessage(MessageID::Challenges::AddProgress, this, &ChallengesView::OnAddProgress);
    }
    void OnAddProgress(const Payload&, const Payload&, const Payload&) { SortChallengeControls(); }
    void OnRegisterInputs() override {
        BaseView::OnRegisterInputs();
        const auto previous = [this] { categoryControls.Previous(); };
        const auto next = [this] { categoryControls.Next(); };
        inputs.OnClick(m_input->AltGUI_LB, previous);
        inputs.OnClick(m_input->AltGUI_RB, next);
        inputs.OnStick(m_input->RightJoystick, Axes2UsedDirection::Left, previous);
        inputs.OnStick(m_input->RightJoystick, Axes2UsedDirection::Right, next);
        inputs.OnStick(m_input->RightJoystick, Axes2UsedDirection::Down, [this] { SelectItem(1); });
        inputs.OnStick(m_input->RightJoystick, Axes2UsedDirection::Up, [this] { SelectItem(-1); });
        inputs.OnClick(m_input->Yes, [] {
            const auto& selected = engine::EventSystem::Selected();
            const auto row = selected ? selected->FindComponent<ChallengeControlItem>() : nullptr;
            // Without this test, pressing the button on a row that shows none, such as an
            // unfinished daily challenge, would abandon it.
            if (row && row->ControlButtonActive()) row->OnClick();
        });
    }
    /// The next visible row up or down from the selected one, wrapping around.
    void SelectItem(int step) {
        auto rows = challengeList->Children();
        // The rows of all tabs share one parent, so those of the other tabs have to be dropped
        // before counting.
        rows.RemoveAll([](const auto& row) { return !row->IsActiveSelf(); });
        if (rows.IsEmpty()) return;
        // Adding the count keeps the sum from going negative. Among four rows, a step down from 3
        // gives (3+1+4)%4 = 0, and a step up from 0 gives (0-1+4)%4 = 3. If no visible row is
        // selected, down starts at the first and up at the last.
        const int count = rows.Count(), at = rows.IndexOf(engine::EventSystem::Selected());
        engine::EventSystem::Select(rows[size_t(at < 0 ? (step > 0 ? 0 : count - 1) : (at + step + count) % count)]);
    }
    // One countdown serves all tabs. It is set up again on each change of tab with the refresh
    // time and length of the chosen category.
    void InitializeExpiryCountDown() {
        challengeExpiryCountDown.InitializeTimer(
            this, ProgressTrackerSaveEntity->ChallengeTrackSaveEntity.CategoryRefreshTimes[defaultCategory],
            SettingsManager::ProgressTrackerSettings()->GetChallengeCategoryDuration(defaultCategory));
        challengeExpiryCountDown.PreLoopRefresh = challengeExpiryCountDown.PostWaitRefresh = [this] {
            expiryText->SetText(
                engine::Format(LocalizationManager::GetLocalizedText(challengeExpiryMessage),
                               "\n" + challengeExpiryCountDown.CountDownRemaining().simplifiedTimeText()));
            expiryFill->SetFillAmount(challengeExpiryCountDown.CountDownCompleted());
        };
        challengeExpiryCountDown.StartCountdown();
    }

    // The tab now shown. FilterChallenges overwrites it and SetControls reads it, so refilling or
    // reopening the view keeps the last chosen tab.
    ChallengeDuration defaultCategory = ChallengeDuration::Daily;
    Ref<engine::Text> expiryText;
    int challengeExpiryMessage = 11864; ///< text id
    Ref<CircularFill> expiryFill;
    engine::Held<engine::Blueprint> categoryBlueprint, lastCategoryBlueprint, challengeBlueprint;
    Ref<engine::Sceneling> categoryList, challengeList;

    CategoryTabs categoryControls;
    ProgressTrackerCountDown challengeExpiryCountDown;
};

// Connects the view to the save data and to the messages that renew, abandon or reset challenges.
class ChallengesViewController final : public BaseController<ChallengesView> {
    ENGINE_TYPE(ChallengesViewController)
private:
    void OnInitialize() override {
        BaseController::OnInitialize();
        view->ProgressTrackerSaveEntity = gameplayDirector->Saves()->progressTrackerSaveEntity.Get();
        const auto listen = [this](const MessageText& id, auto handler) {
            ServiceLocator::SubscribeMessage(id, this, handler);
        };
        const auto reload = [this](const Payload&, const Payload&) { m_IsStale = true; };
        listen(MessageID::ChallengeTrack::ChallengesRefresh, reload);
        listen(MessageID::ChallengeTrack::TrackExpired, [this](const Payload&, const Payload&) { RenewUnfinished(); });
        listen(MessageID::Challenges::AbandonChallenge, &ChallengesViewController::OnAbandonChallenge);
        listen(MessageID::ProgressTracker::DebugAdvanceTime, [this](const Payload&, const Payload& span) {
            // A message without a time span moves the cooldowns by zero.
            for (const auto& row : view->challengeControls)
                row->AdvanceAbandonCooldownTimer(span.ValueOr(engine::TimeSpan()));
            m_IsStale = true;
        });
        listen(MessageID::ProgressTracker::DebugChallengesReset, [this](const Payload&, const Payload&) {
            for (const auto& challenge : view->ProgressTrackerSaveEntity->AllChallenges()) challenge->Delete();
            m_IsStale = true;
        });
    }
    /// The time in which the computer slept is missing in the manager's countdown, so it reads the clock anew.
    void OnShow(bool) override {
        gameplayDirector->GetManager<ProgressTrackerManager>()->InitializeChallengeResetTimer();
    }
    void OnRefresh(bool force) override {
        // The exchange clears the flag as it reads it, so several messages between two refreshes
        // cost a single refill.
        if (std::exchange(m_IsStale, false) && !force) view->SetControls();
    }
    /// Also those that wait after having been abandoned.
    void RenewUnfinished() {
        ProgressTrackerSaveEntity& save = *view->ProgressTrackerSaveEntity;
        for (const auto& challenge : ProgressTrackerManager::PrepareData(save)) {
            // A challenge that is ready stays, so its reward can still be claimed. Daily ones
            // aren't renewed here.
            if (challenge->ChallengeDuration == ChallengeDuration::Daily || challenge->IsReadyToClaim()) continue;
            // The replacement is sought first because, without one, the old challenge isn't
            // abandoned but started over.
            const auto replacement = save.GetInactiveChallengeData(challenge->ChallengeDuration);
            if (replacement) challenge->AbandonChallenge();
            (replacement ? replacement : challenge)->StartChallenge();
        }
        m_IsStale = true;
    }
    // Ignores a message whose sender isn't a row or that carries no duration. If no inactive
    // challenge of that duration is left, the same one starts again and stays in its row, which
    // OnClick redraws after sending. Otherwise the row takes the replacement, and sorting puts it
    // in place.
    void OnAbandonChallenge(const Payload& sender, const Payload& data) {
        const auto row = sender.As<ChallengeControlItem>();
        const auto duration = data.Value<ChallengeDuration>();
        if (!row || !duration) return;
        const auto replacement = view->ProgressTrackerSaveEntity->GetInactiveChallengeData(*duration);
        if (!replacement) return row->GetData()->StartChallenge();
        row->GetData()->AbandonChallenge();
        replacement->StartChallenge(true);
        row->SetData(replacement);
        view->SortChallengeControls();
    }

    bool m_IsStale = false; ///< the manager has renewed a category
};

}

// Lists what has to be supplied from outside. The challenge's settings and the countdown are
// missing because the row sets them up from its record.
ENGINE_DESCRIBE(App::ChallengeControlItem) {
    ENGINE_FIELD(controlItemSettings);
    ENGINE_FIELD(backgroundImage);
    ENGINE_FIELD(progressSlider);
    ENGINE_FIELD(challengeName);
    ENGINE_FIELD(challengeDescription);
    ENGINE_FIELD(expiryText);
    ENGINE_FIELD(progressText);
    ENGINE_FIELD(rewardAmount);
    ENGINE_FIELD(claimAbandonButtonText);
    ENGINE_FIELD(expiryProgressCircularFill);
}
ENGINE_DESCRIBE(App::ChallengesView) {
    ENGINE_FIELD(defaultCategory);
    ENGINE_FIELD(expiryText);
    ENGINE_FIELD(challengeExpiryMessage);
    ENGINE_FIELD(expiryFill);
    ENGINE_FIELD(categoryBlueprint);
    ENGINE_FIELD(lastCategoryBlueprint);
    ENGINE_FIELD(challengeBlueprint);
    ENGINE_FIELD(categoryList);
    ENGINE_FIELD(challengeList);
}
ENGINE_DESCRIBE(App::ChallengesViewController) {}
