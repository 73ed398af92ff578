#pragma once
#include "engine/core/Payload.h"
#include "foundation/app/gameplay/GameplayManager.h"
#include "foundation/app/gameplay/IGameplayManager.h"
#include "foundation/gui/contexts/ScreenContexts.h"
#include "foundation/util/time/DurationTimer.h"
#include "world/population/IHome.h"

namespace App {

class FurnitureInteractiveObject;
class FurnitureSpawnPoint;
class House;
class SpawnPoint;
enum class RoomType : int32_t;

/// Owns the houses that the player can buy, pays for what he buys there and shows tips on new furniture.
class HouseManager final : public GameplayManager,
                           public IUpdatableComponent,
                           public IPlayersGuideContext,
                           public IHome {
    ENGINE_TYPE(HouseManager)
public:
    /// In the house that he wakes up in; empty without one.
    engine::Ref<SpawnPoint> GetActiveSpawnPoint() const override;
    engine::Ref<SpawnPoint> GetPlayerHouseSpawnPoint(std::string_view houseID) const;

    // For the houses
    bool BuyHouse(House& house);
    bool BuyRoom(House& house, RoomType type);
    bool BuyFurniture(House& house, const FurnitureSpawnPoint& point);
    /// With the hero's discount.
    int GetPrice(int basePrice) const;
    void ShowTip(const engine::Ref<FurnitureInteractiveObject>& furniture);
    /// No other house stays the place to wake up.
    void OnSpawnPositionSet(const House& chosen);

    engine::List<const IPlayersGuidePage*> Pages() const override { return tipsPages; }
    bool IsMinorGuide() const override { return true; }
    bool CanUpdate() const override { return IsInitialized(); }
    void Update(float deltaTime) override;

private:
    void OnInitialize() override;
    /// Pays the final price, runs `grant` and announces the purchase.
    bool Pay(int basePrice, const std::string& reason, const engine::Payload& bought,
             const std::function<void()>& grant);

    engine::List<engine::Ref<engine::Sceneling>> housesContainers;
    engine::List<engine::Ref<House>> houses;
    engine::List<const IPlayersGuidePage*> tipsPages;
    DurationTimer tipsTimer;
};

}
