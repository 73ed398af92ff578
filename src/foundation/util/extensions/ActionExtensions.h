#pragma once

namespace App {

inline namespace ActionExtensions {

/// Raises an event, or calls a function when there is one. The function may replace itself meanwhile.
template <class Action, class... Args>
void SafeInvoke(Action&& action, Args&&... args) {
    if constexpr (requires { action.Raise(std::forward<Args>(args)...); })
        action.Raise(std::forward<Args>(args)...);
    else if (action) {
        const std::decay_t<Action> call = std::forward<Action>(action);
        call(std::forward<Args>(args)...);
    }
}

}
}
