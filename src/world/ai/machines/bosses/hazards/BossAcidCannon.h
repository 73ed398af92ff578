#pragma once
#include "engine/scene/Layers.h"
#include "foundation/app/BaseBehaviour.h"

namespace engine {
class Particles;
struct RayHit;
}

namespace App {

/// A spray along its forward axis that burns people with acid and knocks riders off their bicycles and boards.
class BossAcidCannon final : public BaseBehaviour {
    ENGINE_TYPE(BossAcidCannon)
public:
    bool IsShooting = false;
    float MaxDistance = 10; ///< metres
    float Distance = 0;     ///< metres that it reaches now

private:
    void OnObjectCreated() override { Hide(); }
    void OnPhysicsStep(float step) override;
    void Hide();
    void StretchFlow(float length) const;
    engine::RayHit CastSpray(engine::Vector3 direction) const;
    void Sweep(float step);
    void Soak(const engine::Ref<engine::Collider>& collider) const;

    engine::Ref<engine::Sceneling> waterFlowObject; ///< a beam one metre long, shown only with `debug`
    engine::Ref<engine::Particles> waterFlowParticles;
    engine::LayerMask layerMask;
    bool debug = false;
    float Pulse = -1;                     ///< how far the spray dips, -1..5
    bool PulseBool = false;               ///< it is on its way back up
    engine::Ref<engine::Sceneling> owner; ///< attacker for the burns; may be null
};

}
