#pragma once
#include "engine/scene/Component.h"

namespace App {

/// Locks named actions.
class InputLockerManager final : public engine::Component {
    ENGINE_TYPE(InputLockerManager)
public:
    void LockActions(const engine::List<std::string>& actionNames);
    void UnlockActions(const engine::List<std::string>& actionNames);
    void UnlockAllActions();
};

}
