#pragma once
#include "engine/scene/Blueprint.h"
#include "foundation/records/AttributeData.h"
#include "world/abilities/waves/AbilityWaveBase.h"

namespace App {

/// After a wind-up the hero slams the ground: people near him die, everything else around is flung away.
class AbilityGroundHit : public AbilityWaveBase {
    ENGINE_TYPE(AbilityGroundHit)
public:
    AbilityGroundHit() { vehicleDamageMultiplier = 3; }
    float GetFinalDamage() override { return Raised(Ability::GetFinalDamage(), power); }
    float GetImpactRadius() { return Raised(GetFinalRadius(), radius); }

protected:
    void OnActivated(engine::Vector3 point) override;
    void OnUpdate(float) override;
    void OnDeactivated() override;
    float GetForceMultiplier(GravityTarget&) override { return 0.1f; }
    float GetLiftForce(GravityTarget&) override { return 0.2f; }
    bool IsApplyDamage(GravityTarget& target) override { return IsHuman(target); }
    void OnLiftVehicle(VehicleGravityTarget& target, float deactivateAfter, bool reportsImpact) override;
    /// At the end of the wind-up.
    virtual void Strike();
    void ShowEffect(engine::Vector3 point, float yaw);
    void Collision(engine::Vector3 point);

    engine::Vector3 position; ///< the activation point

private:
    engine::Held<engine::Blueprint> effectBlueprint;
    float killRadius = 3; ///< metres
    AttributeType power = AttributeType::GroundHitDamagePower;
    AttributeType radius = AttributeType::GroundHitRadius;
    float startEffectTime = 1.8f; ///< seconds of wind-up
    engine::Vector3 collisionPosition;
    DurationTimer startTimer;
};

/// The ground hit, placed on the ground under the crosshair.
class AbilityEarthquake final : public AbilityGroundHit {
    ENGINE_TYPE(AbilityEarthquake)
public:
    bool CanActivate() override;

private:
    void OnActivated(engine::Vector3 point) override;
    void OnUpdate(float deltaTime) override;
    void Strike() override;

    float disableAnimationTime = 1; ///< seconds that the pose is held
    DurationTimer disableAnimationTimer;
};

/// The ground bursts open in front of the hero and tosses up what stands there.
class AbilityGroundBurst final : public AbilityWaveBase {
    ENGINE_TYPE(AbilityGroundBurst)
public:
    AbilityGroundBurst() { vehicleDamageMultiplier = 0.9f; }
    bool CanActivate() override;

private:
    void OnActivated(engine::Vector3 point) override;
    void OnUpdate(float) override;
    void OnDeactivated() override;
    float GetForceMultiplier(GravityTarget&) override { return 0.1f; }
    float GetLiftForce(GravityTarget& target) override;
    engine::Vector3 GetThrowDirection(GravityTarget& target) override;
    void GroundBurstCollision();

    engine::Ref<engine::Sceneling> effectBlueprint; ///< a child; the first collision of its falling model is the strike
    float impactRadius = 16;                        ///< metres
    float killRadius = 8;                           ///< metres
    engine::Vector3 currentPosition;
};

}
