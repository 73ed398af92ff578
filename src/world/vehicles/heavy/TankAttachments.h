#pragma once
#include "engine/scene/Component.h"
#include "engine/scene/Layers.h"
#include "foundation/app/WhoIs.h"

namespace engine {
class BoxCollider;
class Particles;
}

namespace App {

class TankManager;
class VehicleComponents;

/// Sprays acid along a growing ray while the minigun button is held: it burns people and knocks riders off.
class AcidCannon final : public engine::Component {
    ENGINE_TYPE(AcidCannon)
public:
    /// Once a physics step.
    void Control(bool isSpraying);

    float Distance = 0; ///< metres that the jet reaches now

private:
    void OnFirstFrame() override;
    void OnPhysicsStep(float) override;
    void Clear();
    void SetJetLength(float metres) const;
    void Burn(const engine::Ref<engine::Collider>& collider) const;

    engine::Ref<engine::Sceneling> waterFlowObject; ///< shows the ray, for debugging
    engine::Ref<engine::Particles> waterFlowParticles;
    float MaxDistance = 10; ///< metres
    engine::LayerMask layerMask;
    bool debug = false;
    float Pulse = -1;       ///< -1..5: sweeps the ray up and down while it hits something
    bool PulseBool = false; ///< `Pulse` is falling
    engine::Ref<TankManager> tankManager;
};

/// The trigger below a tank that crushes cars and kills whoever it rolls over. It is off while the tank stands.
class TankCrushArea final : public engine::Component {
    ENGINE_TYPE(TankCrushArea)
private:
    void OnObjectCreated() override;
    void OnObjectEnabled() override { m_LastPosition.reset(); }
    void OnPhysicsStep(float deltaTime) override;
    void OnTriggerEnter(const engine::Ref<engine::Collider>& other) override;

    bool crushWheels = true;
    engine::Ref<engine::BoxCollider> m_Area;
    std::optional<engine::Vector3> m_LastPosition; ///< in the previous physics step; none when it has just appeared
    engine::Ref<VehicleComponents> m_vehicleComponents;
    WhoIsMask m_allTargetsDef, m_killableDef;
};

}
