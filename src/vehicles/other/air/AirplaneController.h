#pragma once
#include "app/BaseBehaviour.h"

namespace App {

/// Flies an airplane.
class AirplaneController final : public BaseBehaviour {
    ENGINE_TYPE(AirplaneController)
public:
    bool IsActive() const;
    bool IsOnWheels() const;
    /// Whether ground lies within this distance in that direction.
    bool CheckGroundDistance(float distance, engine::Vector3 direction) const;
    void Kill();
};

}
