#pragma once
#include "engine/math/Curve.h"
#include "world/water/BaseUnderwaterTrigger.h"

namespace App {

enum class WaterForceMode : int32_t { Point, Velocity };

/// The buoyancy of its body, which may change with the time under water.
class CustomWaterUpforce : public BaseUnderwaterTrigger {
    ENGINE_TYPE(CustomWaterUpforce)
public:
    const engine::Curve& Curve() const { return curve; }

    float CurrentUpforce = 0;
    bool MultiplyByMass = true;
    float UnderwaterAngularDrag = 0.4f;
    WaterForceMode forceMode = WaterForceMode::Point;

protected:
    void OnUnderwaterOn() override;
    void OnUnderwaterOff() override;
    void OnFixedUpdate(float step) override;

private:
    engine::Curve curve{{{0, 1}, {1, 1}}}; ///< over the progress; one that falls makes the body sink at last
    float timeMultiplier = 0.08f;          ///< progress a second
    float currentProgress = 0;             ///< never begins anew
    float upForceMultiplier = 0.25f;
    float initAngular = 0; ///< its angular drag in the air
};

}
