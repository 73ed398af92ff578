#pragma once
#include "agents/Agent.h"

namespace App {

class Animal : public Agent {
    ENGINE_TYPE(Animal)
public:
    bool IsGrounded() const override;

    engine::Vector3 ExtraVelocity; ///< m/s added to its steps, while a blow drives it back
};

}
