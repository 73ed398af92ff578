// The fight club's main menu, the entrance screen and the offer to continue a tournament.
#include "activities/prison/screens/PrisonFightPopupManager.h"
#include "activities/prison/screens/PrisonFightScreen.h"
#include "engine/core/Describe.h"
#include "engine/ui/Text.h"
#include "foundation/app/gameplay/GameplayDirectorBase.h"
#include "foundation/app/loading/SceneLoadManager.h"
#include "foundation/gui/MvcApp.h"
#include "foundation/gui/ViewsManager.h"
#include "foundation/records/PortalData.h"
#include "foundation/services/ads/AdsUtils.h"

namespace App {

using engine::Button, engine::Ref;

class PrisonFightMainMenuView final : public PrisonFightView<PanelType::PrisonFightMainMenu> {
    ENGINE_TYPE(PrisonFightMainMenuView)
public:
    Ref<Button> tournamenntButton, quickFightButton, placeBetButton, exitButton;

private:
    // The buttons are enabled before one is selected, so the selection lands on one that can be
    // pressed. Confirm is not mapped, since on this screen it presses the selected button.
    void OnRegisterInputs() override {
        BaseView::OnRegisterInputs();
        SetInteractable(true);
        Map(m_input->No, exitButton);
        SelectFirst(quickFightButton);
    }
    /// Under a popup, the selection must not press them.
    void OnUnregisterInputs() override {
        BaseView::OnUnregisterInputs();
        SetInteractable(false);
    }
    // Affects the four buttons together; a new menu button has to be added to this list, or it
    // stays live under a popup.
    void SetInteractable(bool isOn) {
        for (const auto& button : {tournamenntButton, quickFightButton, placeBetButton, exitButton})
            button->SetInteractable(isOn);
    }
};

class PrisonFightMainMenuViewController final : public PrisonFightController<PrisonFightMainMenuView> {
    ENGINE_TYPE(PrisonFightMainMenuViewController)
    void OnInitialize() override {
        PrisonFightController::OnInitialize();
        view->tournamenntButton->Clicked().Add(this, [this] {
            // A tournament already entered continues at its bracket without another fee; otherwise
            // the popup asks for it.
            fightManager->EnteredTournament() ? Open(PanelType::PrisonFightTournament)
                                              : Popups()->ShowTournamentEnterPopup();
        });
        view->quickFightButton->Clicked().Add(this, [this] { Popups()->ShowQuickFightPopup(); });
        view->placeBetButton->Clicked().Add(this, [this] {
            // The fight is set up first, since the pre-fight screen reads its fighters while
            // opening. Nothing is paid yet: the stake is chosen and charged over there.
            fightManager->BetFight();
            Open(PanelType::PrisonFightPreFight);
        });
        view->exitButton->Clicked().Add(this, [this] {
            const DefaultReturnPortalData city(*app->GameplayDirector());
            // A refused load leaves the menu as it was, so the player can press again.
            if (!ServiceLocator::Get<SceneLoadManager>()->LoadScene(city, true)) return; // the club is still loading
            // Once the load is accepted, the menu stops listening and disappears, so a further
            // press cannot ask for a second load.
            view->UnregisterInputs(true);
            view->Sceneling()->SetActive(false);
        });
    }
    // A fresh show forgets where the last fight came from, while a resumed menu keeps it.
    void OnShow(bool resume) override {
        if (!resume) fightManager->CurrentFightSource = FightSource::Unknow;
    }
    // The buttons use the result at once, so this view's popup manager has to be a
    // `PrisonFightPopupManager`.
    Ref<PrisonFightPopupManager> Popups() const { return view->PopupManager().As<PrisonFightPopupManager>(); }
};

class PrisonFightEntranceView final : public PrisonFightView<PanelType::PrisonFightEntrance> {
    ENGINE_TYPE(PrisonFightEntranceView)
public:
    Ref<Button> skipButton;

private:
    // Either action skips the entrance, as there is nothing else to decide here.
    void OnRegisterInputs() override {
        BaseView::OnRegisterInputs();
        Map(m_input->Yes, skipButton);
        Map(m_input->No, skipButton);
    }
};

/// A bet is watched on this screen to its end.
class PrisonFightEntranceViewController final : public PrisonFightController<PrisonFightEntranceView> {
    ENGINE_TYPE(PrisonFightEntranceViewController)
    void OnInitialize() override {
        PrisonFightController::OnInitialize();
        view->skipButton->Clicked().Add(this, [this] { fightManager->SkipEntrance(); });
        // Needs its counterpart in `OnDeinitialize`, with the same message and method, or the
        // message would still be sent to a controller that is gone.
        ServiceLocator::SubscribeMessage(MessageID::PrisonFightClub::EntranceDone, this,
                                         &PrisonFightEntranceViewController::OnEntranceDone);
    }
    void OnDeinitialize() override {
        ServiceLocator::UnsubscribeMessage(MessageID::PrisonFightClub::EntranceDone, this,
                                           &PrisonFightEntranceViewController::OnEntranceDone);
    }
    // A previous bet may have left the button hidden, so it is brought back at each show.
    void OnShow(bool) override { view->skipButton->Sceneling()->SetActive(true); }
    // Reached when the entrance is over, played out or skipped. For a bet this screen stays and
    // just loses the button, as nothing is left to skip; in the other fights the game view takes
    // over and the player fights.
    void OnEntranceDone(const engine::Payload&, const engine::Payload&) {
        if (fightManager->CurrentFightSource == FightSource::Bet)
            view->skipButton->Sceneling()->SetActive(false);
        else
            viewsManager->ShowView(PanelType::Game);
        ServiceLocator::GetInput()->FinishPresses(); // the gamepad's skip button is also its jump
    }
};

// Offers an ad as the way to go on with a lost tournament. The view knows nothing of the
// tournament: it reports the two answers through callbacks and shows what `isAdAvailable` tells
// it.
class PrisonFightAdContinueView final : public BaseAnimatedView {
    ENGINE_TYPE(PrisonFightAdContinueView)
public:
    PanelType GetViewType() const override { return PanelType::PrisonFightAdContinue; }
    bool IgnoreEventSystem() const override { return true; }

    BoolVar isAdAvailable{false};
    // Set by the controller in `OnInitialize`. They must be filled before the inputs are
    // registered, since calling an empty `std::function` throws.
    std::function<void()> CloseClicked, WatchAd;

private:
    void OnRegisterInputs() override {
        BaseView::OnRegisterInputs();
        inputs.OnClick(buttonClose, CloseClicked);
        inputs.OnClick(m_input->No, CloseClicked);
        inputs.OnClick(buttonWatchAd, WatchAd);
        // The button is hidden while there is no ad, but the action still arrives, so it needs a
        // test of its own.
        inputs.OnClick(m_input->Yes, [this] {
            if (isAdAvailable.Value()) WatchAd();
        });
    }
    // Skips the work unless the availability has changed, then shows either the button or the
    // notice, not both.
    void OnRefresh(bool) override {
        if (!VarIsDirty(isAdAvailable)) return;
        buttonWatchAd->Sceneling()->SetActive(isAdAvailable.Value());
        textAdsUnavailable->Sceneling()->SetActive(!isAdAvailable.Value());
    }

    Ref<Button> buttonClose, buttonWatchAd;
    Ref<engine::Text> textAdsUnavailable;
};

class PrisonFightAdContinueViewController final
    : public BaseController<PrisonFightAdContinueView, PrisonFightAdSkipContext> {
    ENGINE_TYPE(PrisonFightAdContinueViewController)
    void OnInitialize() override {
        BaseController::OnInitialize();
        fightManager = ServiceLocator::Get<PrisonFightManager>();
        // Refusing ends the tournament: it is reset before the menu appears, so the menu's
        // tournament button asks for a new entry. A press during the delay does nothing.
        view->CloseClicked = [this] {
            if (input->IsInputDelayed()) return;
            fightManager->ResetTournament();
            context->Finish(false);
            viewsManager->ShowView(PanelType::PrisonFightMainMenu);
        };
        view->WatchAd = [this] {
            if (input->IsInputDelayed()) return;
            // The offer is used up before the context is told, so whatever follows from `Finish`
            // already sees that.
            fightManager->CanContinueViaAd = false;
            context->Finish(true);
            viewsManager->ShowView(PanelType::PrisonFightTournament);
        };
    }
    void OnShow(bool) override {
        input->SetInputDelay(0.5f); // whoever still fights would give the tournament up
        // Must be set before the first refresh and before either answer, as both use it without a
        // check.
        context = ServiceLocator::Get<PrisonFightAdSkipManager>();
    }
    void OnRefresh(bool) override {
        // Asked again at each refresh, so the button can appear while the screen is open, as soon
        // as an ad is ready.
        view->isAdAvailable.SetValue(AdsUtils::IsRewardedAdsEnabled() && context->IsAdAvailable());
    }

    // Declared here because this controller does not derive from `PrisonFightController`, which
    // holds one for the others.
    Ref<PrisonFightManager> fightManager;
};

}

ENGINE_DESCRIBE(App::PrisonFightMainMenuView) {
    ENGINE_FIELD(tournamenntButton);
    ENGINE_FIELD(quickFightButton);
    ENGINE_FIELD(placeBetButton);
    ENGINE_FIELD(exitButton);
}
ENGINE_DESCRIBE(App::PrisonFightMainMenuViewController) {}
ENGINE_DESCRIBE(App::PrisonFightEntranceView) { ENGINE_FIELD(skipButton); }
ENGINE_DESCRIBE(App::PrisonFightEntranceViewController) {}
// `isAdAvailable` and the callbacks are left out, as the controller supplies them at run time.
ENGINE_DESCRIBE(App::PrisonFightAdContinueView) {
    ENGINE_FIELD(buttonClose);
    ENGINE_FIELD(buttonWatchAd);
    ENGINE_FIELD(textAdsUnavailable);
}
ENGINE_DESCRIBE(App::PrisonFightAdContinueViewController) {}
