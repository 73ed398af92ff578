#pragma once
#include "world/weather/WeatherParticles.h"
#include "world/weather/WeatherSampling.h"

namespace engine {
class Animator;
}

namespace Zt::WeatherSystem {

class AnimatorFootParticleEffectorData final : public engine::Asset {
    ENGINE_TYPE(AnimatorFootParticleEffectorData)
public:
    void Emit(engine::Vector3 position, float audioMultiplier) const {
        WeatherParticleController::Emit(effect, position, audioMultiplier);
    }
    void Release() const { effect->Release(); }

    WeatherSample barrier = 50;            ///< the driest sample that still splashes
    WeatherSample soundMuffleBarrier = 25; ///< the driest one at full volume
    float soundMuffle = 0.5f;              ///< the volume of drier ones
    engine::LayerMask layerMask;
    float offset = 0.125f; ///< metres above the foot at which the ray starts
    float distance = 1;    ///< metres
    engine::Held<WeatherParticleDataDataform> effect;
};

/// Splashes where a foot steps or lands in a puddle. Footfalls call its two operations by name.
class AnimatorFootParticleEffector final : public engine::Component {
    ENGINE_TYPE(AnimatorFootParticleEffector)
public:
    void RightFootSplash() { Splash(m_rightFoot, m_rightSplash, {this, &AnimatorFootParticleEffector::EmitRight}); }
    void LeftFootSplash() { Splash(m_leftFoot, m_leftSplash, {this, &AnimatorFootParticleEffector::EmitLeft}); }

private:
    void OnObjectEnabled() override;
    void OnObjectDisabled() override;
    void OnFrame(float) override;
    void Splash(const engine::Ref<engine::Sceneling>& foot, engine::Vector3& place, const SamplingCallback& callback);
    void EmitRight(WeatherSample sample);
    void EmitLeft(WeatherSample sample);
    void Emit(engine::Vector3 position, WeatherSample sample) const;

    engine::Held<AnimatorFootParticleEffectorData> data;
    engine::Ref<engine::Animator> m_Animator;
    engine::Ref<engine::Sceneling> m_rightFoot, m_leftFoot;
    engine::Vector3 m_rightSplash, m_leftSplash; ///< where each foot was at its last request
    bool m_fallSplash = false;                   ///< a landing splashed in the previous frame
    float m_splashForce = 0;
    float m_splashThreshold = 0.2f;
    engine::Name m_ForwardPropertyHash = "Forward";
    engine::Name m_CrouchingStateHash = "Base Layer.Crouching"; ///< the state that a landing leads to
    engine::Name m_AirborneStateHash = "Base Layer.Airborne";
};

}
