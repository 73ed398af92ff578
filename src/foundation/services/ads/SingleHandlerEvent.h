#pragma once
#include "engine/core/Event.h"

namespace App {

/// An event with room for one handler: adding replaces it, removing always clears it.
template <class... Args>
class SingleHandlerEvent {
public:
    template <class T, class F>
    void Add(T* owner, F function) {
        m_Handler = engine::Listener<Args...>(owner, function);
    }
    void Remove() { m_Handler = {}; }
    void Raise(Args... args) const {
        if (const engine::Listener<Args...> handler = m_Handler) handler(args...);
    }

private:
    engine::Listener<Args...> m_Handler;
};

}
