#pragma once
#include "engine/core/Event.h"
#include "engine/scene/Scene.h"

namespace App {

/// The objects that scene changes leave alone, one of each type. Records stay; those of destroyed objects are skipped.
class DontDestroyOnLoadManager {
public:
    struct ObjectData {
        const engine::Type* Type;
        engine::Ref<engine::Sceneling> Sceneling;
        engine::Ref<engine::Component> Component;
    };

    /// Nothing while another T is kept.
    template <class T>
    static void DontDestroyOnLoad(T* component) {
        if (!HasInstance<T>()) Register(component);
    }
    template <class T>
    static engine::Ref<T> GetComponent() {
        for (const ObjectData& data : Objects())
            if (const engine::Ref<T> found = data.Component.template As<T>()) return found;
        return {};
    }
    template <class T>
    static bool HasInstance() {
        return bool(GetComponent<T>());
    }

    static const engine::List<ObjectData>& Objects();
    /// Tells the kept object.
    static engine::Event<engine::Ref<engine::Sceneling>>& ObjectAdded();

private:
    static void Register(engine::Component* component);
};

}
