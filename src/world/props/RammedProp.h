#pragma once
#include "engine/scene/Component.h"
#include "world/props/IRammable.h"

namespace engine {
class Blueprint;
}

namespace App {

/// Scenery until the hero drives into it: then one that can fall takes its place.
class RammedProp final : public engine::Component, public IRammable {
    ENGINE_TYPE(RammedProp)
public:
    bool Fall(const engine::Ref<engine::Sceneling>& vehicle, engine::Vector3 velocity) override;

private:
    engine::Held<engine::Blueprint> m_Falling; ///< a `BreakableItem`
};

}
