#pragma once
#include "engine/scene/Component.h"
#include "foundation/util/extensions/CustomVelmoExtensions.h"

namespace engine {
class Blueprint;
class Body;
}

namespace App {

class BreakableItem;

/// The cheap form of a breakable prop: scenery until something breaks or lifts it. Then one that can fall takes its
/// place.
class DormantProp final : public engine::Component {
    ENGINE_TYPE(DormantProp)
public:
    /// What a weapon or a power wakes on that object. A plant or a wooden thing breaks in its own way.
    static engine::Ref<DormantProp> Of(const ObjectOf& object);
    /// A vehicle runs into it, which may be too slow or too light to break it.
    void Ram(const engine::Ref<engine::Body>& vehicle, engine::Vector3 velocity);
    /// Puts the other in its place. Null once that has happened.
    engine::Ref<BreakableItem> Wake();
    /// For a power that seeks bodies.
    static void WakeAll(engine::Vector3 center, float radius);
    /// What will take its place, as its template has it.
    engine::Ref<BreakableItem> Falling() const;

private:
    engine::Held<engine::Blueprint> m_Falling; ///< a `BreakableItem`
};

}
