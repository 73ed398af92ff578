// The fight club's main menu, the entrance screen and the offer to continue a tournament.
#include "activities/prison/screens/PrisonFightPopupManager.h"
#include "activities/prison/screens/PrisonFightScreen.h"
#include "engine/core/Describe.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "foundation/app/gameplay/GameplayDirectorBase.h"
#include "foundation/app/loading/SceneLoadManager.h"
#include "foundation/gui/MvcApp.h"
#include "foundation/gui/ViewsManager.h"
#include "foundation/records/PortalData.h"
#include "foundation/save/CurrencyType.h"
#include "foundation/services/ads/AdsUtils.h"
#include "world/characters/damage/Health.h"

namespace App {

using engine::Button, engine::Ref;

class PrisonFightMainMenuView final : public PrisonFightView<PanelType::PrisonFightMainMenu> {
    ENGINE_TYPE(PrisonFightMainMenuView)
public:
    Ref<Button> tournamenntButton, quickFightButton, placeBetButton, exitButton;

private:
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
            if (fightManager->IsRoundLost())
                Open(PanelType::PrisonFightAdContinue);
            else if (fightManager->EnteredTournament())
                Open(PanelType::PrisonFightTournament);
            else
                Popups()->ShowTournamentEnterPopup();
        });
        view->quickFightButton->Clicked().Add(this, [this] { Popups()->ShowQuickFightPopup(); });
        view->placeBetButton->Clicked().Add(this, [this] {
            fightManager->BetFight();
            Open(PanelType::PrisonFightPreFight);
        });
        view->exitButton->Clicked().Add(this, [this] {
            ServiceLocator::Get<SceneLoadManager>()->LoadScene(DefaultReturnPortalData(*app->GameplayDirector()), true);
            view->UnregisterInputs(true);
            view->Sceneling()->SetActive(false);
        });
    }
    void OnShow(bool resume) override {
        if (resume) return;
        fightManager->CurrentFightSource = FightSource::Unknow;
        if (std::exchange(fightManager->IsChoosingAgain, false)) StartRunlet(ChooseAgain());
    }
    /// Once the menu has its inputs, which the choice takes over.
    engine::Runlet ChooseAgain() {
        co_await engine::NextFrame();
        Popups()->ShowQuickFightPopup();
    }
    Ref<PrisonFightPopupManager> Popups() const { return view->PopupManager().As<PrisonFightPopupManager>(); }
};

/// A team in a fight that is watched: its names, its condition, and the prize if the money is on it.
class PrisonFightCorner final : public engine::Component {
    ENGINE_TYPE(PrisonFightCorner)
public:
    void Show(const PrisonFightManager::Fighters& team, int prize) {
        std::string names;
        float health = 0;
        for (const auto& fighter : team) {
            names += (names.empty() ? "" : ", ") + fighter->Stats.Name;
            health += fighter->Health->GetCurrentHealth() / float(team.Count());
        }
        m_Names->SetText(names);
        m_Health->SetFillAmount(health);
        m_Prize->SetText(prize > 0 ? GetFormatWithSymbol(CurrencyType::GameMoney, prize) : "");
    }

private:
    Ref<engine::Text> m_Names, m_Prize;
    Ref<engine::Image> m_Health;
};

class PrisonFightEntranceView final : public PrisonFightView<PanelType::PrisonFightEntrance> {
    ENGINE_TYPE(PrisonFightEntranceView)
public:
    Ref<Button> skipButton, leaveButton;
    Ref<PrisonFightCorner> m_Left, m_Right;

    /// The entrance can be skipped, the fight after it left.
    void ShowButtons(bool isEntering, bool isWatching) {
        skipButton->Sceneling()->SetActive(isEntering);
        leaveButton->Sceneling()->SetActive(isWatching);
        for (const auto& corner : {m_Left, m_Right}) corner->Sceneling()->SetActive(isWatching);
    }

private:
    void OnRegisterInputs() override {
        BaseView::OnRegisterInputs();
        Map(m_input->Yes, skipButton);
        inputs.OnClick(m_input->No,
                       [this] { (leaveButton->Sceneling()->IsActive() ? leaveButton : skipButton)->Click(); });
    }
};

/// A bet is watched on this screen to its end.
class PrisonFightEntranceViewController final : public PrisonFightController<PrisonFightEntranceView> {
    ENGINE_TYPE(PrisonFightEntranceViewController)
    void OnInitialize() override {
        PrisonFightController::OnInitialize();
        view->skipButton->Clicked().Add(this, [this] { fightManager->SkipEntrance(); });
        view->leaveButton->Clicked().Add(this, [this] { fightManager->ShowPauseFightMenu(); });
        ServiceLocator::SubscribeMessage(MessageID::PrisonFightClub::EntranceDone, this,
                                         &PrisonFightEntranceViewController::OnEntranceDone);
    }
    void OnDeinitialize() override {
        ServiceLocator::UnsubscribeMessage(MessageID::PrisonFightClub::EntranceDone, this,
                                           &PrisonFightEntranceViewController::OnEntranceDone);
    }
    void OnShow(bool) override { view->ShowButtons(!fightManager->IsFighting, fightManager->IsFighting); }
    void OnRefresh(bool) override {
        if (fightManager->CurrentFightSource != FightSource::Bet) return;
        const int prize = 2 * fightManager->PaidStake();
        view->m_Left->Show(fightManager->LeftSideFighters(), fightManager->BettedLeftTeam ? prize : 0);
        view->m_Right->Show(fightManager->RightSideFighters(), fightManager->BettedLeftTeam ? 0 : prize);
    }
    void OnEntranceDone(const engine::Payload&, const engine::Payload&) {
        if (fightManager->CurrentFightSource == FightSource::Bet)
            view->ShowButtons(false, true);
        else
            viewsManager->ShowView(PanelType::Game);
        ServiceLocator::GetInput()->FinishPresses(); // the gamepad's skip button is also its jump
    }
};

class PrisonFightAdContinueView final : public BaseAnimatedView {
    ENGINE_TYPE(PrisonFightAdContinueView)
public:
    PanelType GetViewType() const override { return PanelType::PrisonFightAdContinue; }
    bool IgnoreEventSystem() const override { return true; }

    BoolVar isAdAvailable{false};
    std::function<void()> CloseClicked, WatchAd;

private:
    void OnRegisterInputs() override {
        BaseView::OnRegisterInputs();
        inputs.OnClick(buttonClose, CloseClicked);
        inputs.OnClick(m_input->No, CloseClicked);
        inputs.OnClick(buttonWatchAd, WatchAd);
        inputs.OnClick(m_input->Yes, [this] {
            if (isAdAvailable.Value()) WatchAd();
        });
    }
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
        view->CloseClicked = [this] {
            fightManager->ResetTournament();
            context->Finish(false);
            viewsManager->ShowView(PanelType::PrisonFightMainMenu);
        };
        view->WatchAd = [this] {
            fightManager->RepeatRound();
            context->Finish(true);
            viewsManager->ShowView(PanelType::PrisonFightTournament);
        };
    }
    void OnShow(bool) override { context = ServiceLocator::Get<PrisonFightAdSkipManager>(); }
    void OnRefresh(bool) override {
        view->isAdAvailable.SetValue(AdsUtils::IsRewardedAdsEnabled() && context->IsAdAvailable());
    }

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
ENGINE_DESCRIBE(App::PrisonFightCorner) {
    ENGINE_FIELD(m_Names);
    ENGINE_FIELD(m_Prize);
    ENGINE_FIELD(m_Health);
}
ENGINE_DESCRIBE(App::PrisonFightEntranceView) {
    ENGINE_FIELD(skipButton);
    ENGINE_FIELD(leaveButton);
    ENGINE_FIELD(m_Left);
    ENGINE_FIELD(m_Right);
}
ENGINE_DESCRIBE(App::PrisonFightEntranceViewController) {}
ENGINE_DESCRIBE(App::PrisonFightAdContinueView) {
    ENGINE_FIELD(buttonClose);
    ENGINE_FIELD(buttonWatchAd);
    ENGINE_FIELD(textAdsUnavailable);
}
ENGINE_DESCRIBE(App::PrisonFightAdContinueViewController) {}
