#pragma once
#include "engine/core/Event.h"
#include "foundation/app/Guard.h"

namespace App {

/// What is called when a load ends: `{this, &Lamp::OnLoaded}` or `{this, [...](...) {...}}`.
template <class... Args>
struct LoadCallback : engine::Listener<Args...> {
    template <class T, class F>
    LoadCallback(T* owner, F function)
        : engine::Listener<Args...>(owner, function), IsComparable(std::is_member_function_pointer_v<F>) {}
    bool IsComparable; ///< lambdas of one place in the source may hold different things
};

/// The callbacks of one load.
template <class... Args>
class LoadCallbacks {
public:
    /// A member function is added once.
    void Add(LoadCallback<Args...> callback) {
        if (!callback.IsComparable || !m_Waiting.Contains(callback)) m_Waiting.Add(std::move(callback));
    }
    /// Each once, in the order added; a failure does not stop the others. Callbacks added meanwhile wait again.
    void Call(Args... args) {
        for (const LoadCallback<Args...>& callback : std::exchange(m_Waiting, {}))
            if (callback) Guard(callback.Owner(), "what waits for a load", [&] { callback(args...); });
    }
    void Clear() { m_Waiting.Clear(); }

private:
    engine::List<LoadCallback<Args...>> m_Waiting;
};

}
