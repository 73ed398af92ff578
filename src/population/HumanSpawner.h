#pragma once
#include "app/gameplay/GameplayManager.h"

namespace App {

class HumanSpawner final : public GameplayManager {
    ENGINE_TYPE(HumanSpawner)
public:
    /// Citizens and police on foot.
    bool CanSpawn() const { return canSpawn; }
    void SetCanSpawn(bool value) { canSpawn = value; }

private:
    bool canSpawn = true;
};

}
