/*
 * Runs the wingsuit minigame's selection, flight and result screens. One selection view serves two
 * steps, first the course and then the suit, and a flag in its controller decides what the shared
 * callbacks mean at each step. Starting a flight starts the track, switches to the flight view and
 * sends StartCountingTime, on which that view clears what the last attempt left behind. The flight
 * view stops its clock when the flight ends, and ShowResult then opens the result view with the
 * manager's result as its context. There a completed advert pays the reward a second time.
 */
#include "activities/aerial/screens/AerialScreens.h"
#include "activities/aerial/wingsuit/WingsuitGameManager.h"
#include "activities/aerial/wingsuit/WingsuitTrack.h"
#include "engine/audio/AudioClip.h"
#include "engine/scene/Blueprint.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/gui/PanelType.h"
#include "foundation/gui/controls/GuiEffects.h"
#include "foundation/records/WingsuitGlobalSettings.h"
#include "foundation/save/wallet/CurrencyManager.h"
#include "foundation/services/ads/RewardedAdOffer.h"
#include "foundation/settings/SettingsManager.h"
#include "foundation/sound/CameraSounds.h"

namespace App {

using AerialMinigames::Wingsuit::ResultViewDataContext, AerialMinigames::Wingsuit::WingsuitGameManager;
using engine::Payload, engine::Ref;

namespace {
/// Every visit has its own; the service locator would keep the first.
Ref<WingsuitGameManager> WingsuitGame() { return engine::Scenes::Find<WingsuitGameManager>(); }
}

/// A rank as a row of stars.
class StatControl final : public engine::Component {
    ENGINE_TYPE(StatControl)
public:
    // Lights the first count stars and leaves the rest hidden or tinted, depending on
    // disabledIsHidden. With maxStarCount 5 and a count of 3, stars 0 to 2 are lit and 3 and 4 are
    // not. A negative count leaves the row as it was, and a count above the maximum lights the
    // whole row.
    void Show(int count) {
        if (count < 0) return;
        // The stars are made on the first call and reused afterwards, so later calls only change
        // their state.
        while (starPool.Count() < maxStarCount)
            starPool.Add(starBlueprint->Instantiate(starGroup)->FindComponent<engine::Image>());
        for (int i = 0; i < starPool.Count(); ++i)
            if (disabledIsHidden)
                starPool[size_t(i)]->Sceneling()->SetActive(i < count);
            else
                starPool[size_t(i)]->SetColor(i < count ? engine::Color::White : disabledColor);
    }
    void Hide() { Show(0); }

private:
    engine::Held<engine::Blueprint> starBlueprint;
    int maxStarCount = 5;
    // Chooses how an unearned star looks: hidden if true, drawn in disabledColor if false.
    bool disabledIsHidden = false;
    engine::Color disabledColor;
    Ref<engine::Sceneling> starGroup;
    engine::List<Ref<engine::Image>> starPool;
};

// --- The choice of course and suit

class WingsuitSelectionView final : public AerialSelectionView<PanelType::WingsuitSelection> {
    ENGINE_TYPE(WingsuitSelectionView)
public:
    // Fills in both the course's and the suit's panel from the manager, whichever of them is
    // visible, so that one call serves either step.
    void ShowSelection(const WingsuitGameManager& game) {
        const auto text = [](int id) { return LocalizationManager::GetLocalizedText(id); };
        const auto& track = *game.CurrentTrack();
        const WingsuitData& suit = game.CurrentWingsuit();
        trackNameText->SetText(CourseTitle(game.SelectedTrackId, track.TrackNameTextId()));
        finishedFrame->SetActive(track.IsFinished);
        // The first text stands on a line of its own; the other two and the best score run
        // together on the second line.
        trackFinishedText->SetText(
            engine::Format("{0}\n{1}{2}{3}", text(11311), text(11312), text(11313), track.BestScore));
        wingsuitNameText->SetText(text(suit.wingsuitName));
        wingsuitNameText->SetColor(game.SuitColor());
        speedStars->Show(suit.speedRank);
        acrobaticsStars->Show(suit.acrobaticsRank);
        flareStars->Show(suit.flareRank);
        difficultyStars->Show(suit.difficultyRank);
    }

    Ref<engine::Sceneling> coursePanel, wingsuitPanel, finishedFrame;

private:
    void OnShow(bool resume) override {
        AerialSelectionView::OnShow(resume);
        shared->scoreSnippet.SetActive(true);
    }
    // Each callback gets two buttons, one from each panel. The view doesn't tell them apart: the
    // controller shows one panel at a time and interprets the press by that.
    void OnRegisterInputs() override {
        AerialSelectionView::OnRegisterInputs();
        for (const Button& button : {selectCourseButton, startButton}) Bind(button, SelectItem);
        for (const Button& button : {exitButton, backButton}) Bind(button, Back);
        for (const Button& button : {nextTrackButton, nextWingsuitButton}) Bind(button, NextItem);
        for (const Button& button : {previousTrackButton, previousWingsuitButton}) Bind(button, PrevItem);
    }

    Button exitButton, nextTrackButton, previousTrackButton, selectCourseButton;
    Button backButton, nextWingsuitButton, previousWingsuitButton, startButton;
    Label trackNameText, trackFinishedText, wingsuitNameText;
    Ref<StatControl> speedStars, acrobaticsStars, flareStars, difficultyStars;
};

// Leads through two steps, course and then suit, with the same four callbacks. The manager keeps
// the selected track and suit; this controller keeps only which step is showing.
class WingsuitSelectionViewController final : public BaseController<WingsuitSelectionView> {
    ENGINE_TYPE(WingsuitSelectionViewController)
    using Messages = MessageID::Wingsuit;

    void Send(engine::Name message) { ServiceLocator::SendMessage(message, this); }

    void OnInitialize() override {
        BaseController::OnInitialize();
        view->NextItem = [this] {
            Send(isWingsuitSelection ? Messages::NextWingsuitClicked : Messages::NextTrackClicked);
        };
        view->PrevItem = [this] {
            Send(isWingsuitSelection ? Messages::PreviousWingsuitClicked : Messages::PreviousTrackClicked);
        };
        // Going back from the suit returns to the course; going back from the course leaves the
        // minigame. Both branches return void, which lets them share one conditional expression.
        view->Back = [this] { isWingsuitSelection ? ShowPanel(false) : Send(Messages::ExitClicked); };
        view->SelectItem = [this] { isWingsuitSelection ? Start() : ShowPanel(true); };
        ServiceLocator::SubscribeMessage(Messages::SelectionChanged, this, [this](const Payload&, const Payload&) {
            view->ShowSelection(*WingsuitGame());
        });
    }
    // Starts at the course's panel on each show, resumed or not, so a player returning from a
    // flight chooses the course first.
    void OnShow(bool) override { ShowPanel(false); }

    // Sets the flag together with the panels, so that the buttons mean what the visible panel
    // says. The course's preview plays only while the course's panel is up and stops for the
    // choice of suit.
    void ShowPanel(bool isWingsuit) {
        isWingsuitSelection = isWingsuit;
        view->coursePanel->SetActive(!isWingsuit);
        view->wingsuitPanel->SetActive(isWingsuit);
        view->ShowSelection(*WingsuitGame());
        const auto& track = WingsuitGame()->CurrentTrack();
        isWingsuit ? track->StopPreviewAnimation() : track->PlayPreviewAnimation();
    }

    // Reached from the suit's panel only. StartCountingTime goes out last, when the track has been
    // started and the flight view shown; that view resets its clock, blackout and exit button on
    // it.
    void Start() {
        WingsuitGame()->CurrentTrack()->StartTrack();
        viewsManager->ShowView(PanelType::WingsuitMinigame);
        Send(Messages::StartClicked);
        Send(Messages::StartCountingTime);
    }

    bool isWingsuitSelection = false; ///< the suit's panel is shown, not the course's
};

// --- The flight

class WingsuitGameView final : public AerialRunView<PanelType::WingsuitMinigame> {
    ENGINE_TYPE(WingsuitGameView)
public:
    // Only stores the target and the pace; OnFrame does the fading. A duration of 0 makes the
    // change complete within one frame.
    void FadeBlack(bool isEnabled, float seconds) { blackoutEnable = isEnabled, blackoutDuration = seconds; }

    Label checkpointsCollectedText;

private:
    using Messages = MessageID::Wingsuit;

    void OnInitialize() override {
        BaseView::OnInitialize();
        On(Messages::StartCountingTime, [this] {
            ResetClock(true);
            FadeBlack(false, 0); // the last attempt may have been given up in a blackout
            // Brings back the button that the end of the previous flight hid.
            exitButton->Sceneling()->SetActive(true);
        });
        // These messages stop the clock without resetting it, so the last time stays as it was.
        // The exit button goes too, so that a flight that is already over can't be given up.
        for (const engine::Name end : {engine::Name(Messages::TrackFinished), engine::Name(Messages::OutOfBounds),
                                       engine::Name(Messages::Wipeout)})
            On(end, [this] { timeCounting = false, exitButton->Sceneling()->SetActive(false); });
    }
    void OnShow(bool resume) override {
        AerialRunView::OnShow(resume);
        shared->leftJoystick.SetActive(true);
        // Clears the panel at once when no blackout is wanted. One in progress is left alone, so
        // showing the view again doesn't interrupt it.
        if (!blackoutEnable) blackOutPanel->SetColor({0, 0, 0, 0});
    }
    void OnFrame(float deltaTime) override {
        AerialRunView::OnFrame(deltaTime);
        // The share of the whole fade that this frame covers. With a duration of 2 seconds and
        // frames of 0.5 seconds the step is 0.25, so the panel turns black in four frames. A
        // duration of 0 gives a step of 1, which also avoids dividing by zero.
        const float step = blackoutDuration > 0 ? deltaTime / blackoutDuration : 1;
        blackOutPanel->SetColor(
            {0, 0, 0, engine::MoveTowards(blackOutPanel->GetColor().a, blackoutEnable ? 1.f : 0.f, step)});
    }

    Ref<engine::Image> blackOutPanel;
    bool blackoutEnable = false;
    float blackoutDuration = 0; ///< seconds
};

// Connects the flight view to the manager: it asks before giving up, opens the result, and passes
// the blackout and the checkpoint count on to the view.
class WingsuitGameViewController final : public BaseController<WingsuitGameView> {
    ENGINE_TYPE(WingsuitGameViewController)
    using Messages = MessageID::Wingsuit;

    void OnInitialize() override {
        BaseController::OnInitialize();
        view->OnExitClick = [this] {
            yesNoContext = AskToGiveUp(this, PanelType::WingsuitMinigame, [this] {
                ServiceLocator::SendMessage(Messages::BackClicked, this);
                viewsManager->ShowView(PanelType::WingsuitSelection);
            });
        };
        ServiceLocator::SubscribeMessage(Messages::ShowResult, this, [this](const Payload&, const Payload&) {
            viewsManager->ShowView(PanelType::WingsuitResults, WingsuitGame()->Result());
        });
        ServiceLocator::SubscribeMessage(Messages::OutOfBounds, this, [this](const Payload&, const Payload& data) {
            // A message that carries no bool is ignored. True darkens the screen over
            // blackoutTime, and false clears it with a duration of 0, that is, on the next frame.
            if (const auto isOut = data.Value<bool>())
                view->FadeBlack(*isOut, *isOut ? SettingsManager::WingsuitGlobalSettings()->blackoutTime : 0);
        });
    }
    // Reads the counts from the track at each refresh, so no message is needed when a checkpoint
    // is taken. Three of twelve appears as 3 / 12.
    void OnRefresh(bool) override {
        const auto& track = WingsuitGame()->CurrentTrack();
        view->checkpointsCollectedText->SetText(
            engine::Format("{0} / {1}", track->takenCheckpointsCount, track->TotalCheckpoints()));
    }

    std::shared_ptr<YesNoViewContext> yesNoContext;
};

// --- The result

class WingsuitResultView final : public BaseView {
    ENGINE_TYPE(WingsuitResultView)
public:
    PanelType GetViewType() const override { return PanelType::WingsuitResults; }
    bool IsGameplayView() const override { return false; }

    // Called when the inputs are registered and again by the controller once the advert's button
    // is about to disappear, so that the selection doesn't rest on a hidden button.
    void SelectOk() const { SelectFirst(okButton); }

    // Both must be assigned before a click arrives, because calling an empty std::function throws.
    // The controller does so in OnInitialize.
    std::function<void()> Ok, Reward;
    Ref<engine::Text> checkpointsText, timeText, totalText, rewardTextValue, rewardAdText;
    Ref<engine::Button> okButton, rewardAdsButton;
    Ref<engine::Image> rewadAdImage;
    Ref<GuiParticles> m_Coins;

private:
    void OnRegisterInputs() override {
        BaseView::OnRegisterInputs();
        inputs.OnClick(okButton, [this] { Ok(); });
        inputs.OnClick(rewardAdsButton, [this] { Reward(); });
        // The No input stands in for the OK button, as accepting the result is the only way out of
        // this screen.
        if (m_input) inputs.OnClick(m_input->No, okButton);
        SelectOk();
    }
};

// Shows the result held in the context and offers an advert for a second payment. m_CanUpdateState
// allows that payment once for each fresh show.
class WingsuitResultViewController final : public BaseController<WingsuitResultView, ResultViewDataContext> {
    ENGINE_TYPE(WingsuitResultViewController)
    void OnInitialize() override {
        BaseController::OnInitialize();
        view->Ok = [this] {
            CameraSounds::Play(clickSound);
            viewsManager->ShowView(PanelType::WingsuitSelection);
            ServiceLocator::SendMessage(MessageID::Wingsuit::ResultAccept, this);
        };
        view->Reward = [this] {
            // The flag is checked at the click as well, since the button is hidden only at a
            // refresh and could be pressed once more before that.
            if (m_CanUpdateState) m_Advert.Watch(this, [this](AdsShowResultType ad) { OnAdCompleted(ad); });
        };
    }
    void OnShow(bool resume) override {
        // A resumed view keeps its state. Going on here would open the offer again after the
        // reward had been doubled, and would replay the coins.
        if (resume) return;
        m_CanUpdateState = true;
        m_Advert.Bind(m_AdInGameSettingsItemID);
        view->m_Coins->Play();
    }

    void OnRefresh(bool) override {
        if (!context) return;
        view->rewardAdsButton->Sceneling()->SetActive(m_CanUpdateState && m_Advert.CanWatch());
        // After the reward is doubled the advert's controls are no longer updated; the button has
        // been hidden just above.
        if (m_CanUpdateState)
            m_Advert.UpdateControls(view->rewardAdsButton, view->rewardAdText, nullptr, nullptr, view->rewadAdImage);
        // Whole milliseconds make the parts easy to split off. A time of 83.5 seconds is 83500: 1
        // minute, 23 seconds and 500 milliseconds, shown as 1:23.500.
        const int milliseconds = int(context->Time * 1000);
        view->checkpointsText->SetText(context->Checkpoints);
        view->timeText->SetText(engine::FormatFixed("{0}:{1:00}.{2:000}", milliseconds / 60000 % 60,
                                                    milliseconds / 1000 % 60, milliseconds % 1000));
        // Both sums are read from the context at each refresh, so a change made to it after an
        // advert appears without a separate update.
        view->totalText->SetText(std::to_string(context->Reward));
        view->rewardTextValue->SetText(CurrencyTypeExt::GetFormatWithSymbol(CurrencyType::GameMoney, context->Reward));
    }

    void OnAdCompleted(AdsShowResultType ad) {
        constexpr int RewardTextID = 4034;
        // An advert that wasn't completed changes nothing and leaves the offer open. The context
        // is checked here because the answer comes after the click, not during it.
        if (ad != AdsShowResultType::Completed || !context) return;
        // Pays before AddRewards touches the context, so the sum paid is the one that was on
        // offer.
        WingsuitGame()->Pay(context->Reward);
        context->AddRewards(context->Reward);
        CameraSounds::Play(rewardSound);
        const std::string& text = LocalizationManager::GetLocalizedText(RewardTextID);
        ServiceLocator::SendMessage(MessageID::GUI::ShowText, this,
                                    LocalizationManager::Instance().GetColoredText(text, {0, 1, 0, 1}));
        // Closes the offer until the next fresh show; the next refresh then hides the button.
        m_CanUpdateState = false;
        view->SelectOk(); // the advert's button, which was selected, goes
    }

    engine::Held<engine::AudioClip> clickSound, rewardSound;
    std::string m_AdInGameSettingsItemID;
    RewardedAdOffer m_Advert;
    bool m_CanUpdateState = true; ///< until the reward is doubled
};

}

// The pool of stars isn't described, because Show builds it from the blueprint and the maximum
// given here.
ENGINE_DESCRIBE(App::StatControl) {
    ENGINE_FIELD(starBlueprint);
    ENGINE_FIELD(maxStarCount);
    ENGINE_FIELD(disabledIsHidden);
    ENGINE_FIELD(disabledColor);
    ENGINE_FIELD(starGroup);
}
ENGINE_DESCRIBE(App::WingsuitSelectionView) {
    ENGINE_FIELD(coursePanel);
    ENGINE_FIELD(exitButton);
    ENGINE_FIELD(trackNameText);
    ENGINE_FIELD(nextTrackButton);
    ENGINE_FIELD(previousTrackButton);
    ENGINE_FIELD(selectCourseButton);
    ENGINE_FIELD(trackFinishedText);
    ENGINE_FIELD(finishedFrame);
    ENGINE_FIELD(wingsuitPanel);
    ENGINE_FIELD(backButton);
    ENGINE_FIELD(wingsuitNameText);
    ENGINE_FIELD(nextWingsuitButton);
    ENGINE_FIELD(previousWingsuitButton);
    ENGINE_FIELD(startButton);
    ENGINE_FIELD(speedStars);
    ENGINE_FIELD(acrobaticsStars);
    ENGINE_FIELD(flareStars);
    ENGINE_FIELD(difficultyStars);
}
ENGINE_DESCRIBE(App::WingsuitSelectionViewController) {}
ENGINE_DESCRIBE(App::WingsuitGameView) {
    ENGINE_FIELD(checkpointsCollectedText);
    // This field and exitButton come from the base view; the other two are the flight view's own.
    ENGINE_FIELD(timeText);
    ENGINE_FIELD(exitButton);
    ENGINE_FIELD(blackOutPanel);
}
ENGINE_DESCRIBE(App::WingsuitGameViewController) {}
ENGINE_DESCRIBE(App::WingsuitResultView) {
    ENGINE_FIELD(checkpointsText);
    ENGINE_FIELD(timeText);
    ENGINE_FIELD(totalText);
    ENGINE_FIELD(rewardTextValue);
    ENGINE_FIELD(okButton);
    ENGINE_FIELD(rewardAdsButton);
    ENGINE_FIELD(rewardAdText);
    ENGINE_FIELD(rewadAdImage);
    ENGINE_FIELD(m_Coins);
}
// Only the sounds and the advert's ID are described. The offer and its flag are set up afresh in
// OnShow.
ENGINE_DESCRIBE(App::WingsuitResultViewController) {
    ENGINE_FIELD(clickSound);
    ENGINE_FIELD(rewardSound);
    ENGINE_FIELD(m_AdInGameSettingsItemID);
}
