#pragma once
#include "engine/scene/Component.h"

namespace App {

/// The player's job in a garbage truck.
class GarbageTruckDispatching final : public engine::Component {
    ENGINE_TYPE(GarbageTruckDispatching)
public:
    void MissionFailed();
};

}
