#pragma once
#include "engine/core/Map.h"
#include "engine/core/Ref.h"

namespace Zt::VoxelRendering {

/// The enabled components of one class, and those of them that still wait for their registry.
template <class T>
class ComponentQueue {
public:
    void Add(T& component) {
        m_Enabled.Set(&component, &component);
        m_Waiting.Set(&component, &component);
    }
    /// True when it was still waiting.
    bool Remove(T& component) {
        m_Enabled.Remove(&component);
        return m_Waiting.Remove(&component);
    }
    /// For a registry that was emptied or created again.
    template <class Test>
    void Requeue(Test test) {
        for (const auto [key, component] : m_Enabled)
            if (component && test(*component)) m_Waiting.Set(key, component);
    }
    template <class F>
    void ForEachEnabled(F call) const {
        for (const auto [key, component] : m_Enabled)
            if (component) call(*component);
    }
    template <class F>
    void Drain(F handOver) {
        if (m_Waiting.IsEmpty()) return;
        for (const auto [key, component] : std::exchange(m_Waiting, {}))
            if (component) handOver(*component);
    }

private:
    engine::Map<const T*, engine::Ref<T>> m_Enabled, m_Waiting;
};

}
