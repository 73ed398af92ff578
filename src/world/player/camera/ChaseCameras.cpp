#include "world/player/camera/ChaseCameras.h"
#include "engine/core/Describe.h"
#include "engine/loop/Time.h"
#include "engine/physics/Physics.h"
#include "foundation/app/Layers.h"
#include "world/vehicles/VehicleComponents.h"

ENGINE_DESCRIBE(App::ChaseCamera) {
    ENGINE_FIELD(smooth);
    type.Order(engine::Hook::LateFrame, 200);
}
ENGINE_DESCRIBE(App::AirplaneCamera) {}
ENGINE_DESCRIBE(App::HelicopterCamera) {}
ENGINE_DESCRIBE(App::DroneCameraModeCamera) {}

namespace App {

using engine::Quaternion, engine::Vector3;

void ChaseCamera::OnActivate() {
    m_HasTarget = false;
    m_Free = 1;
    m_Lift = 0;
    m_Eye = m_Placed = Sceneling()->Position();
    m_View = m_ShownView = Sceneling()->Forward();
}

void ChaseCamera::Chase(const engine::Ref<engine::Sceneling>& target, float deltaTime) {
    if (!isActive || !target || deltaTime <= 0) return;
    const Vector3 position = target->Position(), forward = target->Forward();
    if (!std::exchange(m_HasTarget, true)) {
        m_Position = position;
        m_Forward = forward;
    }
    // It covers a fixed fraction of the way in each physics step. Between two frames the target is interpolated: so
    // the picture is as steady as the vehicle, whatever the frame rate.
    const float left = 1 - engine::Clamp01(engine::Time::PhysicsDelta() * smooth);
    const float steps = deltaTime / engine::Time::PhysicsDelta();
    const float kept = std::pow(left, steps), drift = left > 0 ? (1 - kept) / (steps * -std::log(left)) : 0;
    const auto follow = [&](Vector3 at, Vector3& before, Vector3 now) {
        const Vector3 moved = now - std::exchange(before, now);
        return now + (at - now + moved) * kept - moved * drift;
    };
    if (Distance(Sceneling()->Position(), m_Placed) > 0.01f) m_Eye = Sceneling()->Position();
    m_Eye = follow(m_Eye, m_Position, position);
    if (Distance(Sceneling()->Forward(), m_ShownView) > 0.01f) m_View = Sceneling()->Forward();
    m_View = follow(m_View, m_Forward, forward);
    Sceneling()->SetForward(m_View);
    AvoidWalls(*target, deltaTime);
    m_ShownView = Sceneling()->Forward();
}

/// Moves nearer to the vehicle rather than into the house behind it.
void ChaseCamera::AvoidWalls(const engine::Sceneling& target, float deltaTime) {
    constexpr float Radius = 0.3f, Return = 0.8f; // metres, and shares a second
    const auto vehicle = target.FindInParents<VehicleComponents>();
    const Vector3 body = vehicle ? vehicle->Sceneling()->Position() + Vector3::Up : m_Eye, path = m_Eye - body;
    float free = 1;
    if (const float length = path.Length(); length > 1) {
        std::array<engine::RayHit, 16> hits;
        const int count = engine::Physics::CastSphere(
            hits, body, Radius, path / length, length,
            {.layers = LayerMasks::Of({Layers::Default, Layers::Climbable, Layers::Ground, Layers::NotClimb}),
             .hitsTriggers = false,
             .without = vehicle->Sceneling(),
             .blocksSight = true});
        for (const engine::RayHit& hit : std::span(hits).first(size_t(count)))
            if (!hit.body && hit.distance > 0) free = std::min(free, hit.distance / length);
    }
    m_Free = std::min(free, m_Free + Return * deltaTime);
    m_Placed = body + path * m_Free;
    LookOver(vehicle ? vehicle->Sceneling() : engine::Ref<engine::Sceneling>(), body, path.Length() * (1 - m_Free),
             deltaTime);
    Sceneling()->SetPosition(m_Placed);
}

/// Right behind its tail one would see nothing else: the eye rises by what it misses of its distance, and looks down so
/// that the vehicle stays where it was in the picture.
void ChaseCamera::LookOver(const engine::Ref<engine::Sceneling>& vehicle, Vector3 body, float missing,
                           float deltaTime) {
    constexpr float Rise = 0.5f, Gap = 0.3f, Speed = 6; // metres for each that is missing, metres, and a second
    const auto below = [&] {
        const Vector3 way = m_Placed - body;
        return std::atan2(way.y, std::max(way.Flat().Length(), 0.5f)) * engine::ToDegrees;
    };
    float wanted = missing * Rise;
    const engine::RayHit roof = engine::Physics::CastRay(
        m_Placed, Vector3::Up, wanted + Gap, {.hitsTriggers = false, .without = vehicle, .blocksSight = true});
    if (roof) wanted = std::max(roof.distance - Gap, 0.0f);
    m_Lift = engine::MoveTowards(m_Lift, wanted, Speed * deltaTime);
    const float before = below();
    m_Placed += Vector3::Up * m_Lift;
    if (m_Lift > 0) Sceneling()->SetRotation(Sceneling()->Rotation() * Quaternion::Euler(below() - before, 0, 0));
}

void DroneCameraModeCamera::OnActivate() {
    ChaseCamera::OnActivate();
    _onTargetPosition = false;
}

void DroneCameraModeCamera::OnLateFrame(float deltaTime) {
    if (isActive && Target && !std::exchange(_onTargetPosition, true))
        Sceneling()->SetPose(Target->Position(), Target->Rotation());
    Chase(Target, deltaTime);
}

}
