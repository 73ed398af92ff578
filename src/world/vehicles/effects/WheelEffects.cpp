/*
 * Draws the tyre smoke and skid mark of one wheel. `EmitTyreSmoke` starts the smoke and sets
 * `skidding`; from then on the late frames create the mark and keep it at road height, until
 * `EndSkidTrail` clears the flag. While it is drawn the mark hangs from the wheel and so moves
 * along with it; a finished one passes to a static parent shared by the wheels.
 */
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
    skidding = true;
}

void WheelEffects::OnLateFrame(float) {
    if (!skidding) return;
    // `skidding` stays set here, so a new mark begins where the wheel touches down again.
    if (!m_WheelCollider->IsGrounded()) return LeaveMark(); // over an edge it would be drawn through the air
    const engine::Vector3 contact = m_WheelCollider->GroundContact().point;
    if (!m_SkidTrail && SkidTrailBlueprint) m_SkidTrail = SkidTrailBlueprint->Instantiate(contact, {}, Sceneling());
    if (!m_SkidTrail) return;
    // The body dives under braking: hanging rigidly from it, the mark would sink into the road.
    const engine::Vector3 position = m_SkidTrail->Position();
    m_SkidTrail->SetPosition({position.x, contact.y, position.z});
}

void WheelEffects::LeaveMark() {
    if (const auto trail = std::exchange(m_SkidTrail, {})) {
        trail->SetParent(skidTrailsDetachedParent);
        trail->Destroy(10);
    }
}

void WheelEffects::EndSkidTrail() {
    // Clearing the flag first makes a second call, such as the one on despawn, do nothing.
    if (!std::exchange(skidding, false)) return;
    LeaveMark();
    if (skidParticles) skidParticles->Stop();
}

}
