#pragma once
#include "app/gameplay/GameplayManager.h"

namespace App {

class WeaponsManager final : public GameplayManager {
    ENGINE_TYPE(WeaponsManager)
};

}
