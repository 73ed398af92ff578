#pragma once
#include "world/characters/damage/IHitZoneListener.h"
#include "world/weapons/FirearmWeapon.h"
#include "world/weapons/special/ChargeWeapon.h"

namespace App {

class VehicleComponents;

/// Injects one dose at the crosshair's target: a person's head swells until it bursts, a car's wheels do.
class Syringe final : public ChargeWeapon {
    ENGINE_TYPE(Syringe)
public:
    Syringe() : ChargeWeapon(50) {}
    engine::Ref<engine::Sceneling> AttackPosition() const override { return bulletOut; }
    bool IsAutomat() const override { return false; }

private:
    void OnUpdate(float deltaTime) override;
    void Shot();
    void ApplyDamageToEnemy(const engine::Ref<Agent>& agent);
    void ApplyDamageToVehicle(const engine::Ref<VehicleComponents>& vehicle) const;
    void RenderTrail(engine::Vector3 to) const;

    engine::List<engine::Held<engine::AudioClip>> watchYourHeadClip; ///< the shooter's remarks
    engine::List<engine::Held<engine::AudioClip>> fireClip;
    float hitUpPower = 1; ///< metres per second, given to a car
    engine::Held<engine::Blueprint> headExplosionBlueprint, carExplosionBlueprint, trailBlueprint;
    engine::Ref<engine::Sceneling> bulletOut; ///< the tip of the needle
    double blockedFor = 0;                    ///< physics time of the earliest next injection
};

/// A hitscan gun that makes heads swell until they burst.
class HeadCracker final : public FirearmWeapon,
                          public IHitZoneListener<Agent>,
                          public IHitZoneListener<VehicleComponents> {
    ENGINE_TYPE(HeadCracker)
public:
    void HitZoneHit(const engine::Ref<Agent>& agent, const engine::Ref<HitZone>&, const HitData&) override {
        ApplyDamageToAgent(agent);
    }
    void HitZoneHit(const engine::Ref<VehicleComponents>& vehicle, const engine::Ref<HitZone>&,
                    const HitData&) override;

private:
    void OnShoot(const engine::Ref<engine::Sceneling>& outer) override;
    bool CanPlayAdditionalAttackSound() const override { return false; }
    void ApplyDamageToAgent(const engine::Ref<Agent>& agent);

    engine::Held<engine::Blueprint> m_HeadExplosionBlueprint, m_TrailBlueprint;
};

}
