#pragma once
#include "engine/scene/Blueprint.h"
#include "world/abilities/waves/AbilityWaveBase.h"

namespace App {

/// The hero forms a ball of water above his head and hurls it at the crosshair.
class AbilityWaterBending final : public AbilityWaveBase {
    ENGINE_TYPE(AbilityWaterBending)
public:
    AbilityWaterBending() { vehicleDamageMultiplier = 3; }
    float GetEnergyConsumationModifier() override;
    float GetFinalDamage() override;
    bool IsWaterBallPrepared() const { return waterBall && waterBall->Parent() == Owner(); }

    // Called by the ball
    void OnColliderEnter(const engine::Ref<engine::Collider>& collider);
    void Collision(engine::Vector3 point);

private:
    void FaceAim() override {} // `LookAtCursor` does, or keeps his direction
    void OnActivated(engine::Vector3) override;
    void OnUpdate(float) override;
    void OnDeactivated() override;
    float GetForceMultiplier(GravityTarget&) override { return 0.1f; }
    float GetLiftForce(GravityTarget&) override { return 0.1f; }
    engine::Vector3 GetThrowDirection(GravityTarget& target) override {
        return DirectionFrom(collisionPosition, target) * 2;
    }
    bool IsApplyDamage(GravityTarget&) override { return false; }
    void OnCollisionHit(GravityTarget& target) override;
    void CreateWaterBall();
    void LookAtCursor();

    engine::Held<engine::Blueprint> effectBlueprint; ///< carries a `WaterBall`
    float impactRadius = 7;                          ///< metres
    float killRadius = 5;                            ///< metres
    int AnimParamCreate = 5, AnimParamFire = 4;
    engine::LifeRef<engine::Sceneling> waterBall; ///< until it is thrown
    DurationTimer createTimer, throwTimer;
    engine::Vector3 position; ///< the point aimed at
    engine::Vector3 collisionPosition;
};

/// A snake of water runs to the ground under the crosshair and sweeps up what it touches on its way.
class AbilityWaterSnake final : public AbilityWaveBase {
    ENGINE_TYPE(AbilityWaterSnake)
public:
    AbilityWaterSnake() { vehicleDamageMultiplier = 3; }
    float GetEnergyConsumationModifier() override;
    float GetFinalDamage() override;

    // Called by the snake
    void OnFlyColliderEnter(const engine::Ref<engine::Collider>& collider);
    void Collision(engine::Vector3 point);

private:
    void OnActivated(engine::Vector3 point) override;
    float GetForceMultiplier(GravityTarget& target) override {
        return IsHuman(target) ? humanThrowMultiplier : vehicleThrowMultiplier;
    }
    DamageTypes GetDamageType() override { return DamageTypes::Punch; }
    void OnCollisionHit(GravityTarget& target) override;

    engine::Held<engine::Blueprint> effectBlueprint; ///< carries a `WaterBendingPath`
    float impactRadius = 4;                          ///< metres
    float killRadius = 2;                            ///< metres
    float humanThrowMultiplier = 0.35f;
    float vehicleThrowMultiplier = 3;
    engine::List<VehicleType> notKickOffVehicleTypes{VehicleType::Car}; ///< their drivers stay inside
};

}
