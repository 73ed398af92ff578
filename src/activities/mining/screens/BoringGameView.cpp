/*
 * Runs the screen shown while the player is in the mine and offers him a tutorial page. A message
 * carries the page's id to the controller, which stores it and sets IsTutorialAvailable; the view
 * shows its button from that flag, and a press sends the id on to open the page. The controller
 * listens from OnInitialize to OnDeinitialize, so a page offered while the HUD is hidden is kept,
 * and its hint can appear at the next OnShow.
 */
#include "activities/mining/BoringMiniMap.h"
#include "activities/quests/TutorialManager.h"
#include "engine/core/Describe.h"
#include "engine/ui/Selectable.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/gui/PanelType.h"
#include "foundation/gui/SharedGui.h"
#include "foundation/gui/hints/HintsBarManager.h"
#include "foundation/input/InputActions.h"
#include "foundation/input/InputModeProvider.h"
#include "world/gui/BaseController.h"
#include "world/gui/GameViewBase.h"
#include "world/player/camera/CameraManager.h"

namespace App {

using engine::Payload;

/// The HUD in the mine: its map, and a button that reopens the tutorial's current page.
class BoringGameView final : public GameViewBase {
    ENGINE_TYPE(BoringGameView)
public:
    PanelType GetViewType() const override { return PanelType::BoringGame; }
    bool IsAllowedBossHealthBar() const override { return false; }
    bool LockingCursor() const override { return true; }

    BoolVar IsTutorialAvailable{false};
    std::function<void()> OnActivateTutorialButton;

private:
    void OnInitialize() override {
        GameViewBase::OnInitialize();
        boringMiniMap = ServiceLocator::Get<BoringMiniMap>();
    }
    void OnShow(bool resume) override {
        GameViewBase::OnShow(resume);
        // Placed after the base call so that these choices have the last word on the shared
        // controls.
        shared->crosshair.SetActive(false);
        shared->pauseButton.SetActive(false);
        shared->scoreSnippet.SetActive(InputModeProvider::IsMobilePlatform());
        shared->leftJoystick.SetActive(true);
        // The map is a service outside this view, so it has to be shown and hidden along with it
        // by hand.
        boringMiniMap->Sceneling()->SetActive(true);
    }
    void OnHide(bool suspend) override {
        GameViewBase::OnHide(suspend);
        boringMiniMap->Sceneling()->SetActive(false);
    }
    void OnRefresh(bool force) override {
        GameViewBase::OnRefresh(force);
        if (VarIsDirty(IsTutorialAvailable)) m_ButtonTutorial->Sceneling()->SetActive(IsTutorialAvailable.Value());
    }
    void OnRegisterInputs() override {
        GameViewBase::OnRegisterInputs();
        inputs.OnClick(m_ButtonTutorial, OnActivateTutorialButton);
        inputs.OnClick(m_input->BoringTutorial, OnActivateTutorialButton);
    }

    engine::Ref<engine::Button> m_ButtonTutorial;
    engine::Ref<BoringMiniMap> boringMiniMap;
};

// Holds the page on offer and keeps the button and the hint bar in step with it.
class BoringGameController final : public GameViewBaseController<BoringGameView> {
    ENGINE_TYPE(BoringGameController)
private:
    void OnInitialize() override {
        GameViewBaseController::OnInitialize();
        m_tutorialHint.InputActionName = "BoringTutorial";
        m_tutorialHint.UseCustomLocalizationID = true;
        m_tutorialHint.CustomLocalizationID = 23432;
        view->OnActivateTutorialButton = [this] { OnClickTutorialButton(); };
        ServiceLocator::SubscribeMessage(MessageID::BoringGame::ActivateTutorialButton, this,
                                         &BoringGameController::OnActivateTutorialButton);
        gameplayDirector->CameraManager()->SetPlayerCamera();
        vars->crimeStarCount.SetValue(0); // no police writes it here, and the screen of his flight shows it
    }
    void OnDeinitialize() override {
        // Takes the same arguments as the subscription; left out, the message could still reach a
        // controller that is gone.
        ServiceLocator::UnsubscribeMessage(MessageID::BoringGame::ActivateTutorialButton, this,
                                           &BoringGameController::OnActivateTutorialButton);
    }
    void OnShow(bool resume) override {
        GameViewBaseController::OnShow(resume);
        RefreshTutorialHint(true);
    }
    void OnHide(bool) override {
        ServiceLocator::SendMessage(MessageID::Tutorials::CloseTutorialView, this);
        RefreshTutorialHint(false); // in the menus its gamepad button means something else
    }
    void OnActivateTutorialButton(const Payload&, const Payload& data) {
        // A payload without a string gives an empty id, which withdraws the offer.
        m_TutorialID = data.ValueOr(std::string());
        view->IsTutorialAvailable.SetValue(!m_TutorialID.empty());
        // The message may come while the HUD is hidden, and then the hint must wait for OnShow.
        RefreshTutorialHint(view->IsActiveAndEnabled());
    }
    void RefreshTutorialHint(bool isHudShown) const {
        const auto hints = ServiceLocator::Get<HintsBarManager>(false);
        if (!hints) return;
        // Removed before it is added again, so repeated calls do not stack the same hint.
        hints->RemoveHint(TargetHintBar::Top, m_tutorialHint);
        // A page the player has already seen keeps its button but no longer gets a hint.
        if (isHudShown && !m_TutorialID.empty() &&
            !ServiceLocator::Get<TutorialManager>()->WasAlreadyShown(m_TutorialID))
            hints->AddHint(TargetHintBar::Top, m_tutorialHint);
    }
    void OnClickTutorialButton() {
        // The input action is bound even while the button is hidden, so a press can come with no
        // page on offer.
        if (!m_TutorialID.empty())
            ServiceLocator::SendMessage(MessageID::Tutorials::ShowTutorialView, this, m_TutorialID);
    }

    std::string m_TutorialID; ///< of the page on offer; empty for none
    HintDefinition m_tutorialHint;
};

}

ENGINE_DESCRIBE(App::BoringGameView) { ENGINE_FIELD(m_ButtonTutorial); }
ENGINE_DESCRIBE(App::BoringGameController) {}
