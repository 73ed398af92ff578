#pragma once
#include "engine/scene/Component.h"

namespace engine {

/// Windows for developers, over the finished picture. While one is there, pointers reach nothing
/// below, and keys but Escape are for it alone.
class Panels {
public:
    /// `draw` makes the windows anew in each frame that is drawn, until it is removed or the owner is gone.
    static void Add(const Ref<Component>& owner, std::function<void()> draw);
    static void Remove(const Ref<Component>& owner);
};

}
