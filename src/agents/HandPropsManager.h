#pragma once
#include "app/gameplay/GameplayManager.h"
#include "engine/assets/Assets.h"

namespace engine { class Blueprint; }

namespace App {

class HandPropsManager final : public GameplayManager {
    ENGINE_TYPE(HandPropsManager)
public:
    /// Sees to it that there are so many.
    void Register(const engine::AssetLink<engine::Blueprint>& blueprint, int preCacheAmount, bool createImmediately);
};

}
