/*
 * Shows the player's guide, with the game's own pages or with those that a context brings. The
 * controller sets the title and the close action on initialization and the pages on each show; the
 * view passes them on to PlayersGuideControl. Its values have to be in place before the view's
 * matching step, which uses them at once.
 */
#include "app/scene/SceneBase.h"
#include "engine/core/Describe.h"
#include "engine/ui/Selectable.h"
#include "gui/BaseController.h"
#include "gui/MvcApp.h"
#include "gui/ViewsManager.h"
#include "gui/controls/PlayersGuideControl.h"
#include "gui/menus/ScreenContexts.h"
#include "input/InputActions.h"
#include "save/SaveEntities.h"
#include "settings/IGameConfig.h"

namespace App {

class PlayersGuideView final : public BaseView {
    ENGINE_TYPE(PlayersGuideView)
public:
    PanelType GetViewType() const override { return PanelType::PlayersGuide; }
    bool IsGameplayView() const override { return false; }

    std::optional<PlayersGuideControl::PageList> Data; ///< nothing for the game's own pages
    App::GameTitle GameTitle{};
    std::function<void()> OnClose;

private:
    void OnInitialize() override {
        BaseView::OnInitialize();
        control = FindInChildren<PlayersGuideControl>(true);
        control->Initialize(GameTitle);
    }
    void OnShow(bool resume) override {
        BaseView::OnShow(resume);
        // A null pointer asks for the game's own pages.
        control->Show(Data ? &*Data : nullptr, false);
    }
    void OnHide(bool) override { control->Hide(); }
    void OnRegisterInputs() override {
        BaseView::OnRegisterInputs();
        // Button and No input share one action, which must be set before the inputs are
        // registered.
        inputs.OnClick(buttonClose, OnClose);
        inputs.OnClick(m_input->No, OnClose);
    }

    engine::Ref<engine::Button> buttonClose;
    engine::Ref<PlayersGuideControl> control;
};

class PlayersGuideViewController final : public BaseController<PlayersGuideView, IPlayersGuideContext> {
    ENGINE_TYPE(PlayersGuideViewController)
private:
    void OnInitialize() override {
        view->OnClose = [this] { viewsManager->ShowLastGameplayView(); };
        view->GameTitle = app->Scene()->GameData()->GameConfig()->GameTitle();
    }
    void OnShow(bool) override {
        view->Data = context ? std::optional(context->Pages()) : std::nullopt;
        // A minor guide does not count as having read the main one, so the saved flag is left
        // alone.
        if (context && context->IsMinorGuide()) return;
        SettingsSaveEntity& options = app->Scene()->Saves()->settingsSave;
        options.isPlayersGuideRead = true;
        options.Save();
    }
};

}

ENGINE_DESCRIBE(App::PlayersGuideView) { ENGINE_FIELD(buttonClose); }
ENGINE_DESCRIBE(App::PlayersGuideViewController) {}
