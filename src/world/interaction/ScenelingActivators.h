#pragma once
#include "engine/scene/Component.h"
#include "foundation/gui/GUIBehaviour.h"
#include "foundation/gui/SceneType.h"

namespace App {

class GameplayDirector;

/// Registers objects with a running game, and unregisters them.
struct DirectorRegistration {
    /// Its gameplay objects, managers and updatable components, and those of its children.
    static void Register(GameplayDirector& director, const engine::Ref<engine::Sceneling>& object);
    static void Unregister(GameplayDirector& director, const engine::Ref<engine::Sceneling>& object);
    /// Missing objects are skipped.
    static void ActivateAll(GameplayDirector& director, const engine::List<engine::Ref<engine::Sceneling>>& objects);
    static void DestroyAll(GameplayDirector& director, const engine::List<engine::Ref<engine::Sceneling>>& objects);
};

class ScenelingActivatorManagerBase : public engine::Component {
    ENGINE_TYPE(ScenelingActivatorManagerBase)
public:
    void Check() { Check_Internal(); }
    virtual void ActivateAll(GameplayDirector& director) {
        DirectorRegistration::ActivateAll(director, activateObjects);
    }
    virtual void DeactiveAll(GameplayDirector& director) {
        DirectorRegistration::DestroyAll(director, deactiveObjects);
    }

protected:
    virtual void Check_Internal() = 0;

    engine::List<engine::Ref<engine::Sceneling>> deactiveObjects, activateObjects;
};

/// Shows the booster controls in the city and the menus of titles that have boosters.
class BoosterSystemScenelingActivatorManager final : public ScenelingActivatorManagerBase, public IGUIBehaviour {
    ENGINE_TYPE(BoosterSystemScenelingActivatorManager)
public:
    static bool IsAllowedByScene(SceneType type);

    void Initialize(const engine::Ref<MvcApp>& app) override;
    void UpdateControl(float) override {}
    void Deinitialize() override {}
    void Run() override {}

private:
    void Check_Internal() override { Sceneling()->SetActive(allowBoosters); }

    bool allowBoosters = false;
};

/// Shows the loot controls in titles that have loot, except in the loot scene itself.
class LootSystemScenelingActivatorManager final : public GUIBehaviour {
    ENGINE_TYPE(LootSystemScenelingActivatorManager)
private:
    void OnInitialize() override;

    engine::List<engine::Ref<engine::Sceneling>> deactiveObjects;
};

}
