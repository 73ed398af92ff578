#pragma once
#include "app/gameplay/GameplayManager.h"

namespace App {

/// Brings the lock that is picked into the city.
class LockpickingSceneManager final : public GameplayManager {
    ENGINE_TYPE(LockpickingSceneManager)
public:
    bool IsActive() const;
};

}
