#pragma once
#include "app/BaseBehaviour.h"

namespace App {

class VehicleExplosion final : public BaseBehaviour {
    ENGINE_TYPE(VehicleExplosion)
public:
    bool IsExploded = false;
};

}
