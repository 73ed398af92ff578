#pragma once
#include "engine/math/Curve.h"
#include "engine/scene/Component.h"

namespace App {

class AbilityWaterSnake;
class Trigger;

/// The pooled snake of the water-snake power: it coils around the hero along three curves, then dashes to its target.
class WaterBendingPath final : public engine::Component {
    ENGINE_TYPE(WaterBendingPath)
public:
    /// It goes to `groundHitPoint`, or to `target` when that is zero.
    void WaterBend(engine::Vector3 target, const engine::Ref<AbilityWaterSnake>& ability,
                   engine::Vector3 groundHitPoint);
    engine::Vector3 GetPositionByTime(float t) const { return {xCurve.At(t) * way, yCurve.At(t), zCurve.At(t) * way}; }

private:
    void OnFrame(float deltaTime) override;
    void OnObjectDestroyed() override;
    engine::Vector3 CurvePoint(float t) const;
    void MoveTo(engine::Vector3 point);
    void Arrive();

    float speed = 50; ///< metres a second of the dash
    engine::Ref<Trigger> trigger;
    engine::Ref<engine::Sceneling> puddle, splash;
    engine::Ref<engine::Sceneling> head; ///< turned along the way and hidden at its end; may be missing
    engine::List<engine::Ref<engine::Sceneling>> groundParticles; ///< shown when it ends on the ground
    engine::Curve xCurve, yCurve, zCurve;                         ///< metres from the start, over the first 0.7 seconds
    float time = 0;                                               ///< seconds since the launch
    float way = 1;                                                ///< sign of the two horizontal curves
    engine::Vector3 startPosition, target, groundHitPoint;
    engine::Ref<AbilityWaterSnake> abilityWaterSnake;
};

}
