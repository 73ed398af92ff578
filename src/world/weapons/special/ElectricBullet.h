#pragma once
#include "engine/audio/AudioClip.h"
#include "engine/math/Curve.h"
#include "world/projectiles/Projectile.h"

namespace App {

/// Two balls joined by an arc, which spread apart as they fly. Whoever the arc touches drops and twitches.
class ElectricBullet final : public Projectile {
    ENGINE_TYPE(ElectricBullet)
private:
    void OnSpawn() override;
    void OnDespawn() override;
    void OnUpdate(float deltaTime) override;
    void OnAgentHitZoneHit(const engine::Ref<Agent>& agent, const engine::Ref<HitZone>&, const HitData&) override {
        HitAgent(agent);
    }
    void OnVehicleHitZoneHit(const engine::Ref<VehicleComponents>& vehicle, const engine::Ref<HitZone>&,
                             const HitData&) override;

    void CalculatePosition();
    bool HitTest();
    void HitAgent(const engine::Ref<Agent>& agent);

    engine::Held<engine::Blueprint> effectBlueprint;         ///< a `GameplayEffect` for the victim's hips
    engine::AssetLink<engine::Blueprint> impactBlueprintRef; ///< where the flight ends
    engine::Ref<engine::Sceneling> leftBall, rightBall;
    engine::Ref<engine::Sceneling> lightningPivotTransform; ///< one metre along x; scaled to the balls' distance
    engine::Curve expansionCurve;                           ///< share of `baseWidth` over the first 30 % of the range
    engine::Held<engine::AudioClip> sound;
    float forwardSpeed = 15; ///< metres per second
    float baseWidth = 1;     ///< metres
};

}
