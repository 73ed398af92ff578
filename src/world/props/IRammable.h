#pragma once
#include "engine/math/Vector.h"
#include "engine/scene/Sceneling.h"

namespace App {

/// Something fixed that gives way to the hero's vehicle.
class IRammable {
public:
    virtual ~IRammable() = default;
    /// It flies ahead of the vehicle. False when it holds.
    virtual bool Fall(const engine::Ref<engine::Sceneling>& vehicle, engine::Vector3 velocity) = 0;
};

}
