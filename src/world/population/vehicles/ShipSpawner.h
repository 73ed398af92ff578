#pragma once
#include "engine/scene/Layers.h"
#include "foundation/app/gameplay/GameplayManager.h"
#include "foundation/util/time/DurationTimer.h"

namespace App {

class Agent;
class ShipController;
class VehicleComponents;
class Water;

/// Puts the player's ships on the water, one of each id, and hides or removes those far from him.
class ShipSpawner final : public GameplayManager, public IUpdatableComponent {
    ENGINE_TYPE(ShipSpawner)
public:
    using OnSpawned = std::function<void(const engine::Ref<VehicleComponents>&)>;

    /// Near the sender, some frames later. `onSpawned` may be empty, and is not called for an unknown id.
    void SpawnShip(const std::string& id, const engine::Ref<Water>& water, const engine::Ref<Agent>& sender,
                   OnSpawned onSpawned);
    /// Near the water's own position, with the hero at the helm.
    void SpawnInShip(const std::string& id, const engine::Ref<Water>& water, const engine::Ref<Agent>& sender);
    /// Both move the existing ship, or spawn it.
    void Respawn(const std::string& id, const engine::Ref<Water>& water, const engine::Ref<Agent>& sender,
                 bool isRespawnFromMobileShop = false);
    void RespawnInShip(const std::string& id, const engine::Ref<Water>& water, const engine::Ref<Agent>& sender);
    bool IsSpawned(std::string_view id) const { return bool(GetShip(id)); }
    engine::Ref<ShipController> GetShip(std::string_view id) const;
    /// A free place on the water; also turns the ship. Without a ship, a waiting place high above the start.
    engine::Vector3 FindClosestWaterPosition(const engine::Ref<Agent>& sender, const engine::Ref<Water>& water,
                                             const engine::Ref<ShipController>& ship, bool isSpawnFromMobileShop) const;

    bool CanUpdate() const override { return IsActiveAndEnabled(); }
    void Update(float) override;

private:
    void OnInitialize() override { distanceCheckTimer.Run(distanceCheckInterval); }
    void Load(const std::string& id, const engine::Ref<Water>& water, const engine::Ref<Agent>& sender,
              bool isFromMobileShop, OnSpawned onSpawned);
    void Launch(const engine::Ref<ShipController>& ship, const engine::Ref<Water>& water,
                const engine::Ref<Agent>& sender, bool isFromMobileShop) const;
    void SeatHero(const engine::Ref<VehicleComponents>& vehicle) const;
    void OnVehicleDespawn(const engine::Ref<VehicleComponents>& vehicle);

    float deactivationDistance = 600, destroyDistance = 1000; ///< metres; doubled for large ships
    float distanceCheckInterval = 5;                          ///< seconds
    engine::LayerMask blockingLayers;
    engine::List<engine::Ref<ShipController>> spawned;
    DurationTimer distanceCheckTimer;
};

}
