#pragma once
#include "engine/core/Ref.h"

namespace engine {
class Sceneling;
}

namespace App {

/// Where AI modules and states ask whom to attack.
class ITargetManager {
public:
    virtual ~ITargetManager() = default;
    virtual engine::Ref<engine::Sceneling> GetTarget() = 0;
    /// One that can be seen within weapon range.
    virtual engine::Ref<engine::Sceneling> GetVisibleTargetInRange() = 0;
};

}
