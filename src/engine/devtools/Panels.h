#pragma once
#include "engine/scene/Component.h"

namespace engine {

/// Developer windows, drawn over the frame. While one is open it captures pointers and all keys but Escape.
class Panels {
public:
    /// `draw` is called in each rendered frame, until it is removed or its owner is destroyed.
    static void Add(const Ref<Component>& owner, std::function<void()> draw);
    static void Remove(const Ref<Component>& owner);
};

}
