#pragma once
#include "engine/scene/Component.h"

namespace App {

class GameplayDirector;

/// Brings objects into a running game, and takes them out of it.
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

}
