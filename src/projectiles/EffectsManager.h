#pragma once
#include "app/gameplay/GameplayManager.h"

namespace App {

class EffectsManager final : public GameplayManager {
    ENGINE_TYPE(EffectsManager)
};

}
