#pragma once
#include "engine/core/List.h"
#include "engine/math/Vector.h"
#include "engine/scene/Component.h"
#include "foundation/gui/IView.h"

namespace engine {
class CanvasScaler;
}

namespace App {

class AdvertisementProvider;
class AudioSourcePauseManager;
class InputHelperManager;
class SharedGuiManager;

/// What waits until a screen's hook has returned.
enum class ViewsManagerAction : int32_t { None, Show, ShowLastGameplay, ShowNested, BackNested };

/// Switches screens: one is active at most, and under it may lie others that it will return to. The world stands still
/// behind everything but gameplay screens. What a screen asks for from one of its own hooks happens right after that
/// hook; only the last request counts.
class ViewsManager : public engine::Component {
    ENGINE_TYPE(ViewsManager)
public:
    static constexpr float PausedTimeScale = 0.0001f;

    ViewsManager();
    ~ViewsManager() override;
    void Initialize(const engine::Ref<IMvcApp>& app, const engine::List<engine::Ref<IView>>& newViews,
                    const engine::Ref<GlobalVars>& vars);
    void Deinitialize();
    /// From now on no controller is called.
    void SetUncontrolledMode() { uncontrolledMode = true; }
    virtual void SetCanvasScaler();

    /// Shows a screen in place of the active one and forgets those below; its controller is handed the context. False
    /// when it is already there.
    bool ShowView(PanelType type, const engine::Payload& context = {}, bool isIgnorePostponed = false);
    /// On top of the active one, which waits for `BackNestedView`.
    bool ShowNestedView(PanelType type, const engine::Payload& context = {});
    bool BackNestedView();
    bool ShowLastGameplayView();
    /// What the first screen was shown for is over: whatever lies over it leads back to the second one.
    void ReplaceCoveredView(PanelType ended, PanelType next);
    /// Every frame, after its ticks.
    void LateUpdateCall();

    PanelType DefaultViewType() const { return defaultViewType; }
    /// Nothing when there is none of this type.
    engine::Ref<IView> GetView(PanelType type) const;
    const engine::Ref<IView>& GetActiveView() const { return activeView; }
    const engine::Ref<IView>& ActiveView() const { return activeView; }
    const engine::List<engine::Ref<IView>>& GetViews() const { return views; }
    bool CompareActiveViewType(PanelType type) const { return type == activeViewType; }
    /// The one that was covered last; `Unknown` without any.
    PanelType GetFirstNestedView() const { return stackedViewTypes.IsEmpty() ? PanelType{} : stackedViewTypes.Last(); }
    const engine::Ref<App::AdvertisementProvider>& AdvertisementProvider() const { return m_AdvertisementProvider; }
    /// Restores the active screen's time scale, after a temporary change.
    void RefreshTimeScale() const;

protected:
    engine::Ref<engine::CanvasScaler> m_CanvasScaler;

private:
    void FitCanvas();
    engine::Ref<IView> ViewFor(PanelType type);
    void ShowViewInternal(const engine::Ref<IView>& view, const engine::Payload& context, bool onlyResume);
    void LeaveActive(void (IViewController::*leaveController)(), void (IView::*leaveView)());
    bool Postpone(ViewsManagerAction action);
    bool CommitPostponedAction();
    void SetAudioSource(bool isGameplay);
    void RequestCloudSave();
    bool CanDisplayBannerAds() const;
    void RefreshBannerAdsVisibility();
    void OnTutorialViewActivated(const engine::Payload&, const engine::Payload&);
    void OnTutorialViewDeactivated(const engine::Payload&, const engine::Payload&) { RefreshBannerAdsVisibility(); }

    PanelType defaultViewType;
    engine::List<PanelType> m_NotAllowedSaveCloudDataInView;
    bool uncontrolledMode = false;
    engine::Ref<SharedGuiManager> sharedGuiManager;
    engine::List<engine::Ref<IView>> views;
    PanelType activeViewType{};
    engine::Ref<IView> activeView;
    engine::Vector2 m_FittedScreen; ///< the window's size for which it was scaled
    engine::Ref<IViewController> activeController;
    engine::Ref<IView> lastGameplayView;
    ViewsManagerAction postponedAction = ViewsManagerAction::None;
    PanelType postponedViewType{};
    bool actionsPostponed = false;            ///< a screen's hook runs
    engine::List<PanelType> stackedViewTypes; ///< covered screens, the last one on top
    std::unique_ptr<AudioSourcePauseManager> m_AudioSourcePauseProvider;
    engine::Ref<App::AdvertisementProvider> m_AdvertisementProvider;
    engine::Ref<InputHelperManager> m_inputHelperManager;
    engine::Payload postponedContext;
    engine::Ref<IMvcApp> m_MvcApp;
};

}
