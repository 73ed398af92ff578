#pragma once
#include "engine/scene/Component.h"

namespace App {

class Armor final : public engine::Component {
    ENGINE_TYPE(Armor)
public:
    float CurrentArmor() const;            ///< points
};

class EnergyScript final : public engine::Component {
    ENGINE_TYPE(EnergyScript)
public:
    float GetCurrentEnergy() const;        ///< 0..1
};

}
