#pragma once
#include "foundation/records/AttributeData.h"
#include "foundation/settings/catalogues/HouseSettings.h"
#include "world/ai/IHideout.h"
#include "world/interaction/IRestContext.h"
#include "world/interaction/InteractiveShoppingZone.h"
#include "world/population/SpawnPoint.h"

namespace App {

class GarageControlZone;
class House;
class HouseDoors;
class HouseForSaleMark;
class HouseManager;
class HouseSaveEntity;
class FurnitureInteractiveObject;
class PlayerAgent;
class Trigger;

struct HouseData {
    bool IsOwned() const;
    engine::Ref<HouseSettingsItem> Settings;
    engine::Ref<HouseSaveEntity> Save;
};

/// Where a piece of furniture stands. Directly below a `HouseRoom` it belongs to that room.
class FurnitureSpawnPoint final : public SpawnPoint {
    ENGINE_TYPE(FurnitureSpawnPoint)
public:
    int BasePrice() const;
    engine::Vector3 ShoppingZonePosition() const;

    std::string itemID;                                  ///< of the furniture settings
    std::string spawnPointID;                            ///< unique among the house's premium points
    bool isPremium = false;                              ///< has to be bought
    int priceOverride = 0;                               ///< counts from 1 on
    engine::Ref<engine::Sceneling> shoppingZonePosition; ///< may be missing
    bool disableInteraction = false;                     ///< only decoration
};

/// A part of a house that is bought by itself.
class HouseRoom final : public engine::Component {
    ENGINE_TYPE(HouseRoom)
public:
    void Initialize(const engine::Ref<House>& owner);
    const HouseSettingsItem::RoomData& RoomData() const { return *roomData; }
    int GetPrice() const;
    bool BuyRoom();
    void SetBought();

    RoomType type = RoomType::None;
    bool isBought = false;

private:
    engine::Ref<House> house;
    const HouseSettingsItem::RoomData* roomData = nullptr;
    engine::Ref<HouseRoomShoppingZone> shoppingZone;
};

/// A house for sale. Owned, it is a hideout and a place to wake up; its furniture exists only while the owner is near.
class House final : public BaseBehaviour,
                    public IFurnitureShoppingContext,
                    public IAttributeModifier,
                    public IHideout,
                    public IRestPlaceProvider {
    ENGINE_TYPE(House)
public:
    void Initialize(const HouseData& data, const engine::Ref<HouseManager>& houseManager);
    void Tick(float deltaTime);
    const std::string& HouseID() const { return houseID; }
    const engine::Ref<SpawnPoint>& PlayerSpawnPoint() const { return playerSpawnPoint; }
    const engine::Ref<HouseManager>& Manager() const { return manager; }

    bool BuyHouse();
    int GetHousePrice() const;
    int GetRoomPrice(const HouseSettingsItem::RoomData& room) const;
    bool BuyRoom(HouseRoom& room);
    bool BuyFurniture(const engine::Ref<FurnitureSpawnPoint>& point) override;
    int GetPrice(const engine::Ref<FurnitureSpawnPoint>& point) const override;

    void GetModifiers(engine::List<const AttributeData*>& modifiers) const override { modifiers.Add(&attributeData); }
    /// He stands inside.
    bool IsValid(const engine::Ref<Agent>& agent) const override;
    bool CanHeal() const override { return true; }
    bool CanReduceCrime() const override { return true; }
    bool IsSpawnPositionSet() const override;
    void SetSpawnPosition() override;
    void CleanSpawnPosition() override;

    HouseData Data;

    struct Box {
        ENGINE_RECORD(Box)
        engine::Vector3 center, extents; ///< extents are half its size
    };

private:
    void OnObjectDestroyed() override { SetHidden(false); }
    void Validate() const;
    void SetOwnedState();
    void SetOwner(const engine::Ref<PlayerAgent>& player);
    void SetHidden(bool isHidden);
    void ReduceCrime();
    engine::Ref<FurnitureInteractiveObject> SpawnFurniture(const engine::Ref<FurnitureSpawnPoint>& point);
    void PlaceShopPoint(const engine::Ref<FurnitureSpawnPoint>& point);
    void DespawnFurniture();

    float DESPAWN_DISTANCE_SQR = 2500; ///< square metres
    std::string houseID;
    engine::Held<engine::Blueprint> buyFurnitureBlueprint; ///< a `FurnitureShoppingZone`
    engine::Ref<SpawnPoint> playerSpawnPoint;
    engine::List<Box> bounds;               ///< the inside, in its own space
    float crimeReductionSpeed = 500;        ///< percent
    float removeCrimeStarInterval = 60;     ///< seconds
    engine::Ref<Trigger> garageInfoTrigger; ///< tells others that the garage is private; may be missing

    engine::Ref<HouseManager> manager;
    engine::Ref<PlayerAgent> owner; ///< while he is near
    bool isCrimeReductionApplied = false;
    float checkTimer = 0;           ///< seconds
    double removeCrimeTierTime = 0; ///< since the scene loaded
    AttributeData attributeData;
    engine::List<engine::Ref<FurnitureSpawnPoint>> spawnPoints;
    engine::List<engine::Ref<engine::Sceneling>> items;
    engine::List<engine::Ref<FurnitureInteractiveObject>> interactives;
    engine::List<engine::Ref<FurnitureShoppingZone>> furnitureZones;
    engine::List<engine::Ref<HouseDoors>> doors;
};

}
