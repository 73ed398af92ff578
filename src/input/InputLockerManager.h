/*
 * Declares the component through which callers lock and unlock input actions by name, in groups or
 * all at once, and tell it which buttons depend on them.
 */
#pragma once
#include "engine/scene/Component.h"

namespace App {

// Declared only, which is enough for the references below.
class EasyButton;

/// Locks named actions.
class InputLockerManager final : public engine::Component {
    ENGINE_TYPE(InputLockerManager)
public:
    void LockActions(const engine::List<std::string>& actionNames);
    void UnlockActions(const engine::List<std::string>& actionNames);
    void UnlockAllActions();
    /// Hides while its action is locked.
    void RegisterEasyButton(const engine::Ref<EasyButton>& button);
    void UnregisterEasyButton(const engine::Ref<EasyButton>& button);
};

}
