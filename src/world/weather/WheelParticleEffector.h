#pragma once
#include "engine/scene/Component.h"
#include "world/weather/WeatherParticles.h"

namespace engine {
class Wheel;
}

namespace Zt::WeatherSystem {

class WheelParticleEffectorData final : public engine::Asset {
    ENGINE_TYPE(WheelParticleEffectorData)
public:
    void Emit(engine::Vector3 position) const { WeatherParticleController::Emit(effect, position, 1); }
    void Release() const { effect->Release(); }

    uint8_t barrier = 50;        ///< the driest sample that still sprays
    float speedThreshold = 1000; ///< degrees per second of the wheel
    engine::Held<WeatherParticleDataDataform> effect;
};

/// Throws spray from a wheel where the road is wet.
class WheelParticleEffector final : public engine::Component {
    ENGINE_TYPE(WheelParticleEffector)
public:
    void SetData(const engine::Held<WheelParticleEffectorData>& value) { data = value; }

private:
    void OnObjectEnabled() override;
    void OnPhysicsStep(float) override;
    void Emit(uint8_t sample);

    engine::Held<WheelParticleEffectorData> data;
    engine::Ref<engine::Wheel> m_WheelCollider;
    engine::Vector3 m_samplingHitOffset; ///< from this object to the contact point
};

}

namespace App {

using Zt::WeatherSystem::WheelParticleEffector;

/// Holds the spray settings of a scene that has weather.
class WheelEffectsManager final : public engine::Component {
    ENGINE_TYPE(WheelEffectsManager)
public:
    /// Nothing when the scene has none.
    static engine::Ref<WheelEffectsManager> Instance();
    void Equip(const engine::Ref<WheelParticleEffector>& effector) const { effector->SetData(Data); }

    engine::Held<Zt::WeatherSystem::WheelParticleEffectorData> Data;
};

}
