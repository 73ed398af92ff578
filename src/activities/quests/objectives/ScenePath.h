#pragma once
#include "engine/scene/Scene.h"

namespace App {

/// The component on the active object with this path in the loaded scenes; nothing for an empty path.
template <class T>
engine::Ref<T> FindAtScenePath(const std::string& path) {
    engine::List<engine::Ref<T>> all;
    if (!path.empty()) engine::Scenes::FindAll(all);
    for (const auto& component : all)
        if (component->Sceneling()->Path() == path) return component;
    return {};
}

}
