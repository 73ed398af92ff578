#pragma once
#include "agents/HumanAgent.h"

namespace App {

class WeaponBase;

/// A human that acts by itself.
class EnemyAgent : public HumanAgent {
    ENGINE_TYPE(EnemyAgent)
public:
    /// What it holds in its hands.
    engine::Ref<WeaponBase> CurrentWeapon() const;
    bool IsGrounded() const override;
};

}
