/*
 * Adds object trees to a running game and takes them out again, and shows or hides booster and
 * loot controls by the game's configuration. The activator base hands its two lists to ActivateAll
 * and DestroyAll, which pair switching on with registering, and unregistering with destroying. The
 * two GUI managers decide when they are initialized, and switch their own object apart from their
 * listed ones.
 */
#include "world/interaction/ScenelingActivators.h"
#include "engine/core/Describe.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/gui/MvcApp.h"
#include "foundation/gui/SceneHelper.h"
#include "foundation/settings/IGameConfig.h"
#include "foundation/util/extensions/CustomVelmoExtensions.h"
#include "world/interaction/InteractiveObject.h"

namespace App {

using engine::Ref;

void DirectorRegistration::Register(GameplayDirector& director, const Ref<engine::Sceneling>& object) {
    for (const auto& each : GetComponentsInChildrenSafe<IGameplayObject>(object)) director.Register(each);
    for (const auto& each : GetComponentsInChildrenSafe<IGameplayManager>(object)) director.Register(each);
    for (const auto& each : GetComponentsInChildrenSafe<IUpdatableComponent>(object)) director.Register(each);
    for (const auto& each : GetComponentsInChildrenSafe<InteractiveObject>(object)) each->Register();
}

// Interactive objects leave first and managers last. Register adds the interactive ones last, so
// they are in the game only while the other parts of their tree are too.
void DirectorRegistration::Unregister(GameplayDirector& director, const Ref<engine::Sceneling>& object) {
    for (const auto& each : GetComponentsInChildrenSafe<InteractiveObject>(object)) director.Unregister(each);
    for (const auto& each : GetComponentsInChildrenSafe<IGameplayObject>(object)) director.Unregister(each);
    for (const auto& each : GetComponentsInChildrenSafe<IUpdatableComponent>(object)) director.Unregister(each);
    for (const auto& each : GetComponentsInChildrenSafe<IGameplayManager>(object)) director.Unregister(each);
}

void DirectorRegistration::ActivateAll(GameplayDirector& director,
                                       const engine::List<Ref<engine::Sceneling>>& objects) {
    for (const auto& object : objects) {
        if (!object) continue;
        object->SetActive(true);
        Register(director, object);
    }
}

void DirectorRegistration::DestroyAll(GameplayDirector& director, const engine::List<Ref<engine::Sceneling>>& objects) {
    // Runs from the last object to the first: three go as 2, 1, 0, and for an empty list the test
    // fails before i can wrap.
    for (size_t i = objects.size(); i-- > 0;) {
        const auto& object = objects[i];
        if (!object) continue;
        // Must come before Destroy, because the parts are looked up through the object.
        Unregister(director, object);
        object->Destroy();
    }
}

bool BoosterSystemScenelingActivatorManager::IsAllowedByScene(SceneType type) {
    return type == SceneType::Game || IsMenuScene(type);
}

void BoosterSystemScenelingActivatorManager::Initialize(const Ref<MvcApp>& app) {
    allowBoosters = app->Scene()->GameData()->GameConfig()->Boosters().IsAvailable();
    for (const auto& object : deactiveObjects) object->SetActive(allowBoosters);
    // The listed objects follow the configuration alone, while this one also needs a game or menu
    // scene.
    Sceneling()->SetActive(allowBoosters && IsAllowedByScene(SceneHelper::GetActiveSceneType()));
}

void LootSystemScenelingActivatorManager::OnInitialize() {
    const bool isAllowed = frontend->Scene()->GameData()->GameConfig()->IsAllowedLoots();
    // In the loot scene of a title with loot, this object goes off while the listed ones are
    // switched on.
    Sceneling()->SetActive(isAllowed && SceneHelper::GetActiveSceneType() != SceneType::LootScene);
    for (const auto& object : deactiveObjects) object->SetActive(isAllowed);
}

}

ENGINE_DESCRIBE(App::ScenelingActivatorManagerBase) {
    ENGINE_FIELD(deactiveObjects);
    ENGINE_FIELD(activateObjects);
}
ENGINE_DESCRIBE(App::BoosterSystemScenelingActivatorManager) {}
ENGINE_DESCRIBE(App::LootSystemScenelingActivatorManager) { ENGINE_FIELD(deactiveObjects); }
