#pragma once
#include "app/gameplay/GameplayManager.h"

namespace engine { class Collider; }

namespace App {

class Water;

class WatersManager final : public GameplayManager { ENGINE_TYPE(WatersManager) };

/// Answers where water is.
class WaterManager {
public:
    static void Initialize(const engine::Ref<WatersManager>& watersManager);
    static void Deinitialize();

    // Nothing where there is none
    static engine::Ref<Water> GetWaterOnPosition(engine::Vector3 point);
    static engine::Ref<Water> GetIntersectingWater(const engine::Ref<engine::Collider>& collider);
    /// In a tunnel or another dry place below the surface.
    static bool IsUnderwaterBlocked(engine::Vector3 point);
    static bool IsUnderwaterBlocked(const engine::Ref<engine::Collider>& collider);
};

}
