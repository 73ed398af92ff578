#pragma once
#include "engine/scene/Component.h"

namespace engine {
class Blueprint;
class Body;
}

namespace App {

/// The cheap form of a breakable prop: scenery until a vehicle breaks it. Then one that can fall takes its place.
class RammedProp final : public engine::Component {
    ENGINE_TYPE(RammedProp)
public:
    void Ram(const engine::Ref<engine::Body>& vehicle, engine::Vector3 velocity);

private:
    engine::Held<engine::Blueprint> m_Falling; ///< a `BreakableItem`
};

}
