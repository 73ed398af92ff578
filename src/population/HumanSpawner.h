#pragma once
#include "app/gameplay/GameplayManager.h"

namespace App {

class HumanSpawner final : public GameplayManager {
    ENGINE_TYPE(HumanSpawner)
};

}
