#pragma once
#include "world/abilities/waves/AbilityWaveBase.h"

namespace App {

/// Something heavy falls on a point; the first collision of the effect's falling model is the strike.
class AbilitySkyfallBase : public AbilityWaveBase {
    ENGINE_TYPE(AbilitySkyfallBase)
public:
    AbilitySkyfallBase() { vehicleDamageMultiplier = 0.9f; }

protected:
    void OnActivated(engine::Vector3 point) override;
    void OnUpdate(float) override { PlayCastAnimation(); }
    void OnDeactivated() override;
    /// Before the effect is shown.
    virtual void PlaceEffect() {}
    virtual void RockCollision() {}
    void Strike(DamageTypes killingType);
    /// Away from the impact and a little upwards.
    engine::Vector3 Scatter(const GravityTarget& target, float leastUp, float mostUp) const;

    engine::Ref<engine::Sceneling> effectBlueprint; ///< a child
    engine::Vector3 currentPosition;

private:
    float impactRadius = 10; ///< metres
    float killRadius = 5;    ///< metres
};

/// A meteor that kills what is near, flings what is around and explodes.
class AbilityLargeMeteor : public AbilitySkyfallBase {
    ENGINE_TYPE(AbilityLargeMeteor)
public:
    bool CanActivate() override;
    float GetFinalRange() override;

protected:
    void RockCollision() override;

private:
    void PlaceEffect() override;
    engine::Vector3 GetThrowDirection(GravityTarget& target) override;
    bool IsApplyDamage(GravityTarget& target) override { return IsHuman(target); }

    float maxRange = 40; ///< metres
};

/// The meteor of a boss.
class AbilityLargeMeteorAI final : public AbilityLargeMeteor {
    ENGINE_TYPE(AbilityLargeMeteorAI)
private:
    void OnActivated(engine::Vector3 point) override {
        AbilityLargeMeteor::OnActivated(point + engine::Vector3::Up * upOffset);
    }
    void OnUpdate(float) override {}

    float upOffset = 3; ///< metres
};

/// A shower of stones from a tilted spawn zone that faces the camera's heading.
class AbilityStoneFall final : public AbilitySkyfallBase {
    ENGINE_TYPE(AbilityStoneFall)
public:
    float GetEnergyConsumationModifier() override;

private:
    void PlaceEffect() override;
    void RockCollision() override { Strike(DamageTypes::Explosion); }
    float GetForceMultiplier(GravityTarget&) override { return 0.1f; }
    engine::Vector3 GetThrowDirection(GravityTarget& target) override { return Scatter(target, 0.1f, 0.3f); }
    void OnCollisionHit(GravityTarget& target) override;

    float tiltAngleSpawnZone = -45; ///< degrees of pitch
};

}
