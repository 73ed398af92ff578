#pragma once
#include "foundation/util/extensions/CustomVelmoExtensions.h"

namespace App {

namespace detail {
/// The engine's own components do not count.
template <class T>
engine::List<engine::Ref<T>> OfGame(engine::List<engine::Ref<T>> found) {
    static_assert(!std::is_base_of_v<engine::Object, T>, "Specified type is not an interface!");
    found.RemoveAll([](const engine::Ref<T>& item) { return item.template Is<engine::Builtin>(); });
    return found;
}
}

inline namespace ScenelingExtensions {

template <class T>
engine::Ref<T> GetOrAddComponent(const ObjectOf& object) {
    return object->FindOrAdd<T>();
}

/// The game's own components that implement T, in their order.
template <class T>
engine::List<engine::Ref<T>> GetInterfaces(const ObjectOf& object) {
    engine::List<engine::Ref<T>> found;
    object->FindAll(found);
    return detail::OfGame(std::move(found));
}
template <class T>
engine::Ref<T> GetInterface(const ObjectOf& object) {
    const auto found = GetInterfaces<T>(object);
    return found.IsEmpty() ? engine::Ref<T>() : found.First();
}
/// The object itself first; inactive ones are left out.
template <class T>
engine::List<engine::Ref<T>> GetInterfacesInChildren(const ObjectOf& object) {
    engine::List<engine::Ref<T>> found;
    object->FindAllInChildren(found);
    return detail::OfGame(std::move(found));
}
template <class T>
engine::Ref<T> GetInterfaceInChildren(const ObjectOf& object) {
    const auto found = GetInterfacesInChildren<T>(object);
    return found.IsEmpty() ? engine::Ref<T>() : found.First();
}

/// Adds everything below the object, each parent before its children.
inline void GetChilds(const ObjectOf& object, engine::List<engine::Ref<engine::Sceneling>>& gList) {
    for (int i = 0; i < object->ChildCount(); ++i) {
        const auto child = object->Child(i);
        gList.Add(child);
        GetChilds(child, gList);
    }
}

}
}
