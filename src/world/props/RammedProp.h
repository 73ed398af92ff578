#pragma once
#include "engine/scene/Component.h"

namespace engine {
class Blueprint;
}

namespace App {

/// Scenery until a vehicle fells it: then a tree that can fall takes its place.
class RoadsideTree final : public engine::Component {
    ENGINE_TYPE(RoadsideTree)
public:
    static constexpr float BreakMomentum = 6000; ///< kg m/s

    /// It flies ahead of the vehicle.
    void Fall(const engine::Ref<engine::Sceneling>& vehicle, engine::Vector3 velocity);

private:
    engine::Held<engine::Blueprint> m_Felled; ///< a `BreakableItem`
};

}
