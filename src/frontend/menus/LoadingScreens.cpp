/*
 * Holds two screens that accompany loading and a component that clears a loading object away. The
 * loading screen is fed by its controller, which passes on the progress of the context at refresh,
 * and the view redraws when that value has changed. The downloader first shows instructions with
 * the download size, then swaps them for a download control and pages of the guide. In both, the
 * controller writes variables and the view reacts to the dirty ones, so widgets of the view are
 * changed in its OnRefresh.
 */
#include "engine/core/Describe.h"
#include "engine/core/Text.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Image.h"
#include "engine/ui/Selectable.h"
#include "engine/ui/Text.h"
#include "foundation/app/loading/AssetDownloaderControl.h"
#include "foundation/app/loading/AssetPackManager.h"
#include "foundation/app/scene/SceneBase.h"
#include "foundation/gui/MvcApp.h"
#include "foundation/gui/PanelType.h"
#include "foundation/gui/ViewsManager.h"
#include "foundation/gui/contexts/ScreenContexts.h"
#include "foundation/gui/controls/PlayersGuideControl.h"
#include "foundation/input/InputActions.h"
#include "foundation/settings/IGameConfig.h"
#include "world/gui/BaseController.h"

namespace App {

using engine::Ref;

/// The progress of a load that a feature runs by itself, with pages of the guide.
class LoadingView final : public BaseView {
    ENGINE_TYPE(LoadingView)
public:
    PanelType GetViewType() const override { return PanelType::LoadingScreen; }
    bool IsGameplayView() const override { return true; }

    App::GameTitle GameTitle{};
    FloatVar Progress{0};

private:
    void OnInitialize() override {
        BaseView::OnInitialize();
        guideControl = FindInChildren<PlayersGuideControl>(true);
        // GameTitle must be set before this runs, because the guide is given the value held at
        // this moment. The controller sets it in its own OnInitialize.
        guideControl->Initialize(GameTitle);
    }
    void OnShow(bool resume) override {
        BaseView::OnShow(resume);
        guideControl->Show();
    }
    void OnHide(bool) override { guideControl->Hide(); }
    void OnRefresh(bool) override {
        // Bar and label depend on this one value, so an unchanged progress costs no new text.
        if (!VarIsDirty(Progress)) return;
        imageProgress->SetFillAmount(Progress.Value());
        // The progress is a fraction, written as a whole percentage: 0.42 fills 42 hundredths of
        // the bar and reads as 42 percent.
        textProgress->SetText(engine::Format("{0:P0}", Progress.Value()));
    }

    Ref<engine::Image> imageProgress;
    Ref<engine::Text> textProgress;
    Ref<PlayersGuideControl> guideControl;
};

class LoadingViewController final : public BaseController<LoadingView, ISceneLoadingContext> {
    ENGINE_TYPE(LoadingViewController)
private:
    void OnInitialize() override { view->GameTitle = app->Scene()->GameData()->GameConfig()->GameTitle(); }
    void OnRefresh(bool) override {
        // The context can be empty. The view then keeps the last progress it was given.
        if (context) view->Progress.SetValue(context->Progress());
    }
};

/// Offers optional asset packs and downloads them.
class AssetDownloaderView final : public BaseView {
    ENGINE_TYPE(AssetDownloaderView)
public:
    PanelType GetViewType() const override { return PanelType::AssetDownloader; }
    bool IsGameplayView() const override { return false; }
    bool IgnoreEventSystem() const override { return true; }

    // Also serves as the state of the dialog: true while it waits for an answer, false once the
    // download has been started. The controller reads it to ignore further presses.
    BoolVar ShowInsturctions{true};
    StringVar Text{""};
    std::function<void()> OnDownloadClick, OnCloseClick;

private:
    void OnRefresh(bool) override {
        if (VarIsDirty(ShowInsturctions)) m_Instructions->SetActive(ShowInsturctions.Value());
        if (VarIsDirty(Text)) m_Text->SetText(Text.Value());
    }
    void OnRegisterInputs() override {
        BaseView::OnRegisterInputs();
        // The key action and the button share one callback, so both ways lead through the same
        // checks in the controller. The same holds for closing.
        inputs.OnClick(m_input->Yes, OnDownloadClick);
        inputs.OnClick(m_ButtonDownload, OnDownloadClick);
        inputs.OnClick(m_input->No, OnCloseClick);
        inputs.OnClick(m_ButtonClose, OnCloseClick);
    }

    Ref<engine::Sceneling> m_Instructions;
    Ref<engine::Text> m_Text;
    Ref<engine::Button> m_ButtonDownload, m_ButtonClose;
};

class AssetDownloaderViewController final : public BaseController<AssetDownloaderView, IAssetPackRequest> {
    ENGINE_TYPE(AssetDownloaderViewController)
private:
    void OnInitialize() override {
        m_Guide->Initialize(app->Scene()->GameData()->GameConfig()->GameTitle());
        view->OnDownloadClick = [this] { OnStartDownloadClick(); };
        view->OnCloseClick = [this] { viewsManager->BackNestedView(); };
    }

    void OnShow(bool) override {
        view->ShowInsturctions.SetValue(true);
        // The control gets the same callback as the close button, so closing from either place
        // leaves the screen the same way.
        m_Control->SetClose(view->OnCloseClick);
        // The guide is on screen just while a download runs: the start shows it, and both an error
        // and the completion hide it.
        m_Control->SetDownloadStarted([this] { m_Guide->Show(nullptr, false); });
        m_Control->SetDownloadError([this] { m_Guide->Hide(); });
        m_Control->SetDownloadCompleted([this](const AssetPackList&) { m_Guide->Hide(); });
        // The control stays inactive until the player agrees. OnStartDownloadClick switches it on.
        m_Control->Sceneling()->SetActive(false);
        m_Guide->Hide();
        AssetPackManager::GetOrCreateInstance()->GetOptionalAssetPacks(m_AssetPacks);
        // Keeps the packs that are both optional and asked for. With A, B and C optional and a
        // request for B and D, B alone remains, and D is not added. The size text below must come
        // after this step, or it would count packs that are not going to be downloaded.
        m_AssetPacks.RemoveAll(
            [&](const auto& pack) { return !context->AssetPacks().Contains(pack->AssetPackName()); });
        std::string logText;
        view->Text.SetValue(AssetPacksUtils::GetDownloadSizeText(m_AssetPacks, logText));
    }

    void OnHide(bool) override {
        m_Control->SetClose({});
        m_Control->SetDownloadCompleted({});
        m_Guide->Hide();
        // The packs belong to one request. The next OnShow collects them anew for its own context.
        m_AssetPacks.Clear();
    }

    void OnStartDownloadClick() {
        if (!view->ShowInsturctions.Value()) return; // the key still works while the download runs
        // Set before the download begins, so that a repeated press stops at the check above. It
        // stays false until the next OnShow.
        view->ShowInsturctions.SetValue(false);
        // The control has to be active before Download is called on it, since OnShow left it
        // switched off.
        m_Control->Sceneling()->SetActive(true);
        m_Control->Download(m_AssetPacks);
    }

    Ref<PlayersGuideControl> m_Guide;
    Ref<AssetDownloaderControl> m_Control;
    AssetPackList m_AssetPacks;
};

/// Switches its object off two seconds after a scene has loaded.
class LoadingSceneWait final : public engine::Component {
    ENGINE_TYPE(LoadingSceneWait)
private:
    // AddUnique keeps one subscription for this object, and OnObjectDisabled removes it, so scenes
    // that load while the object is off do not start the wait.
    void OnObjectEnabled() override { engine::Scenes::Loaded().AddUnique(this, &LoadingSceneWait::OnSceneLoaded); }
    void OnObjectDisabled() override { engine::Scenes::Loaded().RemoveAll(this); }
    void OnSceneLoaded() { StartRunlet(Disable()); }
    engine::Runlet Disable() {
        co_await engine::RealSeconds(2); // a paused screen may cover it
        Sceneling()->SetActive(false);
    }
};

}

// guideControl is not listed, because OnInitialize finds it among the children.
ENGINE_DESCRIBE(App::LoadingView) {
    ENGINE_FIELD(imageProgress);
    ENGINE_FIELD(textProgress);
}
ENGINE_DESCRIBE(App::LoadingViewController) {}
ENGINE_DESCRIBE(App::AssetDownloaderView) {
    ENGINE_FIELD(m_Instructions);
    ENGINE_FIELD(m_Text);
    ENGINE_FIELD(m_ButtonDownload);
    ENGINE_FIELD(m_ButtonClose);
}
ENGINE_DESCRIBE(App::AssetDownloaderViewController) {
    ENGINE_FIELD(m_Guide);
    ENGINE_FIELD(m_Control);
}
ENGINE_DESCRIBE(App::LoadingSceneWait) {}
