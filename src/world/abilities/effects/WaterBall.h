#pragma once
#include "engine/audio/AudioClip.h"
#include "engine/math/Curve.h"
#include "engine/scene/Blueprint.h"
#include "foundation/util/time/DurationTimer.h"

namespace engine {
class Particles;
}

namespace App {

class AbilityWaterBending;

/// The pooled ball of the water-bending power. One that is never thrown goes back by itself.
class WaterBall final : public engine::Component {
    ENGINE_TYPE(WaterBall)
public:
    /// The power, if any, hears what the ball touches and where it lands.
    void Throw(engine::Vector3 target, const engine::Ref<AbilityWaterBending>& ability);
    void PushToPool();

private:
    void OnObjectEnabled() override;
    void OnFrame(float) override;
    engine::Runlet Runlet_Throw(engine::Vector3 target, engine::Ref<AbilityWaterBending> ability);

    engine::Held<engine::AudioClip> preparationClip, throwClip;
    engine::Ref<engine::Particles> _WaterBallParticleSystem;
    engine::Curve _SpeedCurve; ///< share of the way over 0..1 of the flight
    float _Speed = 1;          ///< flights a second
    engine::Held<engine::Blueprint> SplashBlueprint;
    engine::Held<engine::Blueprint> SpillBlueprint; ///< only when it comes in at a slant
    DurationTimer lifeTime;
    bool flying = false;
};

}
