#pragma once
#include "engine/core/Event.h"
#include "engine/scene/Component.h"

namespace engine {
class Button;
}

namespace App {

/// The scene object that a call is about, named by itself or by one of its components. Tests false when that is absent.
struct ObjectOf : engine::Ref<engine::Sceneling> {
    template <class T>
    ObjectOf(const engine::Ref<T>& target) {
        if constexpr (std::is_convertible_v<T*, engine::Sceneling*>)
            Ref::operator=(target);
        else if (target)
            Ref::operator=(target->Sceneling());
    }
    template <class T>
    ObjectOf(T* target) : ObjectOf(engine::Ref<T>(target)) {}
    ObjectOf(std::nullptr_t) {}
};

namespace detail {
void LogMissing(const char* pattern, const std::type_info& type, const engine::Sceneling& searched);
/// By name, level by level, the start included; only objects that `carries` accepts.
engine::Ref<engine::Sceneling> FindDeep(const engine::Ref<engine::Sceneling>& start, std::string_view name,
                                        bool (*carries)(const engine::Sceneling&));
}

/// Look-ups of components that log what is missing, quiet ones, and operations on objects that may be absent.
inline namespace CustomVelmoExtensions {

// Expected to be there: one error in the log when it is not. An absent object gives null silently.

template <class T>
engine::Ref<T> GetComponentSafe(const ObjectOf& object) {
    if (!object) return {};
    const engine::Ref<T> found = object->FindComponent<T>();
    if (!found) [[unlikely]]
        detail::LogMissing("Component '{0}' not found on game object with name '{1}'.", typeid(T), *object);
    return found;
}
/// All on the object itself; none is no fault.
template <class T>
engine::List<engine::Ref<T>> GetComponentsSafe(const ObjectOf& object) {
    engine::List<engine::Ref<T>> found;
    if (object) object->FindAll(found);
    return found;
}
/// All on the object and below it, each parent before its children.
template <class T>
engine::List<engine::Ref<T>> GetComponentsInChildrenSafe(const ObjectOf& object, bool includeInactive = false) {
    engine::List<engine::Ref<T>> found;
    if (object) object->FindAllInChildren(found, includeInactive);
    return found;
}
template <class T>
engine::Ref<T> GetComponentInChildrenSafe(const ObjectOf& object, bool includeInactive = false) {
    if (!object) return {};
    const engine::Ref<T> found = object->FindInChildren<T>(includeInactive);
    if (!found) [[unlikely]]
        detail::LogMissing("Component '{0}' not found in children of game object with name '{1}'.", typeid(T), *object);
    return found;
}
template <class T>
engine::Ref<T> GetComponentInParentsSafe(const ObjectOf& object) {
    if (!object) return {};
    const engine::Ref<T> found = object->FindInParents<T>(true);
    if (!found) [[unlikely]]
        detail::LogMissing("Component '{0}' not found on parents of game object with name '{1}'.", typeid(T), *object);
    return found;
}

// Quiet.

/// The object itself first, then each parent, inactive ones too.
template <class T>
engine::Ref<T> GetComponentInParents(const ObjectOf& object) {
    return object ? object->FindInParents<T>(true) : engine::Ref<T>();
}
/// On the nearest object of this name that has one, itself included; nothing when that object is switched off.
template <class T>
engine::Ref<T> GetComponentInChildren(const ObjectOf& object, std::string_view name, bool includeInactive = false) {
    const engine::Ref<engine::Sceneling> found =
        detail::FindDeep(object, name, [](const engine::Sceneling& at) { return bool(at.FindComponent<T>()); });
    return found && (includeInactive || found->IsActiveSelf()) ? found->FindComponent<T>() : engine::Ref<T>();
}
/// For hot paths, on objects that are there.
template <class T>
engine::Ref<T> GetComponentNotAlloc(const ObjectOf& object) {
    return object->FindComponent<T>();
}
template <class T>
engine::Ref<T> AddUniqueComponent(const ObjectOf& object) {
    return object->FindOrAdd<T>();
}

inline void SetActiveSafe(const ObjectOf& object, bool isActive) {
    if (object) object->SetActive(isActive);
}
/// With all its parents.
inline bool IsActive(const ObjectOf& object) { return object->IsActive(); }
inline bool IsActiveSafe(const ObjectOf& object) { return object && object->IsActive(); }
inline bool CompareTagSafe(const ObjectOf& object, engine::Name tag) { return object && object->Tag() == tag; }
/// "Car/Door"; "NULL" when it is absent.
inline std::string GetFullPath(const ObjectOf& object) { return object ? object->Path() : "NULL"; }

void AddClickListener(const engine::Ref<engine::Button>& button, engine::Listener<> handler);
template <class T, class F>
void AddClickListener(const engine::Ref<engine::Button>& button, T* owner, F function) {
    AddClickListener(button, engine::Listener<>(owner, function));
}
/// Those that content bound stay.
void RemoveAllListeners(const engine::Ref<engine::Button>& button);

}
}
