/*
 * Supplies the tuning numbers for gliding as constants compiled into the header, so changing one
 * means rebuilding the code that includes it.
 */
#pragma once
#include "engine/assets/Asset.h"

namespace App {

/// Gliding and the wingsuit.
class GlideSettings final : public engine::Asset {
    ENGINE_TYPE(GlideSettings)
public:
    // Negative, whereas the limits and thresholds below are given as positive numbers.
    float StartGlideSpeed() const { return -10; }
    float MaxGlideMoveForce() const { return 1200; }
    float MaxForwardForceCoeff() const { return 3; }
    float TresholdForwardSpeed() const { return 20; }
    float MaxUpForceCoeff() const { return 3; }
    float TresholdDownSpeed() const { return 40; }
};

}
