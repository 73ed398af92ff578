/*
 * Drives a scene from its start to its end. `InitializeAndRun` spreads the start over frames:
 * needless objects go, services and then scene objects are initialised, the scene waits until they
 * are ready, finishes the warm-up and runs them. From then on `OnFrame` ticks them until
 * `Deinitialize`. The lists are walked by index, with each reference tested or copied, because a
 * callback may change them.
 */
#include "foundation/app/scene/SceneBase.h"
#include "engine/assets/Assets.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "engine/loop/Time.h"
#include "engine/platform/Platform.h"
#include "engine/render/WarmUp.h"
#include "engine/scene/Scene.h"
#include "foundation/app/Guard.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/app/scene/DontDestroyOnLoadManager.h"
#include "foundation/gui/controls/LoadingScreen.h"
#include "foundation/save/SaveEntities.h"
#include "foundation/settings/IGameConfig.h"
#include "foundation/settings/SettingsManager.h"
#include "foundation/settings/catalogues/SceneSettings.h"

ENGINE_DESCRIBE(App::SceneBase) { type.Order(engine::Hook::Frame, -1000); } // ticks before components that stand alone

namespace App {

using engine::Ref;

namespace {

/// Those that this run has no use for; each decides for itself.
void DestroyNeedlessObjects(SceneBase& scene) {
    for (const Ref<engine::Sceneling>& root : scene.Sceneling()->Scene()->Roots()) {
        engine::List<Ref<IDestroyableSceneObject>> objects;
        root->FindAllInChildren(objects, true);
        // One `TryDestroy` may take other entries with it, so each reference is tested just before
        // its use.
        for (int i = objects.Count(); i-- > 0;)
            if (objects[i]) Guard(objects[i], "TryDestroy", [&] { objects[i]->TryDestroy(&scene); });
    }
}

engine::List<Ref<ISceneObject>> FindSceneObjects(const engine::Sceneling& root) {
    engine::List<Ref<ISceneObject>> objects;
    root.FindAllInChildren(objects, true);
    // Stable, so equals stay as the search found them: orders 5, 2, 5 become 2, 5, 5 with the
    // first 5 still ahead of the second.
    std::ranges::stable_sort(objects.Span(), {}, [](const Ref<ISceneObject>& object) { return object->Order(); });
    return objects;
}

}

Ref<SaveEntities> SceneBase::Saves() const { return m_GameData ? m_GameData->Saves() : Ref<SaveEntities>(); }

engine::Runlet SceneBase::InitializeAndRun(Ref<App::GameData> data) {
    // Compared after each wait below: a start that took number 1 finds 2 after a `Deinitialize`
    // and ends before it touches the scene again.
    const int life = ++m_Life;
    m_GameData = data;
    // Held back until the objects are ready; the `Resume` loop below picks it up.
    engine::WarmUp::Suspend();
    DontDestroyOnLoadManager::ObjectAdded().Add(this, &SceneBase::OnDontDestroyOnLoadObjectAdded);
    if (CanInitializeSettings()) {
        m_Settings = SettingsManager::SceneSettings()->Find(data->CurrentScene()).Get();
        SettingsManager::Initialize(data->GameConfig()->GameTitle());
    }
    DestroyNeedlessObjects(*this);
    co_await engine::NextFrame();
    if (life != m_Life) co_return;

    // Must precede the initialisers, which may ask for things that were sought in vain during
    // loading.
    ServiceLocator::ForgetMisses();
    OnInitializationStart();
    m_GameServices.Clear();
    Sceneling()->FindAllInChildren(m_GameServices, true);
    // `false` leaves these to the loop below, so that a service being initialised there can
    // already find the others through `GetGameService`.
    for (const auto& kept : DontDestroyOnLoadManager::Objects())
        if (kept.Sceneling) AddServicesOf(kept.Sceneling, false);
    for (int i = 0; i < m_GameServices.Count(); ++i) {
        // A copy, because an object kept during the call may add to the list and move its storage.
        const Ref<IGameService> service = m_GameServices[i];
        Guard(service, "Initialize", [&] { service->Initialize(this); });
    }
    m_SceneObjects = FindSceneObjects(*Sceneling());
    for (int i = 0; i < m_SceneObjects.Count(); ++i) {
        const Ref<ISceneObject> object = m_SceneObjects[i];
        // One object's `Initialize` may have initialised another already; that one is skipped.
        if (object && !object->IsInitialized()) Guard(object, "Initialize", [&] { object->Initialize(this); });
    }
    OnInitialize();

    // Even when the first answer is yes, one frame passes before the loop ends.
    const double since = engine::Time::SinceStart();
    for (bool isReady = false, isTold = false; !isReady;) {
        isReady = IsReadyForActivation();
        // A wait that began at 30 s is reported once, in the first unready round after 40 s, and
        // then goes on.
        if (!isReady && !isTold && engine::Time::SinceStart() > since + 10) { // seconds: it may wait for ever
            isTold = true;
            // Finds nothing, and logs nothing, when the objects are ready and only an override of
            // `GetIsReady` holds the scene back.
            if (const auto* late =
                    m_SceneObjects.Find([](const auto& object) { return object && !object->IsReadyForActivation(); }))
                engine::Log::Warning("The scene still waits for {0}", late->As<engine::Component>()->Path());
        }
        co_await engine::NextFrame();
        if (life != m_Life) co_return;
    }
    // Ten seconds after an installation, when the driver has no shader of a city stored yet.
    for (float progress; (progress = engine::WarmUp::Resume()) < 1;) {
        constexpr float WhenLoaded = 0.9f;
        // Fills the last tenth of the bar: a progress of 0.5 shows as 0.95.
        if (const auto screen = LoadingScreen::Instance()) screen->SetProgress(engine::Lerp(WhenLoaded, 1, progress));
        co_await engine::NextFrame();
        if (life != m_Life) co_return;
    }
    co_await OnInitialize_Runlet(data);
    if (life != m_Life) co_return;

    for (int i = 0; i < m_SceneObjects.Count(); ++i) {
        const Ref<ISceneObject> object = m_SceneObjects[i];
        if (object) Guard(object, "Run", [&] { object->Run(this); });
    }
    // Set after the loop, so no object gets an `Update` before the others had their `Run`.
    m_IsRunning = true;
    OnRun();
    ServiceLocator::SendMessage(MessageID::Game::Run, this);
    engine::Platform::LowMemory().Add(this, &SceneBase::TellLowMemory);
}

engine::Runlet SceneBase::OnInitialize_Runlet(Ref<App::GameData>) { co_await engine::NextFrame(); }

bool SceneBase::GetIsReady() {
    // Stops at the first object that is not ready, so this call does not ask those behind it.
    // Destroyed objects do not hold the scene back, and an empty list is ready.
    for (int i = 0; i < m_SceneObjects.Count(); ++i)
        if (m_SceneObjects[i] && !m_SceneObjects[i]->IsReadyForActivation()) return false;
    return true;
}

void SceneBase::AddServicesOf(const Ref<engine::Sceneling>& kept, bool isInitializedAtOnce) {
    engine::List<Ref<IGameService>> services;
    kept->FindAllInChildren(services);
    // A service already in the list is neither added nor initialised again.
    for (const Ref<IGameService>& service : services)
        if (m_GameServices.AddUnique(service) && isInitializedAtOnce)
            Guard(service, "Initialize", [&] { service->Initialize(this); });
}

void SceneBase::OnFrame(float deltaTime) {
    if (!m_IsRunning) return;
    // An `Update` may unregister objects or end the scene, so the present length is tested as well
    // as the one at the start.
    for (int i = 0, count = m_SceneObjects.Count(); i < count && i < m_SceneObjects.Count(); ++i) {
        const Ref<ISceneObject> object = m_SceneObjects[i];
        if (object) Guard(object, "Update", [&] { object->Update(deltaTime); });
    }
}

void SceneBase::UnregisterSceneObject(const Ref<ISceneObject>& sceneObject) {
    for (int i = m_SceneObjects.Count(); i-- > 0;)
        if (m_SceneObjects[i] == sceneObject) return m_SceneObjects.RemoveAt(i);
}

void SceneBase::TellLowMemory() {
    for (int i = 0; i < m_SceneObjects.Count(); ++i) {
        const Ref<ISceneObject> object = m_SceneObjects[i];
        if (object) Guard(object, "LowMemoryWarning", [&] { object->LowMemoryWarning(); });
    }
    // Comes last, so that assets the objects let go in their warning can be freed in the same
    // pass.
    engine::Assets::FreeUnused();
}

void SceneBase::Deinitialize() {
    ++m_Life;
    m_IsRunning = false;
    // Ends before the lists are emptied: an object kept from now on must not bring its services
    // into a scene that is closing.
    DontDestroyOnLoadManager::ObjectAdded().Remove(this, &SceneBase::OnDontDestroyOnLoadObjectAdded);
    engine::Platform::LowMemory().Remove(this, &SceneBase::TellLowMemory);
    // Services end before the scene objects, so an object's `Deinitialize` meets services that are
    // already taken down.
    for (int i = 0; i < m_GameServices.Count(); ++i) {
        const Ref<IGameService> service = m_GameServices[i];
        if (service) Guard(service, "Deinitialize", [&] { service->Deinitialize(); });
    }
    for (int i = 0; i < m_SceneObjects.Count(); ++i) {
        const Ref<ISceneObject> object = m_SceneObjects[i];
        if (object) Guard(object, "Deinitialize", [&] { object->Deinitialize(); });
    }
    m_GameServices.Clear();
    m_SceneObjects.Clear();
    // The subclass hook runs when the objects are done; `GameScene` destroys its interface there.
    OnDeinitialize();
}

}
