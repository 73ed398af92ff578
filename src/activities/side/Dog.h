#pragma once
#include "app/BaseBehaviour.h"

namespace App {

/// A dog that follows the hero.
class Dog final : public BaseBehaviour {
    ENGINE_TYPE(Dog)
public:
    bool IsAlive() const;
};

}
