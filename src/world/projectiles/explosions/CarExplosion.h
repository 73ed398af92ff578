#pragma once
#include "engine/math/Curve.h"
#include "engine/scene/Blueprint.h"
#include "world/abilities/AbilitySounds.h"
#include "world/characters/ragdoll/BodyHold.h"

namespace engine {
class AudioSource;
}

namespace App {

class Health;

/// Marks a car whose wheels were inflated, until it is repaired.
class SyringeCarRepair final : public engine::Component {
    ENGINE_TYPE(SyringeCarRepair)
};

/// Swells a car's wheels for three seconds and blows them up. They come back when the car is repaired or despawns.
class CarExplosion final : public engine::Component {
    ENGINE_TYPE(CarExplosion)
public:
    /// Goes back to its pool at once when the car has no wheels, or was hit already.
    void SetTarget(const engine::Ref<engine::Sceneling>& car);

private:
    void OnObjectCreated() override;
    void OnFrame(float deltaTime) override;
    void Explosion();
    void FlingPeople();
    void RepairWheelsAndDestroy();

    engine::Curve sizeCurve; ///< over seconds: the wheels grow by two thirds of it
    engine::Held<engine::Blueprint> explosionBlueprint, smokeBlueprint; ///< at each wheel
    engine::LayerMask targetMask;
    AbilitySounds sounds;
    float impulseRadius = 10; ///< metres
    float hitUpPower = 5;     ///< metres a second

    engine::Ref<engine::AudioSource> audioSource;
    BodyHold m_Hold; ///< tells when the car despawns
    engine::Ref<engine::Sceneling> target;
    engine::Ref<Health> carHealth;
    engine::List<engine::Ref<engine::Sceneling>> m_Wheels;
    engine::Vector3 wheelScaleIni;
    engine::List<engine::LifeRef<engine::Sceneling>> m_Effects; ///< the explosions and smokes that it has shown
    float time = 0;                                             ///< seconds since it began
    bool exploded = false;
};

}
