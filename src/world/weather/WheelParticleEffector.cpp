/*
 * Throws spray from a wheel that turns fast enough on wet ground. Each physics step OnPhysicsStep
 * requests a sample at the contact point, and Emit receives the answer later and compares it with
 * the barrier.
 */
#include "world/weather/WheelParticleEffector.h"
#include "engine/physics/Wheel.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "world/weather/WeatherController.h"

ENGINE_DESCRIBE(Zt::WeatherSystem::WheelParticleEffectorData) {
    ENGINE_FIELD(barrier);
    ENGINE_FIELD(speedThreshold);
    ENGINE_FIELD(effect);
}
ENGINE_DESCRIBE(Zt::WeatherSystem::WheelParticleEffector) { ENGINE_FIELD(data); }
ENGINE_DESCRIBE(App::WheelEffectsManager) { ENGINE_FIELD(Data); }

namespace Zt::WeatherSystem {

void WheelParticleEffector::OnObjectEnabled() { m_WheelCollider = FindComponent<engine::Wheel>(); }

void WheelParticleEffector::OnPhysicsStep(float) {
    // One turn per minute is 360 degrees in 60 seconds. The default threshold of 1000 is thus
    // reached at about 167 rpm, in either direction.
    constexpr float DegreesPerSecondPerRpm = 6;
    if (!data || !m_WheelCollider) return;
    if (std::abs(m_WheelCollider->Rpm()) * DegreesPerSecondPerRpm < data->speedThreshold) return;
    const engine::WheelContact& contact = m_WheelCollider->GroundContact();
    if (!WeatherParticleController::TryGetColliderSurface(contact.collider)) return;
    WeatherController::RegisterSamplingCallback(contact.point, contact.normal, {this, &WheelParticleEffector::Emit});
    // The wheel has moved on when the answer arrives; the offset lets the spray start at its
    // present position.
    m_samplingHitOffset = contact.point - Sceneling()->Position();
}

void WheelParticleEffector::Emit(uint8_t sample) {
    // With the default barrier, sample 50 still sprays and 51 does not.
    if (data && sample <= data->barrier) data->Emit(Sceneling()->Position() + m_samplingHitOffset);
}

}

engine::Ref<App::WheelEffectsManager> App::WheelEffectsManager::Instance() {
    return ServiceLocator::Get<WheelEffectsManager>(false);
}
