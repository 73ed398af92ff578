/*
 * Runs the main menu: the play button, the title and the question whether to leave the game. The
 * view forwards the play button and the Pause action through two callbacks that the controller
 * fills in OnInitialize. Play leads to the tutorial, to the choice of a city or straight into the
 * game. The controller is itself the context of the city screen, so the chosen scene comes back to
 * its Teleport. Leaving goes through a dialog whose result arrives later in OnLeaveGameResult.
 */
#include "activities/quests/TutorialServiceManager.h"
#include "engine/core/Describe.h"
#include "engine/loop/Loop.h"
#include "engine/ui/Selectable.h"
#include "engine/ui/Text.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/loading/SceneLoadManager.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/scene/SceneBase.h"
#include "foundation/gui/CanvasScalerModifierService.h"
#include "foundation/gui/MvcApp.h"
#include "foundation/gui/ViewsManager.h"
#include "foundation/gui/contexts/DialogContextBase.h"
#include "foundation/input/InputActions.h"
#include "foundation/settings/IGameConfig.h"
#include "world/gui/BaseController.h"
#include "world/interaction/ActivityContexts.h"
#include "world/player/camera/CameraManager.h"

namespace App {

using engine::Ref;

class MainMenuView final : public BaseView {
    ENGINE_TYPE(MainMenuView)
public:
    PanelType GetViewType() const override { return PanelType::MainMenu; }
    bool IsGameplayView() const override { return true; }

    StringVar title{""};
    std::function<void()> OnButtonPlayClicked, OnBack;

private:
    void OnInitialize() override {
        BaseView::OnInitialize();
        // Found by its name in the scene, so the object must keep the name and carry a Button. The
        // result of FindDeep is used without a check.
        buttonPlayGame = Sceneling()->FindDeep("PlayGameButton")->FindComponent<engine::Button>();
        const auto padding = otherButtons->FindDeep("Padding");
        if (!padding) return;
        engine::List<Ref<engine::Button>> buttons;
        otherButtons->FindAllInChildren(buttons, true);
        // The spacer makes sense just with an even number of buttons, where it can have as many on
        // either side: with 4 buttons it moves to index 2, after the first two. With 5 there is no
        // middle gap, so it is hidden, as it is whenever a CanvasScalerModifierService exists.
        if (buttons.Count() % 2 || CanvasScalerModifierService::Instance())
            padding->SetActive(false);
        else
            padding->SetSiblingIndex(buttons.Count() / 2);
    }
    void OnShow(bool resume) override {
        BaseView::OnShow(resume);
        shared->scoreSnippet.SetActive(true);
        SelectFirst(buttonPlayGame);
    }
    void OnRegisterInputs() override {
        BaseView::OnRegisterInputs();
        inputs.OnClick(buttonPlayGame, OnButtonPlayClicked);
        inputs.OnClick(m_input->Pause, OnBack);
    }
    void OnRefresh(bool) override {
        if (VarIsDirty(title)) textTitle->SetText(title.Value());
    }

    Ref<engine::Text> textTitle;
    Ref<engine::Sceneling> otherButtons; ///< a spacer called "Padding" is moved to the middle of them
    Ref<engine::Button> buttonPlayGame;
};

class MainMenuViewController final : public BaseController<MainMenuView>, public ICityTeleportContext {
    ENGINE_TYPE(MainMenuViewController)
public:
    void Teleport(const std::string& sceneID) override { app->SceneLoadManager()->LoadScene(sceneID); }

private:
    const IGameConfig& Config() const { return *app->Scene()->GameData()->GameConfig(); }

    void OnInitialize() override {
        BaseController::OnInitialize();
        // One context serves all showings of the dialog, so the handler is added once here and not
        // at each question.
        leaveGameContext = std::make_shared<YesNoViewContext>();
        leaveGameContext->OnViewResult.Add(this, &MainMenuViewController::OnLeaveGameResult);
        view->OnButtonPlayClicked = [this] { OnPlayGameClicked(); };
        view->OnBack = [this] { ShowLeaveGameDialog(); };
    }
    void OnShow(bool) override {
        ServiceLocator::Get<CameraManager>()->SetMenuCamera();
        view->title.SetValue(Config().TitleName());
    }

    void OnPlayGameClicked() {
        // The order decides: a tutorial comes before any choice of city. After it, 2 cities or
        // more open the selection, while 1 or none loads the game directly.
        if (TutorialServiceManager::IsTutorial(app->GameplayDirector()))
            app->SceneLoadManager()->LoadTutorialGame();
        else if (Config().Cities().Count() > 1)
            viewsManager->ShowView(PanelType::CitySelection, this);
        else
            app->SceneLoadManager()->LoadGame();
    }
    void ShowLeaveGameDialog() {
        leaveGameContext->SetMessage(1018);
        ServiceLocator::SendMessage(MessageID::DialogView::ShowDialogView, this, leaveGameContext);
    }
    void OnLeaveGameResult() {
        // Any result other than Yes leaves the menu as it is.
        if (leaveGameContext->Result == DialogResult::Yes) engine::Loop::Quit();
    }

    std::shared_ptr<YesNoViewContext> leaveGameContext;
};

}

ENGINE_DESCRIBE(App::MainMenuView) {
    ENGINE_FIELD(textTitle);
    ENGINE_FIELD(otherButtons);
}
ENGINE_DESCRIBE(App::MainMenuViewController) {
    // The method is registered under this string, so whoever calls it by name depends on the
    // spelling.
    type.Operation("ShowLeaveGameDialog", &App::MainMenuViewController::ShowLeaveGameDialog);
}
