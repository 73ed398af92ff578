#pragma once
#include "engine/physics/Physics.h"
#include "world/abilities/gravity/AbilityGravityBase.h"

namespace App {

/// Telekinesis: lifts the person or vehicle that the camera points at, and throws it at another when switched off.
class AbilityThrowObject final : public Ability {
    ENGINE_TYPE(AbilityThrowObject)
public:
    bool CanActivate() override { return !target && Ability::CanActivate() && GetTargetInDirection(); }
    bool CanDeactivate() override { return Ability::CanDeactivate() && (!target || throwReadyTimer.Done()); }
    float GetEnergyConsumationModifier() override;

private:
    void OnInitialized() override;
    void OnActivated(engine::Vector3 position) override;
    void OnUpdate(float deltaTime) override;
    void OnDeactivated() override;
    void OnOwnerDied() override { Deactivate(); }
    void OnPhysicsStep(float step) override;

    /// The root of the person or vehicle nearest to the hero in a beam along the camera's view.
    engine::Ref<engine::Sceneling> GetTargetInDirection();
    /// The nearest other person or vehicle around the ground below `position`.
    engine::Ref<engine::Sceneling> GetClosestTarget(engine::Vector3 position);
    void TryLiftTarget();
    void LiftVehicle(const engine::Ref<engine::Sceneling>& vehicle);
    void ApplyLiftForce(const GravityTargetPtr& kind, const engine::Ref<engine::Sceneling>& object, float multiplier);
    void TryThrowTarget();
    /// The first impact hurts both who was thrown and whom he hits.
    void OnCollisionHit(GravityTarget& thrown, const engine::Contact& collision);

    engine::LayerMask layerMask = LayerMasks::Of({Layers::Impact, Layers::Enemy});
    float humanImpactDamage = 0.5f; ///< share of the maximum health, as the next
    float vehicleImpactDamage = 0.25f;
    float vehicleLiftForceMultiplier = 3, humanLiftForceMultiplier = 1.5f;
    float vehicleThrowForceMultiplier = 5, humanThrowForceMultiplier = 4;
    float throwReadyDuration = 0.5f;    ///< seconds after the lift in which it cannot throw
    float targetSelectionRadius = 1.5f; ///< metres, of the aiming beam
    float throwRadius = 15;             ///< metres around the landing point in which a victim is looked for
    AbilitySounds sounds;
    engine::Ref<engine::Sceneling> m_Effect; ///< follows the held body; may be missing

    GravityTargetPtr target; ///< held or in flight: one of the next two
    GravityTargetPtr humanTarget, vehicleTarget;
    std::array<engine::RayHit, 20> hits;
    std::array<engine::Ref<engine::Collider>, 20> hitColliders;
    DurationTimer throwReadyTimer;
    std::optional<double> m_ImpactTime; ///< physics time at which the thrown body first touched anything
    WhoIsMask vehiclesAndHumans;
};

}
