#pragma once
#include "agents/AgentComponent.h"

namespace App {

class WeaponBase;

/// The weapons that a character carries.
class WeaponsComponent : public AgentComponent {
    ENGINE_TYPE(WeaponsComponent)
public:
    /// Nothing with empty hands.
    engine::Ref<WeaponBase> CurrentWeapon() const;
};

}
