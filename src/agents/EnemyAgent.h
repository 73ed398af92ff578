#pragma once
#include "app/gameplay/GameplayObject.h"

namespace App {

class WeaponBase;

/// A character that acts by itself.
class EnemyAgent final : public GameplayObject {
    ENGINE_TYPE(EnemyAgent)
public:
    /// What it holds in its hands.
    engine::Ref<WeaponBase> CurrentWeapon() const;
};

}
