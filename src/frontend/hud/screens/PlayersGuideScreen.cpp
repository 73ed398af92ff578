/*
 * Shows the players' guide, either with pages handed over in a context or with the game's own. The
 * controller puts the game title and the pages into the view, which passes them to the guide
 * control. It must do so before the view's matching step runs, because the view reads the title
 * once on initialization and the pages on each showing. Closing returns to the last gameplay view.
 */
#include "engine/core/Describe.h"
#include "engine/ui/Selectable.h"
#include "foundation/app/scene/SceneBase.h"
#include "foundation/gui/MvcApp.h"
#include "foundation/gui/PanelType.h"
#include "foundation/gui/ViewsManager.h"
#include "foundation/gui/contexts/ScreenContexts.h"
#include "foundation/gui/controls/PlayersGuideControl.h"
#include "foundation/input/InputActions.h"
#include "foundation/save/SaveEntities.h"
#include "foundation/settings/IGameConfig.h"
#include "world/gui/BaseController.h"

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
        // The pointer leads into the view's own Data, so the list outlives this call. A context
        // with an empty list still passes a list, not null.
        control->Show(Data ? &*Data : nullptr, false);
    }
    void OnHide(bool) override { control->Hide(); }
    void OnRegisterInputs() override {
        BaseView::OnRegisterInputs();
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
        // Assigned on every showing, so that pages from an earlier context do not stay for a
        // showing without one.
        view->Data = context ? std::optional(context->Pages()) : std::nullopt;
        // A minor guide leaves the read flag alone. Opening the guide without a context does set
        // it, and saves at once.
        if (context && context->IsMinorGuide()) return;
        SettingsSaveEntity& options = app->Scene()->Saves()->settingsSave;
        options.isPlayersGuideRead = true;
        options.Save();
    }
};

}

ENGINE_DESCRIBE(App::PlayersGuideView) { ENGINE_FIELD(buttonClose); }
ENGINE_DESCRIBE(App::PlayersGuideViewController) {}
