#pragma once
#include "engine/loop/Profiler.h"
#include "engine/scene/Component.h"

namespace engine {

/// `Guarded`, and counted by the profiler: for what runs in many frames or may take long.
template <class F>
bool Profiled(const Component* component, const char* what, F&& call) {
    const Profiler::Scope scope(component, what);
    return Guarded(component, what, std::forward<F>(call));
}

}
