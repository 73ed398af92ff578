#pragma once
#include "engine/assets/Asset.h"
#include "engine/math/Curve.h"

namespace App {

/// How near a rope pulls people.
class RopePullCurve final : public engine::Asset {
    ENGINE_TYPE(RopePullCurve)
public:
    /// Metres from the hand at which they are let go, for the distance at which they were caught.
    float GetHumanStopDistance(float totalDistance) const { return humanCurve.At(std::min(totalDistance, 40.0f)); }

    engine::Curve humanCurve;
};

}
