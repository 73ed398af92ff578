#pragma once
#include "app/gameplay/GameplayManager.h"

namespace App {

class WatersManager final : public GameplayManager { ENGINE_TYPE(WatersManager) };

/// Answers where water is.
class WaterManager {
public:
    static void Initialize(const engine::Ref<WatersManager>& watersManager);
    static void Deinitialize();
};

}
