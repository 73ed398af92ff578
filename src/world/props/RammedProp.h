#pragma once
#include "engine/scene/Component.h"

namespace engine {
class Blueprint;
}

namespace App {

/// Scenery until the hero drives into it: then one that can fall takes its place.
class RammedProp final : public engine::Component {
    ENGINE_TYPE(RammedProp)
public:
    static constexpr float BreakMomentum = 6000; ///< kg m/s

    /// It flies ahead of the vehicle.
    void Fall(const engine::Ref<engine::Sceneling>& vehicle, engine::Vector3 velocity);

private:
    engine::Held<engine::Blueprint> m_Falling; ///< a `BreakableItem`
};

}
