#pragma once
#include "app/gameplay/GameplayManager.h"

namespace App {

class ImpactEffectsManager final : public GameplayManager {
    ENGINE_TYPE(ImpactEffectsManager)
};

}
