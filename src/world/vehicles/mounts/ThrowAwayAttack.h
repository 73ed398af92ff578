#pragma once
#include "engine/audio/AudioClip.h"
#include "engine/physics/Physics.h"
#include "world/vehicles/VehicleComponent.h"

namespace App {

class RagdollHelper;

/// A sweep in front of an animal that throws people and vehicles aside and hurts them.
class ThrowAwayAttack final : public VehicleComponent {
    ENGINE_TYPE(ThrowAwayAttack)
public:
    struct HitItemInfo {
        engine::Ref<engine::Sceneling> Sceneling;
        engine::RayHit Hit;
    };

    void Attack();
    /// The victims of a new sweep, each once. Drivers are thrown out of their vehicles on the way.
    engine::List<HitItemInfo> GetInteractObjects() const;

private:
    engine::Vector3 AttackDirection() const { return Sceneling()->Forward() + engine::Vector3::Up; }
    void AddForceHuman(RagdollHelper& ragdoll) const;
    void AddForceVehicle(const HitItemInfo& victim) const;
    /// Takes the `divisor`th part of its hit points.
    void Hurt(const engine::Ref<engine::Sceneling>& victim, float divisor,
              const engine::Held<engine::AudioClip>& sound) const;

    float m_Radius = 1;                                                             ///< metres; also the sweep's length
    float m_HumanMassForceMultiplicator = 10, m_VehicleMassForceMultiplicator = 10; ///< newton seconds per kg
    engine::Ref<engine::Sceneling> m_Origin;
    engine::LayerMask m_LayerMask;
    engine::Held<engine::AudioClip> m_HumanImpactAudioClip, m_VehicleImpactAudioClip; ///< may be missing
    float m_HumanDamageMultiplier = 2, m_VehicleDamageMultiplier = 5;                 ///< hits that kill
};

}
