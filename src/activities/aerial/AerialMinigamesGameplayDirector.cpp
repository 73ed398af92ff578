/*
 * Loads a mini-game's scene on top of the running one, starts its managers and later takes
 * everything down again. Loading and unloading are runlets that share m_Runlet, and a request made
 * while one is running is dropped. m_Data is set at the end of a load and cleared at the end of an
 * unload, so it tells whether there is anything to unload. The rest serves the landscape under the
 * courses, which can be shown, hidden and made deadly to touch.
 */
#include "activities/aerial/AerialMinigamesGameplayDirector.h"

#include "activities/aerial/wingsuit/WingsuitObstacles.h"
#include "engine/audio/AudioSource.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "engine/effects/Particles.h"
#include "engine/physics/Collider.h"
#include "engine/render/Camera.h"
#include "engine/scene/Blueprint.h"
#include "engine/scene/Scene.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/gui/PanelType.h"
#include "foundation/gui/ViewsManager.h"
#include "foundation/gui/controls/LoadingScreen.h"
#include "foundation/settings/IGameConfig.h"
#include "foundation/util/extensions/CustomVelmoExtensions.h"
#include "world/interaction/InteractiveObject.h"
#include "world/player/camera/CameraAnimations.h"

#include <ranges>

ENGINE_DESCRIBE(App::AerialMinigamesGameplayDirector) { ENGINE_FIELD(loadingScreenBlueprint); }
ENGINE_DESCRIBE(App::EnvironmentManager) {
    ENGINE_FIELD(wipeoutScenelings);
    ENGINE_FIELD(terrain);
}

namespace App {

using engine::Ref;
using AerialDirector = AerialMinigamesGameplayDirector;

// The runlet and later m_Data keep the address of `data`, so the object must live until the unload
// is over.
void AerialDirector::LoadMinigameScene(const AerialMinigameType& data) {
    if (!IsBusy()) m_Runlet = engine::Runlets::Start(*this, StartMinigameScene_Runlet(&data));
}

// Before a first successful load and after an unload m_Data is null, and the call does nothing.
void AerialDirector::UnloadMinigameScene() {
    if (!IsBusy() && m_Data) m_Runlet = engine::Runlets::Start(*this, UnloadMinigameScene_Runlet());
}

// Only a newly made screen is initialized, so one that already exists does not take the title
// passed here.
Ref<LoadingScreen> AerialDirector::GetOrCreateLoadingScreen(GameTitle title) {
    if (!LoadingScreen::Instance())
        loadingScreenBlueprint->Instantiate()->FindComponent<LoadingScreen>()->Initialize(title);
    return LoadingScreen::Instance();
}

engine::Runlet AerialDirector::StartMinigameScene_Runlet(const AerialMinigameType* data) {
    const auto screen = GetOrCreateLoadingScreen(GameConfig()->GameTitle());
    const auto views = ServiceLocator::Get<ViewsManager>();
    screen->Show(true);
    const engine::SceneLoad load = engine::Scenes::Load(data->sceneAsset.address, true);
    while (!load.IsDone()) {
        // Loading fills the first half of the bar: a scene that is 60 % loaded shows 0.3. The rest
        // is filled once everything is registered.
        screen->SetProgress(load.Progress() / 2);
        co_await engine::NextFrame();
    }
    co_await engine::NextFrame();
    // Nothing has been registered at this point, so a failed load only has to bring the selection
    // back.
    if (load.HasFailed()) {
        engine::Log::Error("The mini-game {0} could not be loaded", data->sceneAsset.address);
        views->ShowView(PanelType::AerialMinigamesSelection);
        screen->Hide();
        co_return;
    }

    m_MinigameScene = load.Scene();
    for (const auto& root : m_MinigameScene->Roots()) {
        engine::List<Ref<IGameplayManager>> managers;
        engine::List<Ref<IGameplayObject>> objects;
        root->FindAllInChildren(managers);
        root->FindAllInChildren(objects);
        for (const auto& manager : managers) m_MinigameManagers.Add(manager);
        for (const auto& object : objects) m_GameplayObjects.Add(object);
    }
    // Registration and start both follow this order. The sort is stable: orders 5, 1, 5 become 1,
    // 5, 5, with the two fives as they were found in the scene.
    std::ranges::stable_sort(m_MinigameManagers.Span(), {}, [](const auto& manager) { return manager->GetOrder(); });
    for (const auto& manager : m_MinigameManagers) Register(manager);
    for (const auto& object : m_GameplayObjects) {
        Register(object);
        // An interactive object is registered a second time under that type; the unload has to
        // mirror both registrations.
        if (const auto interactive = object.As<InteractiveObject>()) Register(interactive);
    }
    screen->SetProgress(1);
    // The wait is in the loop's increment, so at least one frame passes even if all managers are
    // ready at the first check. None of them runs before all are ready.
    for (bool isReady = false; !isReady; co_await engine::NextFrame())
        isReady =
            std::ranges::all_of(m_MinigameManagers, [](const auto& manager) { return manager->GetIsReadyForRun(); });
    for (const auto& manager : m_MinigameManagers) manager->Run();
    m_Data = data;
    views->ShowView(data->startingPanelType);
    screen->Hide();
}

engine::Runlet AerialDirector::UnloadMinigameScene_Runlet() {
    // The member lists are emptied before the first Unregister, and each is walked backwards, so
    // that what was registered last goes first.
    const auto managers = std::exchange(m_MinigameManagers, {});
    for (const auto& manager : managers | std::views::reverse) Unregister(manager);
    const auto objects = std::exchange(m_GameplayObjects, {});
    for (const auto& object : objects | std::views::reverse) {
        Unregister(object);
        if (const auto interactive = object.As<InteractiveObject>()) Unregister(interactive);
    }
    co_await engine::Scenes::Unload(m_MinigameScene);
    co_await engine::Assets::FreeUnused();
    // Cleared last, so LoadedMinigame still names the mini-game while its scene is being unloaded.
    m_Data = nullptr;
}

// Gathers the parts once, at creation. What is added to the landscape later is not switched by
// ShowEnvironment.
void EnvironmentManager::OnObjectCreated() {
    previewAnimation = FindComponent<CameraAnimationBase>();
    renderers = GetComponentsInChildrenSafe<engine::Renderer>(Sceneling());
    colliders = GetComponentsInChildrenSafe<engine::Collider>(Sceneling());
    particleSystems = GetComponentsInChildrenSafe<engine::Particles>(Sceneling());
}

void EnvironmentManager::ShowEnvironment(bool isShown) {
    terrain->SetEnabled(isShown);
    for (const auto& renderer : renderers)
        if (renderer) renderer->SetEnabled(isShown);
    for (const auto& collider : colliders)
        if (collider) collider->SetEnabled(isShown);
    for (const auto& particles : particleSystems) SetEmission(*particles, isShown);
}

// Only the start touches the camera; stopping ends the animation and leaves the far distance as it
// is.
void EnvironmentManager::PreviewAnimationActive(bool isActive) {
    constexpr float ViewDistance = 10000; // metres
    if (!isActive) return previewAnimation->Stop();
    engine::Camera::Main()->SetFar(ViewDistance);
    previewAnimation->Play();
}

// Each call adds another detector to each ground object, so it needs a RemoveWipeouts before it is
// called again.
void EnvironmentManager::AddWipeouts() {
    for (const auto& ground : wipeoutScenelings)
        wipeoutComponents.Add(ground->AddComponent<AerialMinigames::Wingsuit::Wipeout>());
}

// Destroys just the detectors that AddWipeouts added, not the ground objects. The list is empty
// afterwards, so a second call does nothing.
void EnvironmentManager::RemoveWipeouts() {
    for (const auto& detector : std::exchange(wipeoutComponents, {})) detector->Destroy();
}

Ref<engine::AudioSource> CreateCourseSound(const engine::Component& parent,
                                           const engine::Held<engine::AudioClip>& clip) {
    const auto object = engine::Sceneling::Create(clip->Name());
    object->SetParent(parent.Sceneling(), false);
    const auto source = object->AddComponent<engine::AudioSource>();
    source->SetClip(clip);
    source->SetSpatialBlend(0);
    return source;
}

void SetEmission(engine::Particles& particles, bool isOn) { isOn ? particles.Play(false) : particles.Stop(false); }

}
