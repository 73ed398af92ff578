#pragma once
#include "engine/core/Event.h"
#include "engine/scene/Blueprint.h"

namespace engine {
class Body;
}

namespace App {

/// A launcher's pooled shell: flies on physics, and tells the launcher where it has struck.
class GrenadeProjectile final : public engine::Component {
    ENGINE_TYPE(GrenadeProjectile)
public:
    /// Right after it was taken from the pool. The launcher's `ExplosionDetection` gets the point of impact.
    template <class Launcher>
    void Initialize(const engine::Ref<Launcher>& bombLauncher) {
        Start([bombLauncher](engine::Vector3 position) {
            if (bombLauncher) bombLauncher->ExplosionDetection(position);
        });
    }
    const engine::Ref<engine::Body>& Rigidbody() const { return m_Rigidbody; }

private:
    void Start(std::function<void(engine::Vector3)> onImpact);
    void OnPhysicsStep(float step) override;
    void Strike(engine::Vector3 position);

    engine::Held<engine::Blueprint> impactParticle, projectileParticle, muzzleParticle; ///< each may be missing
    float colliderRadius = 1; ///< metres; without a sphere collider

    engine::Ref<engine::Body> m_Rigidbody;
    engine::Ref<engine::Sceneling> m_FlightEffect;
    float radius = 0;                                ///< metres
    std::function<void(engine::Vector3)> m_OnImpact; ///< while it flies
};

}
