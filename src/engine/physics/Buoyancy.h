#pragma once
#include "engine/scene/Component.h"

namespace engine {

class Body;

/// Tells floating bodies where the water's surface is. Put it beside the water's trigger.
class WaterSource : public Component {
    ENGINE_TYPE(WaterSource)
public:
    /// The height of the surface above or below a point; nothing outside this water.
    virtual std::optional<float> SurfaceAt(Vector3 point) const = 0;
};

/// A box-shaped hull that floats the nearest body above it, and resists its motion through the water. It finds a
/// source by touching its trigger, or is given one.
class WaterObject final : public Builtin {
    ENGINE_TYPE(WaterObject)
public:
    void ClearSources() { m_Sources.Clear(); }
    /// Makes it the current one: it is asked before the others.
    void EnterSource(const Ref<WaterSource>& source);

private:
    void OnTriggerEnter(const Ref<Collider>& other) override;
    void OnPhysicsStep(float) override;
    std::optional<float> SurfaceAt(Vector3 point) const;

    Vector3 m_Keel;                   ///< the middle of the hull's bottom, in the object's space
    Vector3 m_Size{1, 1, 1};          ///< metres
    float m_Draft = 0.3f;             ///< metres of the hull below the surface at rest; beyond its height it sinks
    Vector3 m_Drag{2, 4, 0.3f};       ///< share of the speed along each own axis lost in a second
    List<Ref<WaterSource>> m_Sources; ///< the current one last
};

}
