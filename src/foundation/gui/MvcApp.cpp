/*
 * Sets up a scene's screens, view controllers and snippets, refreshes them in each late frame and
 * takes them down at the end. `OnInitilize` gathers them below the component roots and creates the
 * variables that they share. `Connect` looks up the services and subscribes the routes of
 * ScreenRoutes.h; `Disconnect` goes through the same routes to undo it. Uncontrolled mode leaves
 * out the connecting, the controllers and the refreshing of variables. Pause requests by the
 * player and by the platform meet in `CanShowPause`.
 */
#include "foundation/gui/MvcApp.h"
#include "engine/core/Describe.h"
#include "engine/loop/Time.h"
#include "engine/platform/Adverts.h"
#include "engine/platform/Platform.h"
#include "engine/render/Camera.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/LegibleText.h"
#include "engine/ui/SafeArea.h"
#include "foundation/app/Guard.h"
#include "foundation/app/gameplay/GameplayDirectorBase.h"
#include "foundation/app/loading/SceneLoadManager.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/app/scene/DontDestroyOnLoadManager.h"
#include "foundation/gui/GlobalVars.h"
#include "foundation/gui/IPauseKeyTaker.h"
#include "foundation/gui/ITutorialDialog.h"
#include "foundation/gui/PanelType.h"
#include "foundation/gui/SceneHelper.h"
#include "foundation/gui/ScreenRoutes.h"
#include "foundation/gui/SharedGui.h"
#include "foundation/gui/VarsManager.h"
#include "foundation/gui/ViewsManager.h"
#include "foundation/gui/controls/GamePromoControl.h"
#include "foundation/input/InputActions.h"
#include "foundation/input/InputModeProvider.h"
#include "foundation/save/SaveEntities.h"
#include "foundation/services/RateAppService.h"
#include "foundation/settings/OptionsPresets.h"
#include "foundation/settings/QualityManager.h"
#include "foundation/settings/catalogues/TutorialViewSettings.h"
#include "foundation/sound/AudioVolumeManager.h"

ENGINE_DESCRIBE(App::GUIBehaviour) {}
// The numbers have to match the order of the enumerators in the header, which count from 0.
ENGINE_DESCRIBE_ENUM(App::CharacterSelectorType) {
    type.values = {{"ClothesShop", 0}, {"CharacterSelector", 1}, {"CharacterAndClothes", 2}};
}
ENGINE_DESCRIBE(App::MvcApp) {
    ENGINE_FIELD(uncontrolledMode);
    ENGINE_FIELD(componentRoots);
    // Named by hand, because the described name begins with a capital and the member does not.
    type.Field("CameraFarMultiplier", &MvcApp::cameraFarMultiplier);
    ENGINE_FIELD(characterSelectorType);
    ENGINE_FIELD(screenBlueprint);
    type.Operation("Send", &MvcApp::Send);
    type.Operation("OnPauseClicked", &MvcApp::OnPauseClicked);
}

namespace App {

using engine::Guarded;
using engine::Payload;
using engine::Ref;

constexpr float SmallestTextOnPhones = 24; ///< canvas units: capitals of 1.6 mm on a 6.3-inch screen

// Both are defined here, where GlobalVars.h is included: destroying the `unique_ptr` needs the
// complete type.
MvcApp::MvcApp() = default;
MvcApp::~MvcApp() = default;

Ref<GlobalVars> MvcApp::GetVars() const { return vars.get(); }

void MvcApp::OnInitilize() {
    varsManager = ServiceLocator::Get<VarsManager>();
    viewsManager = ServiceLocator::Get<App::ViewsManager>();
    sharedGui = ServiceLocator::Get<SharedGui>();
    engine::List<Ref<IView>> views;
    for (const Ref<engine::Sceneling>& root : componentRoots) {
        root->FindAllInChildren(views, true);
        root->FindAllInChildren(controllers, true);
        root->FindAllInChildren(snippets, true);
    }
    for (const Ref<IView>& view : views) { // those of the HUD inset only their controls, and some lie within another
        const Ref<engine::Sceneling> screen = view->GetTransform();
        if (!screen->FindInChildren<engine::SafeArea>(true) && !screen->FindInParents<engine::SafeArea>(true))
            screen->AddComponent<engine::SafeArea>();
    }
    engine::SetLegibleTextSize(InputModeProvider::IsMobilePlatform() ? SmallestTextOnPhones : 0);
    vars = std::make_unique<GlobalVars>();
    if (const auto manager = ServiceLocator::Get<SharedGuiManager>(); manager && sharedGui)
        manager->Initialize(sharedGui);

    if (uncontrolledMode) {
        if (viewsManager) viewsManager->SetUncontrolledMode();
    } else {
        // Connecting comes first, so that `varsManager` and the controllers can ask this app for
        // the director and the scene type while they initialize.
        Guarded(this, "OnInitalize", [&] { Connect(); });
        if (varsManager) varsManager->Initialize(this, vars.get());
        for (const Ref<IViewController>& controller : controllers) InitializeController(controller);
    }
    // Screens and snippets follow in either mode, after any controllers, and read from the same
    // `vars`.
    if (viewsManager) viewsManager->Initialize(this, views, vars.get());
    for (const Ref<ISnippet>& snippet : snippets) snippet->Initialize(vars.get(), this);
    ServiceLocator::SendMessage(MessageID::GUI::GUICreated, this);
}

void MvcApp::InitializeController(const Ref<IViewController>& controller) {
    controller->Initialize(this, viewsManager, vars.get(), varsManager, sharedGui);
}

void MvcApp::OnRun() {
    if (viewsManager) viewsManager->ShowView(viewsManager->DefaultViewType());
    for (int i = 0; i < guiBehaviours.Count(); ++i) guiBehaviours[i]->Run();
}

void MvcApp::OnUpdate(float deltaTime) {
    // While the app runs, a new active screen is noted at once. If it appeared while the app was
    // paused, `TryPause` is repeated each update until it succeeds, and only then is the active
    // screen noted. A HUD that opens in the background thus still gets its pause.
    if (viewsManager && viewsManager->GetActiveView() != screenInFront && (!engine::Platform::IsPaused() || TryPause()))
        screenInFront = viewsManager->GetActiveView();
    // The count is read anew on each pass, so the loop keeps to the right bounds if an update
    // changes the list.
    for (int i = 0; i < guiBehaviours.Count(); ++i)
        if (guiBehaviours[i]) guiBehaviours[i]->UpdateControl(deltaTime);
}

void MvcApp::OnLateFrame(float) {
    if (!isInitialized) return;
    // The variables are refreshed before the screens and snippets get their late call, so that
    // those can show this frame's values.
    if (!uncontrolledMode && varsManager) varsManager->Refresh();
    if (viewsManager) viewsManager->LateUpdateCall();
    for (int i = 0; i < snippets.Count(); ++i)
        if (snippets[i]) snippets[i]->LateUpdateCall();
}

void MvcApp::OnDeinitialize() {
    // Controllers go first, while the services that `Disconnect` clears can still be reached
    // through this app.
    if (!uncontrolledMode) {
        for (const Ref<IViewController>& controller : controllers)
            if (controller) controller->Deinitialize();
        Disconnect();
    }
    controllers.Clear();
    snippets.Clear();
    if (viewsManager) viewsManager->Deinitialize();
    isInitialized = false;
}

// Follows the order of the start: the controller is initialized before its screen. The type is set
// before the controller is asked for.
Ref<IView> MvcApp::MakeScreen(PanelType type) {
    if (!screenBlueprint || type == PanelType::Unknown || componentRoots.IsEmpty()) return {};
    const Ref<engine::Sceneling> made = screenBlueprint->Instantiate(componentRoots[0]);
    const Ref<IGenericView> generic = made->FindComponent<IGenericView>();
    const Ref<IView> screen = generic.As<IView>();
    if (!screen) return {};
    generic->SetViewType(type);
    if (const auto controller = screen->GetController(); controller && !uncontrolledMode) {
        // Kept in the list so that `OnDeinitialize` reaches this controller too.
        controllers.Add(controller);
        InitializeController(controller);
    }
    screen->Initialize(vars.get());
    return screen;
}

/// For equal routes it makes equal callbacks, so that what was subscribed can be found again.
static auto AnswerOf(const Ref<MvcApp>& app, const ScreenRoutes::Message& route) {
    // The route is captured by reference, so the table of routes must outlive the subscription.
    return [app, &route](const Payload& sender, const Payload& data) { route.answer(*app, sender, data); };
}

/// Behind a popup they are as dead as the screen's own keys: the screen that they open would take the popup's.
static auto PressOf(const Ref<MvcApp>& app, const ScreenRoutes::Button& route) {
    return [app, press = route.press] {
        const Ref<IView> view = app->ViewsManager() ? app->ViewsManager()->GetActiveView() : Ref<IView>();
        // With no active screen at all the press goes through; only a screen that is not listening
        // stops it.
        if (!view || view->IsListening()) press(*app);
    };
}

void MvcApp::Connect() {
    gameplayDirector = scene->GetSceneObject<GameplayDirectorBase>();
    sceneLoadManager = ServiceLocator::Get<App::SceneLoadManager>();
    mainCamera = gameplayDirector ? gameplayDirector->Camera() : Ref<engine::Camera>();
    audioVolumeManager = ServiceLocator::Get<AudioVolumeManager>();
    qualityManager = ServiceLocator::Get<QualityManager>();
    input = ServiceLocator::GetInput();
    mainCanvas = FindInChildren<engine::Canvas>();
    // A type given earlier through `SetSceneType` wins over that of the active scene.
    if (sceneType == SceneType::Unspecified) sceneType = SceneHelper::GetActiveSceneType();
    isMenuScene = IsMenuScene(sceneType);

    Sceneling()->FindAllInChildren(guiBehaviours, true);
    // The behaviours are ready before any message is subscribed, so an answer can already use
    // them.
    for (int i = 0; i < guiBehaviours.Count(); ++i) guiBehaviours[i]->Initialize(this);

    for (const ScreenRoutes::Message& route : ScreenRoutes::Messages())
        ServiceLocator::SubscribeMessage(route.id, this, AnswerOf(this, route));
    // The scene starts at normal speed, whatever scale the one before it left behind.
    engine::Time::SetScale(1);
    const auto saves = scene->Saves();
    // The options are checked before they are read below.
    if (saves) OptionsPresets::CheckOptionsValues(*saves);
    const SettingsSaveEntity* settings = saves ? &saves->settingsSave : nullptr;
    if (!isMenuScene) {
        // With a multiplier of 600, a sight setting of 0.5 gives 300 metres, 0 is raised to 0.1
        // and gives 60, and 2 is cut to 1 and gives 600.
        if (mainCamera && settings)
            mainCamera->SetFar(cameraFarMultiplier * engine::Clamp(settings->sightSetting, 0.1f, 1));
        if (input && sceneType != SceneType::DancingMiniGame) // it has no pause screen, map or quick menu
            for (const ScreenRoutes::Button& route : ScreenRoutes::Buttons())
                ((*input).*route.button).AddOnClickListener(this, PressOf(this, route));
    }
    if (settings && audioVolumeManager) {
        audioVolumeManager->SetSoundsVolume(settings->soundVolume);
        audioVolumeManager->SetMusicVolume(settings->musicVolume);
    }
    // Without saves, the volumes, the quality level and the camera's range stay as they are.
    if (settings && qualityManager)
        qualityManager->SetQualityLevel(float(settings->graphicQuality), settings->enableShadows);

    engine::Adverts::Told().Add(this, &MvcApp::OnAdvert);
    // Both events ask for the pause screen: a request refused on leaving, for example during an
    // advert, is made again on return.
    engine::Platform::Paused().Add(this, &MvcApp::OnAppFocusSwitched);
    engine::Platform::Resumed().Add(this, &MvcApp::OnAppFocusSwitched);
}

void MvcApp::Disconnect() {
    // The member list is already empty while the behaviours deinitialize, so `GetGUIBehaviour`
    // finds nothing from here on.
    for (const Ref<IGUIBehaviour>& behaviour : std::exchange(guiBehaviours, {}))
        if (behaviour) behaviour->Deinitialize();
    if (input)
        for (const ScreenRoutes::Button& route : ScreenRoutes::Buttons())
            ((*input).*route.button).RemoveOnClickListener(this, PressOf(this, route));
    for (const ScreenRoutes::Message& route : ScreenRoutes::Messages())
        ServiceLocator::UnsubscribeMessage(route.id, this, AnswerOf(this, route));
    engine::Adverts::Told().RemoveAll(this);
    engine::Platform::Paused().RemoveAll(this);
    engine::Platform::Resumed().RemoveAll(this);
    gameplayDirector = {};
    sceneLoadManager = {};
    mainCamera = {};
    audioVolumeManager = {};
    qualityManager = {};
    input = {};
}

// Ids are compared by name. The loop does not stop at a match, so several routes for one message
// would all be dropped, and an id outside the table changes nothing.
void MvcApp::Forget(const MessageText& id) {
    for (const ScreenRoutes::Message& route : ScreenRoutes::Messages())
        if (engine::Name(route.id) == engine::Name(id))
            ServiceLocator::UnsubscribeMessage(id, this, AnswerOf(this, route));
}

// A switch of app focus skips the promo and tutorial tests, so leaving the app can pause the game
// even behind those. The conditions at the end hold for both kinds of request.
bool MvcApp::CanShowPause(bool appFocusSwitched) const {
    if (!appFocusSwitched) {
        const auto promo = DontDestroyOnLoadManager::GetComponent<GamePromoControl>();
        if (promo && promo->Sceneling()->IsActive()) return false;
        const auto tutorials = ServiceLocator::Get<ITutorialDialog>(false);
        if (tutorials && tutorials->IsDialogVisible()) return false;
    }
    const auto active = viewsManager ? viewsManager->GetActiveView() : nullptr;
    // An active screen implies a `viewsManager`, which is why it is used here without a test. A
    // missing canvas counts as enabled.
    return active && active->IsGameplayView() && viewsManager->GetView(PanelType::Pause) &&
           (!mainCanvas || mainCanvas->IsEnabled()) && !isAdShowing;
}

void MvcApp::OnPauseClicked() {
    if (!CanShowPause(false)) return;
    // The gameplay screen in front may use up the key itself, and then no pause follows.
    if (const auto screen = viewsManager->GetActiveView().As<IPauseKeyTaker>(); screen && screen->TakePauseKey())
        return;
    viewsManager->ShowView(PanelType::Pause);
    const auto rating = DontDestroyOnLoadManager::GetComponent<RateAppService>();
    // At most one extra appears over the pause screen: a review that goes ahead keeps the promo
    // away.
    if (rating && rating->TryReview(true)) return;
    const auto promo = DontDestroyOnLoadManager::GetComponent<GamePromoControl>();
    if (promo && !InputModeProvider::IsSwitchOrPC() && sceneType == SceneType::Game) promo->TryShow();
}

std::function<void()> MvcApp::PauseAction() {
    // Holds a reference and tests it on each call, since the callback may outlive this app.
    return [self = Ref(this)] {
        if (self) self->OnPauseClicked();
    };
}

// Goes through the input action, so its listeners respond as to a real press. The action is
// invoked only when a pause is allowed, and without `input`, as in uncontrolled mode, the answer
// is false.
bool MvcApp::TryPause() { return input && CanShowPause(true) && input->Pause.TryInvokeAction(); }

void MvcApp::OnAdvert(engine::AdvertKind kind, engine::AdvertNews news) {
    // Other kinds of advert leave the flag alone and so do not hold back the pause.
    if (kind != engine::AdvertKind::Interstitial) return;
    if (news == engine::AdvertNews::Opened) isAdShowing = true;
    if (news == engine::AdvertNews::Closed) isAdShowing = false;
}

}
