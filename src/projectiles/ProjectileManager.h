#pragma once
#include "app/gameplay/GameplayManager.h"

namespace App {

class ProjectileManager final : public GameplayManager {
    ENGINE_TYPE(ProjectileManager)
};

}
