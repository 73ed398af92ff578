#pragma once
#include "app/gameplay/GameplayManager.h"

namespace App {

namespace Population {
struct EnemyData;
}

class WeaponsManager final : public GameplayManager {
    ENGINE_TYPE(WeaponsManager)
public:
    /// What so many people will carry.
    void CreateEnemyWeapons(const engine::List<Population::EnemyData>& people);
};

}
