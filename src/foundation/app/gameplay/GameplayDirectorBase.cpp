/*
 * Takes managers, gameplay objects and updatable components through gathering, initialising,
 * running, ticking and teardown. The scene ref doubles as a switch: while it is set, a newly
 * registered manager or object is initialised at once, and otherwise it waits in the list for
 * Initialize. Ticking starts only when the run step is complete. Callbacks may register or
 * unregister items while a list is being walked, which is why loops recheck the count, hold their
 * own ref or work on a copy.
 */
#include "foundation/app/gameplay/GameplayDirectorBase.h"
#include "engine/core/Describe.h"
#include "foundation/app/Guard.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/gameplay/GameplayManager.h"
#include "foundation/app/gameplay/GameplayObject.h"
#include "foundation/save/SaveEntities.h"
#include "foundation/util/time/TimeScaleManager.h"

// The string is the name under which the operation is registered, apart from the C++ name.
ENGINE_DESCRIBE(App::BaseBehaviour) { type.Operation("SetActive", &BaseBehaviour::SetActive); }
ENGINE_DESCRIBE(App::GameplayManager) {}
ENGINE_DESCRIBE(App::GameplayObject) {}
ENGINE_DESCRIBE(App::GameplayDirectorBase) {}

namespace App {

using engine::Ref;

void GameplayManager::Initialize(const Ref<GameplayDirectorBase>& director) {
    // Set before the hook so that OnInitialize can use the director. Unlike GameplayObject, a
    // manager does not ignore a second call.
    m_GameplayDirector = director.As<App::GameplayDirector>();
    OnInitialize();
    m_IsInitialized = true;
}

void GameplayManager::Deinitialize() {
    // The hook comes first, while the director can still be reached.
    OnDeinitialize();
    m_GameplayDirector = {};
    m_IsInitialized = false;
}

void GameplayObject::Initialize(const Ref<GameplayDirectorBase>& director) {
    // An object can be reached both by registration and by the director's own pass; the second
    // call does nothing.
    if (isInitialized) return;
    gameplayDirector = director.As<GameplayDirector>();
    OnInitialize();
    isInitialized = true;
}

void GameplayObject::Deinitialize() {
    // Clears the flag before the hook, so a repeated or nested call returns here, as does a call
    // for an object never initialised.
    if (!std::exchange(isInitialized, false)) return;
    OnDeinitialize();
}

/// All of its tree, then those that registered before.
template <class T>
void GameplayDirectorBase::Gather(engine::List<Ref<T>>& into) {
    // Sets the early ones aside so that the tree comes first. AddUnique then drops those the tree
    // search has found already, and empty refs are left out.
    const engine::List<Ref<T>> early = std::exchange(into, {});
    Sceneling()->FindAllInChildren(into, true);
    for (const Ref<T>& item : early)
        if (item) into.AddUnique(item);
}

void GameplayDirectorBase::Initialize(const Ref<SceneBase>& inScene) {
    // Must come first: Saves() is empty without a scene, and Register goes by this field.
    scene = inScene;
    // Read once per Initialize; a later change of the setting does not reach IsLowQuality until
    // the next one.
    m_IsLowQuality = Saves()->settingsSave.graphicQuality < 1;
    Gather(managers);
    Gather(updatables);
    Gather(gameplayObjects);
    OnInitialize();
    // Lower order goes first and equal orders keep their gathered sequence: 5, 0, 5 becomes 0, 5,
    // 5 with the two fives unswapped.
    std::ranges::stable_sort(managers.Span(), {},
                             [](const Ref<IGameplayManager>& manager) { return manager->GetOrder(); });
    // Over a copy: initialising may remove managers, or register some, which are then initialised already.
    const auto sorted = managers;
    for (const Ref<IGameplayManager>& manager : sorted)
        if (manager && managers.Contains(manager)) Guard(manager, "Initialize", [&] { manager->Initialize(this); });
    // Objects follow the managers, from last to first. Initialising may shrink the list: if
    // handling index 4 of five leaves two, indices 3 and 2 are passed over.
    for (int i = gameplayObjects.Count(); i-- > 0;) {
        if (i >= gameplayObjects.Count()) continue;
        const Ref<IGameplayObject> obj = gameplayObjects[i];
        if (obj) Guard(obj, "Initialize", [&] { obj->Initialize(this); });
    }
    isInitialized = true;
    // A second pass in reverse order, after managers and objects have had their Initialize, so a
    // manager can rely here on others being set up.
    for (int i = sorted.Count(); i-- > 0;) {
        const Ref<IGameplayManager>& manager = sorted[i];
        if (manager && managers.Contains(manager)) Guard(manager, "Initialized", [&] { manager->Initialized(); });
    }
    OnInitialized();
}

// Empty entries do not hold the scene back, and with empty lists the answer is true.
bool GameplayDirectorBase::GetIsReadyForRun() {
    for (int i = 0; i < managers.Count(); ++i)
        if (managers[i] && !managers[i]->GetIsReadyForRun()) return false;
    for (int i = 0; i < gameplayObjects.Count(); ++i)
        if (gameplayObjects[i] && !gameplayObjects[i]->GetIsReadyForRun()) return false;
    return true;
}

void GameplayDirectorBase::Run(const Ref<SceneBase>& inScene) {
    // The count is read on each turn, so a manager added during this loop is run as well.
    for (int i = 0; i < managers.Count(); ++i) {
        const Ref<IGameplayManager> manager = managers[i];
        if (manager) Guard(manager, "Run", [&] { manager->Run(); });
    }
    for (int i = 0; i < gameplayObjects.Count(); ++i) {
        const Ref<IGameplayObject> obj = gameplayObjects[i];
        if (obj) Guard(obj, "Run", [&] { obj->Run(); });
    }
    OnRun(inScene);
    // Set last, so Update does nothing until the whole run step is over.
    isRunning = true;
}

void GameplayDirectorBase::Update(float deltaTime) {
    if (!isRunning) return;
    isTicking = true;
    bool hasGaps = false;
    // Walking down means that a component added during the tick lands behind the current index and
    // waits for the next tick.
    for (int i = updatables.Count(); i-- > 0;) {
        // Deinitialize called from within an update empties the list.
        if (i >= updatables.Count()) continue;
        const Ref<IUpdatableComponent> component = updatables[i];
        if (!component)
            hasGaps = true;
        else
            Guard(component, "Update", [&, &target = *component] {
                if (target.CanUpdate()) target.Update(deltaTime);
            });
    }
    isTicking = false;
    // A component that unregisters itself leaves its gap after its slot was visited, so that gap
    // is found and removed on the next tick.
    if (hasGaps) updatables.RemoveAll([](const Ref<IUpdatableComponent>& component) { return !component; });
    OnUpdate(deltaTime);
}

void GameplayDirectorBase::LowMemoryWarning() {
    for (int i = 0; i < managers.Count(); ++i) {
        const Ref<IGameplayManager> manager = managers[i];
        if (manager) Guard(manager, "LowMemoryWarning", [&] { manager->LowMemoryWarning(); });
    }
}

void GameplayDirectorBase::Deinitialize() {
    // Stops ticking before anything is torn down.
    isRunning = false;
    for (int i = 0; i < managers.Count(); ++i) {
        const Ref<IGameplayManager> manager = managers[i];
        if (manager) Guard(manager, "Deinitialize", [&] { manager->Deinitialize(); });
    }
    managers.Clear();
    for (int i = gameplayObjects.Count(); i-- > 0;) {
        // An object may unregister itself or others while being deinitialised, which shortens the
        // list.
        if (i >= gameplayObjects.Count()) continue;
        const Ref<IGameplayObject> obj = gameplayObjects[i];
        if (obj) Guard(obj, "Deinitialize", [&] { obj->Deinitialize(); });
    }
    gameplayObjects.Clear();
    updatables.Clear();
    OnDeinitialize();
    // Cleared after the hooks, which may still need the scene. From here on Register only collects
    // for a next Initialize.
    scene = {};
    isInitialized = false;
}

void GameplayDirectorBase::Register(const Ref<IUpdatableComponent>& component) {
    if (component) updatables.AddUnique(component);
}

void GameplayDirectorBase::Unregister(const Ref<IUpdatableComponent>& component) { StopUpdating(component); }

template <class T>
void GameplayDirectorBase::StopUpdating(const Ref<T>& component) {
    if (component.IsEmpty()) return;
    for (int i = 0; i < updatables.Count(); ++i) {
        if (updatables[i] != component) continue;
        // Removing at once would shift later entries under the running loop, so during a tick the
        // slot is only emptied.
        if (isTicking)
            updatables[i] = {};
        else
            updatables.RemoveAt(i);
        return;
    }
}

void GameplayDirectorBase::Register(const Ref<IGameplayObject>& obj) {
    if (!obj) return;
    // Registering again does not initialise again. Without a scene the object just waits, and
    // OnGameplayObjectRegistered is not called for it.
    if (gameplayObjects.AddUnique(obj) && scene) {
        obj->Initialize(this);
        OnGameplayObjectRegistered(obj);
    }
    Register(obj.As<IUpdatableComponent>());
}

void GameplayDirectorBase::Unregister(const Ref<IGameplayObject>& obj) {
    if (obj.IsEmpty()) return;
    // Deinitialised while still listed, so its hook can still find it through the director;
    // managers are removed first instead.
    obj->Deinitialize();
    gameplayObjects.Remove(obj);
    StopUpdating(obj);
    OnGameplayObjectUnregistered(obj);
}

void GameplayDirectorBase::Register(const Ref<IGameplayManager>& manager) {
    if (!manager || !managers.AddUnique(manager)) return;
    // Both steps follow directly, as the director's own passes may be over or work on a copy
    // without this manager.
    if (scene) {
        manager->Initialize(this);
        manager->Initialized();
    }
    Register(manager.As<IUpdatableComponent>());
}

void GameplayDirectorBase::Unregister(const Ref<IGameplayManager>& manager) {
    if (manager.IsEmpty()) return;
    managers.Remove(manager);
    StopUpdating(manager);
    manager->Deinitialize();
}

std::shared_ptr<PlaceData> GameplayDirectorBase::FindTeleportPlaceDataByScene(std::string_view sceneID,
                                                                              bool isReturnLast) const {
    // Needs a scene, so call it between Initialize and the end of Deinitialize.
    const auto& history = scene->GameData()->PlaceDataHistory();
    // Goes from the end: with town, garage, town recorded, "garage" gives the second entry, and
    // isReturnLast gives the third whatever the id. An empty history gives a null pointer.
    for (int i = history.Count(); i-- > 0;)
        if (isReturnLast || history[i]->SceneID() == sceneID) return history[i];
    return {};
}

void GameplayDirectorBase::SetPause(bool pause) { TimeScaleManager::SetTimeScale(pause); }

}
