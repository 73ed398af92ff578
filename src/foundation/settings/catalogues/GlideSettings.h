/*
 * Supplies the tuning numbers for gliding through virtual getters with fixed results. The class
 * has no data fields, so a different value takes an override in a subclass.
 */
#pragma once
#include "engine/assets/Asset.h"

namespace App {

/// Gliding; wingsuits have settings of their own.
class GlideSettings : public engine::Asset {
    ENGINE_TYPE(GlideSettings)
public:
    virtual float StartGlideSpeed() const { return -10; }
    virtual float MaxGlideMoveForce() const { return 1200; }
    virtual float MaxForwardForceCoeff() const { return 3; }
    virtual float TresholdForwardSpeed() const { return 20; }
    virtual float MaxUpForceCoeff() const { return 3; }
    virtual float TresholdDownSpeed() const { return 40; }
};

}
