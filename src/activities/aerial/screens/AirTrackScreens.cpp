/*
 * Puts up the screens for choosing an aerial minigame, choosing an air track and driving it, each
 * as a view with its own controller. A view binds its buttons to callbacks such as NextItem and
 * Back, and the controller fills those in during OnInitialize. The two air-track controllers pass
 * most presses on as AirTracks messages, and AirTracksGameManager changes the state and answers
 * with messages such as SelectionChanged. The finishing time travels the other way: the run's view
 * sends it out as SaveTime. Both advert offers are built by MakeOffer and give their reward only
 * after a completed advert.
 */
#include "activities/aerial/AerialMinigamesGameplayDirector.h"
#include "activities/aerial/screens/AerialScreens.h"
#include "activities/aerial/tracks/AirTracksGameManager.h"
#include "activities/aerial/tracks/TrackManager.h"
#include "foundation/app/loading/SceneLoadManager.h"
#include "foundation/gui/PanelType.h"
#include "foundation/gui/contexts/ResultWithRewardAdsViewContext.h"
#include "foundation/records/PortalData.h"
#include "foundation/save/SaveEntities.h"
#include "foundation/save/wallet/CurrencyManager.h"
#include "foundation/settings/SettingsManager.h"
#include "foundation/settings/catalogues/AerialMinigamesSettings.h"
#include "world/characters/PlayerAgent.h"
#include "world/characters/ragdoll/RagdollHelper.h"
#include "world/player/PlayerController.h"

namespace App {

using AirTracks::AirTracksGameManager;
using engine::Payload, engine::Ref;

// --- The choice of the game

class AerialMinigameSelectionView final : public AerialSelectionView<PanelType::AerialMinigamesSelection> {
    ENGINE_TYPE(AerialMinigameSelectionView)
public:
    Label minigameNameText;
    Ref<engine::Image> minigameIcon;
    Button selectMinigameButton;

private:
    void OnRegisterInputs() override {
        AerialSelectionView::OnRegisterInputs();
        Bind(selectMinigameButton, SelectItem);
        Bind(exitButton, Back);
        Bind(nextMinigameButton, NextItem);
        Bind(previousMinigameButton, PrevItem);
    }

    Button exitButton, nextMinigameButton, previousMinigameButton;
};

// Keeps the index of the shown minigame itself and redraws the name and icon directly, without
// messages. Loading and unloading the minigame's scene are left to the director.
class AerialMinigameSelectionViewController final : public BaseController<AerialMinigameSelectionView> {
    ENGINE_TYPE(AerialMinigameSelectionViewController)
    static const auto& Minigames() { return SettingsManager::AerialMinigamesSettings()->aerialMinigameTypes; }
    // The callbacks use the result at once, so this screen works only where the gameplay director
    // is an AerialMinigamesGameplayDirector.
    Ref<AerialMinigamesGameplayDirector> Director() const {
        return gameplayDirector.Cast<AerialMinigamesGameplayDirector>();
    }

    void OnInitialize() override {
        BaseController::OnInitialize();
        vars->crimeStarCount.SetValue(0);
        view->NextItem = [this] { Step(1); };
        view->PrevItem = [this] { Step(-1); };
        view->SelectItem = [this] {
            // A press while the director is busy is dropped, so it can't ask for a second scene on
            // top of work in progress. Hiding the button before the load keeps further presses
            // away as well.
            if (Director()->IsBusy()) return;
            view->selectMinigameButton->Sceneling()->SetActive(false);
            Director()->LoadMinigameScene(Minigames()[size_t(selectedMinigame)]);
        };
        view->Back = [this] {
            ServiceLocator::Get<SceneLoadManager>()->LoadScene(DefaultReturnPortalData(*gameplayDirector), true);
        };
    }

    void OnShow(bool) override {
        const auto environment = ServiceLocator::Get<EnvironmentManager>();
        environment->ShowEnvironment(true);
        environment->PreviewAnimationActive(true);
        // Undoes the hiding done in SelectItem; without it the button would still be gone when the
        // player comes back from a minigame.
        view->selectMinigameButton->Sceneling()->SetActive(true);
        gameplayDirector->Player()->PlayerController()->controlled = false; // he would fly off, with no way back
        UnloadMinigame();
        // A step of 0 keeps the index and only redraws, so the minigame chosen last is still the
        // one shown.
        Step(0);
    }

    void Step(int by) {
        // Adding the count before taking the remainder keeps the index from going negative. With 3
        // minigames, a step of -1 from 0 gives (0 - 1 + 3) % 3 = 2, and a step of 1 from 2 gives 6
        // % 3 = 0. The list must not be empty, as its count is the divisor.
        selectedMinigame = (selectedMinigame + by + Minigames().Count()) % Minigames().Count();
        const AerialMinigameType& game = Minigames()[size_t(selectedMinigame)];
        view->minigameNameText->SetText(LocalizationManager::GetLocalizedText(game.nameId));
        view->minigameIcon->SetSprite(game.icon);
    }
    void UnloadMinigame() { Director()->UnloadMinigameScene(); }

    int selectedMinigame = 0;
};

// --- The choice of the course

class AirTracksSelectionView final : public AerialSelectionView<PanelType::AirTracksSelection> {
    ENGINE_TYPE(AirTracksSelectionView)
public:
    // Fills in the text whether or not the course is finished; only the frame depends on
    // IsFinished. Fractions of a second are cut off, so a BestTime of 125.7 becomes 125 and is
    // shown as 02:05.
    void ShowTrack(int index, const AirTracks::TrackManager& track) {
        constexpr int FinishedTextID = 11404;
        const int seconds = int(track.BestTime);
        trackNameText->SetText(CourseTitle(index, track.TrackNameTextID));
        finishedFrame->SetActive(track.IsFinished);
        // The localized text is itself the format string: the line break is its first argument and
        // the time its second.
        trackFinishedText->SetText(
            engine::Format(LocalizationManager::GetLocalizedText(FinishedTextID), "\n",
                           engine::FormatFixed("{0:00}:{1:00}", seconds / 60 % 60, seconds % 60)));
    }

private:
    void OnRegisterInputs() override {
        AerialSelectionView::OnRegisterInputs();
        Bind(startButton, SelectItem);
        Bind(exitButton, Back);
        Bind(nextButton, NextItem);
        Bind(previousButton, PrevItem);
    }

    Button startButton, exitButton, nextButton, previousButton;
    Ref<engine::Sceneling> finishedFrame;
    Label trackNameText, trackFinishedText;
};

// Holds no selection of its own. The manager owns the index, and this controller only reports
// clicks and redraws when SelectionChanged arrives.
class AirTracksSelectionViewController final : public BaseController<AirTracksSelectionView> {
    ENGINE_TYPE(AirTracksSelectionViewController)
    using Messages = MessageID::AirTracks;

    void OnInitialize() override {
        BaseController::OnInitialize();
        view->NextItem = [this] { ServiceLocator::SendMessage(Messages::NextClicked, this); };
        view->PrevItem = [this] { ServiceLocator::SendMessage(Messages::PreviousClicked, this); };
        view->Back = [this] { ServiceLocator::SendMessage(Messages::ExitClicked, this); };
        // The game view comes up and the current presses are used up before StartClicked goes out,
        // because the manager answers that message by giving the player control again.
        view->SelectItem = [this] {
            viewsManager->ShowView(PanelType::Game);
            ServiceLocator::GetInput()->FinishPresses(); // the gamepad's start button is also its jump
            ServiceLocator::SendMessage(Messages::StartClicked, this);
        };
        ServiceLocator::SubscribeMessage(Messages::SelectionChanged, this,
                                         [this](const Payload& sender, const Payload&) {
                                             // The course is read from the sender, so
                                             // SelectionChanged has to be sent by the manager
                                             // itself, as SwitchTrack does.
                                             const auto game = sender.As<AirTracksGameManager>();
                                             view->ShowTrack(game->SelectedTrackID(), *game->CurrentTrack());
                                         });
    }
};

// --- The run

class AirTracksMiniGameView final : public AerialRunView<PanelType::AirTracksMinigame> {
    ENGINE_TYPE(AirTracksMiniGameView)
public:
    Action OnRespawnClick;

private:
    void OnInitialize() override {
        BaseView::OnInitialize();
        On(MessageID::AirTracks::ResetTime, [this] { ResetClock(false); });
        On(MessageID::AirTracks::StartCountingTime, [this] { ResetClock(true); });
        // The time is sent before the clock is reset, since the reset would lose the finishing
        // time that the manager is to store.
        On(MessageID::AirTracks::TrackFinished, [this] {
            ServiceLocator::SendMessage(MessageID::AirTracks::SaveTime, this, time);
            ResetClock(false);
        });
    }
    void OnShow(bool resume) override {
        AerialRunView::OnShow(resume);
        shared->vehicleControlButtons.SetActive(true);
    }
    void OnRegisterInputs() override {
        AerialRunView::OnRegisterInputs();
        Bind(respawnButton, OnRespawnClick);
        // Without an input object only the on-screen button respawns. The lambda looks up
        // OnRespawnClick at the press, so the controller may assign it after the inputs are
        // registered.
        if (m_input) inputs.OnClick(m_input->AirTracksRespawn, [this] { OnRespawnClick(); });
    }

    Button respawnButton;
};

// Turns the run's buttons into messages for the manager, and puts up the give-up question, the
// result and the checkpoint offer over the run.
class AirTracksMiniGameViewController final : public BaseController<AirTracksMiniGameView> {
    ENGINE_TYPE(AirTracksMiniGameViewController)
    using Messages = MessageID::AirTracks;
    using Offer = ResultWithRewardAdsViewContext;

    /// Every visit has its own; the service locator would keep the first.
    static Ref<AirTracksGameManager> Game() { return engine::Scenes::Find<AirTracksGameManager>(); }
    static const std::string& Text(int id) { return LocalizationManager::GetLocalizedText(id); }

    void OnInitialize() override {
        BaseController::OnInitialize();
        view->OnRespawnClick = [this] { ServiceLocator::SendMessage(Messages::Respawn, this); };
        view->OnExitClick = [this] {
            yesNoContext = AskToGiveUp(this, PanelType::AirTracksMinigame, [this] {
                // If the last checkpoint has been taken by the time the player answers yes, the
                // run's view just comes back. BackClicked would end an attempt that is already
                // complete.
                if (Game()->CurrentTrack()->AreAllTaken()) // the result is on its way
                    return void(viewsManager->ShowView(PanelType::AirTracksMinigame));
                // The ragdoll ends before BackClicked, because the manager answers that message by
                // moving the player and freezing his body.
                gameplayDirector->Player()->RagdollHelper()->SetRagdolled(false);
                ServiceLocator::SendMessage(Messages::BackClicked, this);
                viewsManager->ShowView(PanelType::AirTracksSelection);
            });
        };
        ServiceLocator::SubscribeMessage(Messages::TrackFinished, this,
                                         [this](const Payload&, const Payload&) { ShowResult(); });
        ServiceLocator::SubscribeMessage(Messages::ShowCheckpointSkip, this,
                                         [this](const Payload&, const Payload&) { OfferSkip(); });
    }

    // Fills in what both offers share. The callers add the callbacks and the flags that say
    // whether an advert or a free reward is allowed.
    static std::shared_ptr<Offer> MakeOffer(const std::string& adID, int titleID, int labelID, std::string reward) {
        const auto offer = std::make_shared<Offer>();
        offer->AdInGameID = adID;
        offer->CloseButtonText = Text(4179);
        offer->TitleText = Text(titleID);
        offer->RewardLabelText = Text(labelID);
        offer->RewardText = std::move(reward);
        return offer;
    }

    // Shows what the finish earned but doesn't pay it; OnCourseFinished in the manager does that.
    // Pay here is a second, equal payment for a completed advert: a reward of 500 comes to 1000 in
    // all, and the experience is added twice too.
    void ShowResult() {
        const int reward = Game()->MoneyReward();
        const std::string money = CurrencyTypeExt::GetFormatWithSymbol(CurrencyType::GameMoney, reward);
        const auto offer = MakeOffer(Game()->DoubleRewardAdInGameID(), 11407, 4034,
                                     engine::Format("{0}\n{1} XP", money, Game()->CurrentTrack()->ExperienceReward));
        // With no money to double, the advert isn't offered.
        offer->IsAllowedAd = offer->IsRewardWithoutAd = reward != 0;
        offer->OnClose = {this, [this](const Offer&) { ReturnToMenu(); }};
        offer->OnAdCompleted = {this, [this](AdsShowResultType ad, const Offer&) {
                                    if (ad == AdsShowResultType::Completed) Game()->Pay();
                                    // Runs whatever the advert's outcome, so a cancelled or failed
                                    // one still leads back to the menu, just without the second
                                    // payment.
                                    ReturnToMenu();
                                }};
        viewsManager->ShowView(PanelType::ResultWithRewardAds, offer);
    }

    /// Once the dialog has gone back to the screen that it came from.
    void ReturnToMenu() {
        // The lambda captures nothing and finds the game again when it runs, so it doesn't rely on
        // this controller's state.
        engine::Runlets::Later(*Game(), 0, [] { Game()->ReturnToMenu(); }, 0, true);
    }

    // Opens as a nested view, so the run stays underneath. No OnClose is set, because turning the
    // offer down changes nothing in the run.
    void OfferSkip() {
        const auto offer = MakeOffer(Game()->SkipCheckpointAdInGameID(), 11406, 11406, Text(11405));
        offer->IsRewardWithoutAd = false;
        offer->OnAdCompleted = {this, [this](AdsShowResultType ad, const Offer&) {
                                    // The manager answers CheckpointSkipped by moving the respawn
                                    // point on and putting the car there.
                                    if (ad == AdsShowResultType::Completed)
                                        ServiceLocator::SendMessage(Messages::CheckpointSkipped, this);
                                }};
        viewsManager->ShowNestedView(PanelType::ResultWithRewardAds, offer);
    }

    std::shared_ptr<YesNoViewContext> yesNoContext;
};

}

ENGINE_DESCRIBE(App::AerialMinigameSelectionView) {
    ENGINE_FIELD(exitButton);
    ENGINE_FIELD(minigameNameText);
    ENGINE_FIELD(minigameIcon);
    ENGINE_FIELD(nextMinigameButton);
    ENGINE_FIELD(previousMinigameButton);
    ENGINE_FIELD(selectMinigameButton);
}
ENGINE_DESCRIBE(App::AerialMinigameSelectionViewController) {
    // Registers the method under a name, so a rename has to keep this string in step with whoever
    // uses it.
    type.Operation("UnloadMinigame", &AerialMinigameSelectionViewController::UnloadMinigame);
}
ENGINE_DESCRIBE(App::AirTracksSelectionView) {
    ENGINE_FIELD(startButton);
    ENGINE_FIELD(exitButton);
    ENGINE_FIELD(nextButton);
    ENGINE_FIELD(previousButton);
    ENGINE_FIELD(finishedFrame);
    ENGINE_FIELD(trackNameText);
    ENGINE_FIELD(trackFinishedText);
}
ENGINE_DESCRIBE(App::AirTracksSelectionViewController) {}
ENGINE_DESCRIBE(App::AirTracksMiniGameView) {
    ENGINE_FIELD(respawnButton);
    // This field and timeText aren't declared in the view itself; they are inherited, and are
    // described here with the view's own button.
    ENGINE_FIELD(exitButton);
    ENGINE_FIELD(timeText);
}
ENGINE_DESCRIBE(App::AirTracksMiniGameViewController) {}
