/*
 * Holds the one list of kept objects and the event that announces each new one.
 * `DontDestroyOnLoad` comes to `Register` only after its search of this list found no living
 * instance.
 */
#include "foundation/app/scene/DontDestroyOnLoadManager.h"
#include "engine/loop/Loop.h"

namespace App {
namespace {

struct Kept {
    engine::List<DontDestroyOnLoadManager::ObjectData> objects;
    engine::Event<engine::Ref<engine::Sceneling>> added;
};

Kept& All() {
    // Never deleted, so it stays valid while other statics are destroyed at exit.
    static Kept& kept = *new Kept;
    return kept;
}

}

const engine::List<DontDestroyOnLoadManager::ObjectData>& DontDestroyOnLoadManager::Objects() { return All().objects; }
engine::Event<engine::Ref<engine::Sceneling>>& DontDestroyOnLoadManager::ObjectAdded() { return All().added; }

void DontDestroyOnLoadManager::Register(engine::Component* component) {
    const engine::Ref<engine::Sceneling> object = component->Sceneling();
    engine::Scenes::Keep(object);
    // Recorded before the event, so that a listener already finds it through `GetComponent`.
    All().objects.Add({&component->DescribedType(), object, component});
    All().added.Raise(object);
}

}
