#pragma once
#include "engine/scene/Blueprint.h"
#include "world/abilities/waves/AbilityWaveBase.h"

namespace App {

class Jx_Zfx4_ReplaceModelOnCollision;

/// Calls a dragon down on a point of the ground: after a delay everything there dies, and the people burn.
class AbilityDragon final : public AbilityWaveBase {
    ENGINE_TYPE(AbilityDragon)
public:
    AbilityDragon() { vehicleDamageMultiplier = 0.9f; }
    bool CanActivate() override { return Ability::CanActivate() && IsAimingAtGround(); }

private:
    struct BurningTargets {
        engine::Ref<engine::Sceneling> fire;
        GravityTargetPtr target;
    };

    void OnActivated(engine::Vector3 point) override;
    void OnUpdate(float) override;
    void OnDeactivated() override;
    float GetDamageMultiplier(GravityTarget& target) override;
    float GetForceMultiplier(GravityTarget& target) override;
    DamageTypes GetDamageType() override { return DamageTypes::None; }
    float GetLiftForce(GravityTarget&) override { return 0.6f; }
    engine::Vector3 GetThrowDirection(GravityTarget& target) override;
    void DragonCollision();
    void AddFireToAllHumanTargets();
    void RefreshBurningFireObjectsPosition();
    void DestroyBurningFireObjects();

    engine::Ref<engine::Sceneling> effectBlueprint; ///< a child
    engine::Held<engine::Blueprint> fireBlueprint;  ///< one copy follows each person
    float impactRadius = 10;                        ///< metres
    float killRadius = 5;                           ///< metres; bodies this close are hardly pushed
    float activationTime = 4;                       ///< seconds until the strike
    engine::Ref<Jx_Zfx4_ReplaceModelOnCollision> replaceModelOnCollision; ///< its object is shown at the strike
    engine::Vector3 currentPosition;
    DurationTimer activationTimer;
    engine::List<BurningTargets> burningTargets;
};

/// Raises a stone golem whose blow lifts, throws and damages by how close a target stood.
class AbilityGolem final : public AbilityWaveBase {
    ENGINE_TYPE(AbilityGolem)
public:
    AbilityGolem() { vehicleDamageMultiplier = 0.9f; }
    bool CanActivate() override { return Ability::CanActivate() && IsAimingAtGround(); }
    float GetFinalRange() override;

private:
    void OnInitialized() override;
    void OnActivated(engine::Vector3 point) override;
    void OnUpdate(float) override;
    void OnDeactivated() override;
    float GetForceMultiplier(GravityTarget& target) override { return IsLivingHuman(target) ? 0.4f : 0.1f; }
    float GetLiftForce(GravityTarget& target) override {
        return IsLivingHuman(target) ? 0.1f : GetEfficiency(target) * 1.5f;
    }
    engine::Vector3 GetThrowDirection(GravityTarget& target) override;
    void OnLiftHumanTarget(HumanGravityTarget& target, float deactivateAfter, bool reportsImpact) override;
    void OnLiftVehicle(VehicleGravityTarget& target, float deactivateAfter, bool reportsImpact) override;
    void OnApplyDamage(GravityTarget& target) override;
    void GolemCollisionInRadius();
    /// 1 at the golem, 0 at the edge of its final range.
    float GetEfficiency(const GravityTarget& target) const;
    bool CanLift(const GravityTarget& target) const {
        return DistanceTo(target, effectBlueprint->Position()) < impactRadius;
    }
    static bool IsLivingHuman(const GravityTarget& target);

    engine::Ref<engine::Sceneling> effectBlueprint;                       ///< a child
    float impactRadius = 10;                                              ///< metres
    float actualImpactRadius = 10;                                        ///< the final range of this activation
    float activationTime = 2;                                             ///< seconds until the strike
    engine::Ref<Jx_Zfx4_ReplaceModelOnCollision> replaceModelOnCollision; ///< its object is shown at the strike
    engine::Vector3 currentPosition;
    DurationTimer activationTimer;
};

}
