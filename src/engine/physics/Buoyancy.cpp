/*
 * Pushes a hull up and brakes it in the water, separately at four points in each physics step, so
 * that uneven depths also turn the body. Touching a trigger with a source beside it puts that
 * source last in the list, and the surface is asked for from the last to the first.
 */
#include "engine/physics/Buoyancy.h"
#include "engine/core/Describe.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"

ENGINE_DESCRIBE(engine::WaterSource) {}
ENGINE_DESCRIBE(engine::WaterObject) {
    ENGINE_FIELD(m_Keel);
    ENGINE_FIELD(m_Size);
    ENGINE_FIELD(m_Draft);
    ENGINE_FIELD(m_Drag);
}

namespace engine {

void WaterObject::EnterSource(const Ref<WaterSource>& source) {
    // Removing it first keeps it single and moves it to the end.
    m_Sources.Remove(source);
    m_Sources.Add(source);
}

void WaterObject::OnTriggerEnter(const Ref<Collider>& other) {
    if (const auto source = other->FindComponent<WaterSource>()) EnterSource(source);
}

std::optional<float> WaterObject::SurfaceAt(Vector3 point) const {
    for (int i = m_Sources.Count(); i-- > 0;)
        if (const auto surface = m_Sources[i] ? m_Sources[i]->SurfaceAt(point) : std::nullopt) return surface;
    return {};
}

/// Each quarter of the hull carries a quarter of the weight at the draft, and more when it is deeper.
void WaterObject::OnPhysicsStep(float) {
    static constexpr Vector3 Quarters[] = {{-0.4f, 0, -0.3f}, {0.4f, 0, -0.3f}, {-0.4f, 0, 0.3f}, {0.4f, 0, 0.3f}};
    const Ref<Body> body = FindInParents<Body>();
    if (!body || body->IsKinematic() || m_Sources.IsEmpty() || m_Draft <= 0) return;
    const Quaternion rotation = body->Rotation();
    const float share = body->Mass() / std::size(Quarters);
    for (const Vector3 quarter : Quarters) {
        // Through the body's space: the transform is interpolated and lags behind the simulation.
        const Vector3 local = body->Sceneling()->PointToLocal(Sceneling()->PointToWorld(m_Keel + quarter * m_Size));
        const Vector3 point = body->Position() + rotation * local;
        // Without water the depth is 0; it is capped at the hull's height, which limits the lift.
        const float depth = std::min(SurfaceAt(point).value_or(point.y) - point.y, m_Size.y);
        if (depth <= 0) continue;
        const Vector3 resistance = rotation * (rotation.Inverse() * body->VelocityAt(point) * m_Drag);
        // With a draft of 0.3, a depth of 0.15 gives 0.5: half of the quarter's weight and half
        // the drag. Lift grows past 1, drag does not.
        const float wet = depth / m_Draft;
        body->AddForceAt((Physics::Gravity() * -wet - resistance * std::min(wet, 1.0f)) * share, point);
    }
}

}
