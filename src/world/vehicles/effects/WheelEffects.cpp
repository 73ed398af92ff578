#include "world/vehicles/effects/WheelEffects.h"
#include "engine/core/Describe.h"
#include "engine/effects/Particles.h"
#include "engine/physics/Wheel.h"
#include "engine/scene/Blueprint.h"
#include "world/weather/WheelParticleEffector.h"

ENGINE_DESCRIBE(App::WheelEffects) {
    ENGINE_FIELD(SkidTrailBlueprint);
    ENGINE_FIELD(skidParticles);
}

namespace App {

engine::Ref<engine::Sceneling> WheelEffects::skidTrailsDetachedParent;

void WheelEffects::OnInitialize() {
    m_WheelCollider = FindComponent<engine::Wheel>();
    if (const auto weather = WheelEffectsManager::Instance())
        weather->Equip(Sceneling()->FindOrAdd<WheelParticleEffector>());
    if (!skidTrailsDetachedParent) skidTrailsDetachedParent = engine::Sceneling::Create("Skid Trails - Detached");
}

void WheelEffects::EmitTyreSmoke() {
    engine::Vector3 center;
    engine::Quaternion rotation;
    m_WheelCollider->WorldPose(center, rotation);
    const engine::Vector3 contact = center - Sceneling()->Up() * m_WheelCollider->Radius();
    if (skidParticles) {
        skidParticles->Sceneling()->SetPosition(contact);
        skidParticles->Play();
    }
    if (!std::exchange(skidding, true) && SkidTrailBlueprint)
        m_SkidTrail = SkidTrailBlueprint->Instantiate(contact, {}, Sceneling());
}

void WheelEffects::OnLateFrame(float) {
    // The body dives under braking: hanging rigidly from it, the mark would sink into the road.
    if (m_SkidTrail && m_WheelCollider->IsGrounded()) {
        const engine::Vector3 position = m_SkidTrail->Position();
        m_SkidTrail->SetPosition({position.x, m_WheelCollider->GroundContact().point.y, position.z});
    }
}

void WheelEffects::EndSkidTrail() {
    if (!std::exchange(skidding, false)) return;
    if (const auto trail = std::exchange(m_SkidTrail, {})) {
        trail->SetParent(skidTrailsDetachedParent);
        trail->Destroy(10);
    }
    if (skidParticles) skidParticles->Stop();
}

}
