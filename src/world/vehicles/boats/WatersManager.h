#pragma once
#include "engine/core/List.h"
#include "foundation/app/gameplay/GameplayManager.h"

namespace engine {
class Body;
}

namespace App {

class ShipSettingsItem;
class Water;

/// Owns the waters of a scene and lets them push what floats.
class WatersManager final : public GameplayManager {
    ENGINE_TYPE(WatersManager)
public:
    /// All that the scene had when it began.
    const engine::List<engine::Ref<Water>>& Waters() const { return m_AvailableWaters; }
    /// The nearest to the player that is large enough; nothing when there is none.
    engine::Ref<Water> FindWaterForShip(const engine::Ref<ShipSettingsItem>& ship);
    /// Adds the waters that are large enough to the candidates.
    void CheckWaterFoShip(const engine::Ref<ShipSettingsItem>& ship);
    /// Of the candidates.
    engine::Ref<Water> FindPlayersNearestWater() const;

private:
    void OnInitialize() override;
    void OnPhysicsStep(float step) override;

    engine::List<engine::Ref<Water>> m_AvailableWaters;
    engine::List<engine::Ref<Water>> m_WatersForShip; ///< the candidates of the last search
    engine::List<engine::Ref<engine::Body>>
        m_processedRigidbodies; ///< pushed in this step: where waters overlap, one is enough
};

}
