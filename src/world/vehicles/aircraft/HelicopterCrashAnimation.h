#pragma once
#include "engine/physics/Body.h"
#include "foundation/util/time/DurationTimer.h"
#include "world/vehicles/IVehicleComponent.h"

namespace engine {
class AudioSource;
}

namespace App {

class Health;
class IExplosion;
class WreckDestroyer;

/// A helicopter without hit points spins down, burning, and explodes on impact or after a delay.
class HelicopterCrashAnimation final : public engine::Component, public IRepairable {
    ENGINE_TYPE(HelicopterCrashAnimation)
public:
    static constexpr float ExplosionImpuls = 5; ///< metres per second lost in one contact

    bool Running() const { return running; }
    void Explode();
    /// Undoes a crash, for the next life of a pooled helicopter.
    void Repair() override;

private:
    void OnObjectCreated() override;
    void OnObjectEnabled() override;
    void OnFrame(float) override;
    void OnContactEnter(const engine::Contact& contact) override;
    void BeginCrash();

    float rigidbodyDrag = 0.1f, rigidbodyAngularDrag = 0.1f;
    float explosionDelay = 5; ///< seconds
    engine::Ref<engine::Sceneling> rotorFireGO;

    engine::Ref<engine::Body> _rigidbody;
    engine::Ref<engine::AudioSource> audioSource;
    engine::Ref<Health> health;
    engine::Ref<IExplosion> explosion;
    engine::Ref<VehicleComponents> vehicleComponents; ///< missing on AI helicopters
    engine::Ref<WreckDestroyer> wreckDestroyer;
    DurationTimer explosionTimer;
    bool running = false, exploded = false;

    /// The body's values before the crash.
    struct {
        float drag = 0, angularDrag = 0;
        bool usesGravity = false;
        engine::Freeze frozen{};
    } m_InFlight;
};

}
