/*
 * Decides which screen is active and leads the change from one to the next. Requests to show, nest
 * or go back end in ShowViewInternal, which leaves the old view, shows or resumes the new one, and
 * then brings shared elements, time scale, sound, cloud save and banner ads in line with it. While
 * a controller or view is being run, actionsPostponed makes further requests wait in a single
 * slot, which CommitPostponedAction empties. Initialize must come first, as without the
 * SharedGuiManager no view is shown.
 */
#include "foundation/gui/ViewsManager.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "engine/core/Text.h"
#include "engine/loop/Time.h"
#include "engine/ui/Canvas.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/gui/CanvasScalerModifierService.h"
#include "foundation/gui/ITutorialDialog.h"
#include "foundation/gui/MvcApp.h"
#include "foundation/gui/SceneHelper.h"
#include "foundation/gui/SharedGui.h"
#include "foundation/input/hints/InputHelperManager.h"
#include "foundation/save/CloudUtils.h"
#include "foundation/services/ads/AdvertisementProvider.h"
#include "foundation/settings/catalogues/TutorialViewSettings.h"
#include "foundation/sound/AudioSourcePauseManager.h"

ENGINE_DESCRIBE(App::ViewsManager) {
    ENGINE_FIELD(defaultViewType);
    ENGINE_FIELD(m_NotAllowedSaveCloudDataInView);
}

namespace App {

using engine::Payload;
using engine::Ref;

ViewsManager::ViewsManager()
    : defaultViewType(PanelType::Game),
      m_NotAllowedSaveCloudDataInView{PanelType::CloudSaveLoading, PanelType::CloudSaveResolver, PanelType::YesNoView,
                                      PanelType::RateAppPrompt} {}
ViewsManager::~ViewsManager() = default;

void ViewsManager::Initialize(const Ref<IMvcApp>& app, const engine::List<Ref<IView>>& newViews,
                              const Ref<GlobalVars>& vars) {
    m_MvcApp = app;
    SetCanvasScaler();
    sharedGuiManager = ServiceLocator::Get<SharedGuiManager>();
    m_AdvertisementProvider = ServiceLocator::Get<App::AdvertisementProvider>();
    m_inputHelperManager = ServiceLocator::Get<InputHelperManager>();
    views = newViews;
    for (const Ref<IView>& view : newViews) view->Initialize(vars);
    // Deinitialize takes the inputs away but leaves activeView set, so a view that outlives it
    // gets them back here.
    if (activeView) activeView->RegisterInputs(); // the scene goes on: the next one could not be read
    ServiceLocator::SubscribeMessage(MessageID::Tutorials::TutorialViewActivated, this,
                                     &ViewsManager::OnTutorialViewActivated);
    ServiceLocator::SubscribeMessage(MessageID::Tutorials::TutorialViewDeactivated, this,
                                     &ViewsManager::OnTutorialViewDeactivated);
}

void ViewsManager::Deinitialize() {
    if (activeView) activeView->UnregisterInputs(false); // its scene is being left
    // Empties the list before the views are told, so GetView finds none of them meanwhile. Entries
    // may be null by then.
    for (const Ref<IView>& view : std::exchange(views, {}))
        if (view) view->Deinitialize();
    // From here until the next Initialize, ShowViewInternal returns at once.
    sharedGuiManager = {};
    ServiceLocator::UnsubscribeMessage(MessageID::Tutorials::TutorialViewActivated, this,
                                       &ViewsManager::OnTutorialViewActivated);
    ServiceLocator::UnsubscribeMessage(MessageID::Tutorials::TutorialViewDeactivated, this,
                                       &ViewsManager::OnTutorialViewDeactivated);
}

void ViewsManager::SetCanvasScaler() { m_CanvasScaler = FindInChildren<engine::CanvasScaler>(); }

Ref<IView> ViewsManager::GetView(PanelType type) const {
    for (const Ref<IView>& view : views)
        if (view && view->GetViewType() == type) return view;
    return {};
}

// Makes a screen the first time it is wanted and keeps it in views for later. Unknown gives an
// empty result without an error; a type that cannot be made gives one with an error.
Ref<IView> ViewsManager::ViewFor(PanelType type) {
    if (const Ref<IView> view = GetView(type); view || type == PanelType::Unknown) return view;
    const Ref<MvcApp> app = m_MvcApp.As<MvcApp>();
    const Ref<IView> made = app ? app->MakeScreen(type) : Ref<IView>();
    if (made)
        views.Add(made);
    else
        engine::Log::Error("There is no screen {0}", engine::EnumText(type));
    return made;
}

// There is one slot: a later request replaces the earlier one. The true tells the caller that the
// request was accepted, not that the view has changed.
bool ViewsManager::Postpone(ViewsManagerAction action) {
    postponedAction = action;
    return true;
}

bool ViewsManager::ShowView(PanelType type, const Payload& context, bool isIgnorePostponed) {
    // Happens even when the request is refused or postponed: a plain show gives up the way back
    // through nested views.
    stackedViewTypes.Clear();
    if (type == activeViewType) return false;
    if (actionsPostponed && !isIgnorePostponed) {
        postponedContext = context;
        postponedViewType = type;
        return Postpone(ViewsManagerAction::Show);
    }
    ShowViewInternal(ViewFor(type), context, false);
    return true;
}

// Covers the active view instead of ending it. From Game, nesting A and then B leaves Game and A
// on the stack; BackNestedView then resumes A, and after it Game.
bool ViewsManager::ShowNestedView(PanelType type, const Payload& context) {
    if (type == activeViewType) return false;
    if (actionsPostponed) {
        postponedContext = context;
        postponedViewType = type;
        return Postpone(ViewsManagerAction::ShowNested);
    }
    const Ref<IView> view = ViewFor(type);
    if (activeView) {
        stackedViewTypes.Add(activeView->GetViewType());
        LeaveActive(&IViewController::Suspend, &IView::Suspend);
        // Cleared so that ShowViewInternal does not hide the view that was just suspended.
        // ViewChanging therefore carries Unknown here.
        activeView = {};
        activeViewType = PanelType::Unknown;
    }
    ShowViewInternal(view, context, false);
    return true;
}

bool ViewsManager::BackNestedView() {
    if (stackedViewTypes.IsEmpty()) return false;
    // Postponed before the stack is touched, so the type is taken once, when the action is
    // committed.
    if (actionsPostponed) return Postpone(ViewsManagerAction::BackNested);
    const PanelType type = stackedViewTypes.TakeLast();
    const Ref<IView> view = GetView(type);
    if (!view) {
        engine::Log::Error("View related to ViewType [{0}] not found! This should not happen!", engine::EnumText(type));
        return false;
    }
    const Ref<IViewController> controller = view->GetController();
    ShowViewInternal(view, controller ? controller->GetContext() : Payload(), true);
    return true;
}

// Goes through ShowView, so the view is shown afresh with its controller's last context rather
// than resumed, and the nested stack is cleared.
bool ViewsManager::ShowLastGameplayView() {
    if (!lastGameplayView || lastGameplayView->GetViewType() == activeViewType) return false;
    if (actionsPostponed) return Postpone(ViewsManagerAction::ShowLastGameplay);
    const Ref<IViewController> controller = lastGameplayView->GetController();
    ShowView(lastGameplayView->GetViewType(), controller ? controller->GetContext() : Payload());
    return true;
}

// Changes where the player will return to, not what is active now: a stack of Game, ended becomes
// Game, next.
void ViewsManager::ReplaceCoveredView(PanelType ended, PanelType next) {
    if (lastGameplayView && lastGameplayView->GetViewType() == ended) lastGameplayView = ViewFor(next);
    std::ranges::replace(stackedViewTypes, ended, next);
}

// Takes the methods as pointers so that hiding and suspending share one order of steps. The
// controller leaves before its view.
void ViewsManager::LeaveActive(void (IViewController::*leaveController)(), void (IView::*leaveView)()) {
    const bool wasPostponed = std::exchange(actionsPostponed, true);
    // Puts the flag back to its earlier value on every way out, the early return and exceptions
    // included.
    struct Back {
        bool& to;
        bool was;
        ~Back() { to = was; }
    } back{actionsPostponed, wasPostponed};
    if (!uncontrolledMode && activeController) ((*activeController).*leaveController)();
    activeController = {};
    // While this is set, what the view switches off is queued and stays visible.
    // DeativateDirtyItems must run before it is lifted, so that the leftovers are queued as well.
    if (sharedGuiManager) sharedGuiManager->SetDeactivationSuspended(true);
    ((*activeView).*leaveView)();
    activeView->UnregisterInputs(true);
    if (!sharedGuiManager) return;
    sharedGuiManager->DeativateDirtyItems();
    sharedGuiManager->SetDeactivationSuspended(false);
}

void ViewsManager::ShowViewInternal(const Ref<IView>& view, const Payload& context, bool onlyResume) {
    if (view == activeView || !sharedGuiManager) return;
    ServiceLocator::SendMessage(MessageID::GUI::ViewChanging, this, activeViewType);
    if (view && view->IsGameplayView()) lastGameplayView = view;
    if (activeView) LeaveActive(&IViewController::Hide, &IView::Hide);

    activeView = view;
    activeViewType = view ? view->GetViewType() : PanelType::Unknown;
    if (view) {
        FitCanvas();
        activeController = view->GetController();
        // A request made by the controller or the view while it is being shown has to wait until
        // this change is complete.
        actionsPostponed = true;
        if (!uncontrolledMode && activeController) {
            if (onlyResume)
                activeController->Resume();
            else
                activeController->Show(context);
        }
        // A ShowView that ignores postponement may have changed the view from inside the call.
        // That inner change has done its own steps, so this one must not go on with a view that
        // has been left.
        if (activeView != view) return;
        if (onlyResume)
            view->Resume();
        else
            view->Show();
        if (activeView != view) return;
        actionsPostponed = false;
        SetAudioSource(view->IsGameplayView());
        view->RegisterInputs();
    }
    // Comes after the new view has been shown: what it switched on has left the queue, and the
    // rest can be hidden.
    sharedGuiManager->DispatchDeactivation();
    RefreshTimeScale();

    // A waiting request runs a whole change of its own in here. If A's controller asks for B while
    // A is being shown, the steps below run for B in the inner change and again in this one, so
    // ViewChanged carries B both times.
    CommitPostponedAction();
    RequestCloudSave();
    RefreshBannerAdsVisibility();
    ServiceLocator::SendMessage(MessageID::GUI::ViewChanged, this, activeViewType);
    if (m_inputHelperManager) m_inputHelperManager->RefreshElements();
}

bool ViewsManager::CommitPostponedAction() {
    // Context and action are taken out before they are carried out, so a request made meanwhile
    // finds an empty slot and none runs twice.
    const Payload context = std::exchange(postponedContext, {});
    switch (std::exchange(postponedAction, ViewsManagerAction::None)) {
    case ViewsManagerAction::None: return false;
    case ViewsManagerAction::Show: return ShowView(postponedViewType, context);
    case ViewsManagerAction::ShowLastGameplay: return ShowLastGameplayView();
    case ViewsManagerAction::ShowNested: return ShowNestedView(postponedViewType, context);
    case ViewsManagerAction::BackNested: return BackNestedView();
    }
    return false;
}

void ViewsManager::FitCanvas() {
    // Remembered so that LateUpdateCall can tell when the screen's size has changed.
    m_FittedScreen = engine::Canvas::ScreenSize();
    if (const auto service = CanvasScalerModifierService::Instance())
        service->CheckCanvasScalerMatch(m_CanvasScaler, m_MvcApp, this, activeView);
}

void ViewsManager::LateUpdateCall() {
    if (!activeView) return;
    if (m_FittedScreen != engine::Canvas::ScreenSize()) FitCanvas(); // a resized window, an unfolded phone
    if (!uncontrolledMode && activeController) {
        // The controller may ask for another view in its update; the request waits until the
        // update has returned.
        actionsPostponed = true;
        activeController->LateUpdateCall();
        actionsPostponed = false;
    }
    // If a postponed request was carried out, the view's update is skipped for this frame.
    if (!CommitPostponedAction() && activeView) activeView->LateUpdateCall();
}

// Time runs at full speed in gameplay views and when there is no view; any other view slows it to
// PausedTimeScale.
void ViewsManager::RefreshTimeScale() const {
    engine::Time::SetScale(!activeView || activeView->IsGameplayView() ? 1 : PausedTimeScale);
}

void ViewsManager::SetAudioSource(bool isGameplay) {
    // Scenes whose names the lookup does not know count as Game and pass this check too.
    if (SceneHelper::GetActiveSceneType() != SceneType::Game) return;
    if (!m_AudioSourcePauseProvider) m_AudioSourcePauseProvider = std::make_unique<AudioSourcePauseManager>();
    m_AudioSourcePauseProvider->SetPauseByView(isGameplay);
}

// Nothing is sent without an active view or while one of the excluded panels is shown, such as
// CloudSaveLoading.
void ViewsManager::RequestCloudSave() {
    if (activeView && CloudUtils::IsCloudEnable() && !m_NotAllowedSaveCloudDataInView.Contains(activeViewType))
        ServiceLocator::SendMessage(MessageID::Cloud::SaveCloudData, this);
}

bool ViewsManager::CanDisplayBannerAds() const {
    if (!m_AdvertisementProvider) return false;
    // The dialog may be missing, and then it does not hold the ads back.
    const auto tutorials = ServiceLocator::Get<ITutorialDialog>(false);
    if (tutorials && tutorials->IsUnderWay()) return false;
    return m_AdvertisementProvider->CanDisplayBannerAds(activeViewType);
}

void ViewsManager::RefreshBannerAdsVisibility() {
    if (!m_AdvertisementProvider) return;
    if (CanDisplayBannerAds())
        m_AdvertisementProvider->DisplayBannerAds();
    else
        m_AdvertisementProvider->HideBannerAds();
}

// Hides the ads without asking CanDisplayBannerAds. The next RefreshBannerAdsVisibility decides
// anew.
void ViewsManager::OnTutorialViewActivated(const Payload&, const Payload&) {
    if (m_AdvertisementProvider) m_AdvertisementProvider->HideBannerAds();
}

}
