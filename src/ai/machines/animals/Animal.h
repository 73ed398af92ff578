#pragma once
#include "agents/Agent.h"

namespace App {

class Animal : public Agent {
    ENGINE_TYPE(Animal)
public:
    bool IsGrounded() const override;
};

}
