#pragma once
#include "world/abilities/gravity/AbilityGravityBase.h"

namespace App {

/// Area anti-gravity: people and vehicles around the hero rise and hover while it runs, then fall and take damage.
class AbilityLiftObjects final : public Ability {
    ENGINE_TYPE(AbilityLiftObjects)
public:
    bool CanActivate() override;
    bool CanDeactivate() override { return Ability::CanDeactivate() && fallReadyTimer.Done(); }
    float GetEnergyConsumationModifier() override;

private:
    void OnActivated(engine::Vector3 position) override;
    void OnUpdate(float) override { PlayCastAnimation(); }
    void OnDeactivated() override;
    void OnPhysicsStep(float step) override { TickTargets(targets, step); }

    std::span<const engine::Ref<engine::Collider>> FindColliders(float radius);
    int GetNumberOfTargetsInRadius(float radius);
    bool GetTargetsInRadius(float radius);
    void AddHumanTarget(const engine::Ref<engine::Sceneling>& object);
    void AddTarget(const engine::Ref<engine::Sceneling>& object, TargetType type);
    void OnCollisionHit(GravityTarget& target, const engine::Contact& collision);

    engine::LayerMask targetMask = LayerMasks::Of({Layers::Impact, Layers::Enemy});
    float fallReadyDuration = 0.5f; ///< seconds before it can be switched off
    float humanForceMultiplier = 1.5f;
    float vehicleForceMultiplier = 2.5f;
    float fallDamageMultiplier = 0.3f; ///< share of the maximum health that the first impact costs
    AbilitySounds sounds;
    engine::Ref<engine::Sceneling> m_Effect; ///< shown only while it runs; may be missing

    std::array<engine::Ref<engine::Collider>, 64> colliders;
    GravityTargetList targets;
    DurationTimer fallReadyTimer;
};

}
