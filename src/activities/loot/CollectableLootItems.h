/*
 * Declares the loot objects that stand in the world, by kind. A class joins the shared behaviour
 * of CollectableLootItem with the interface by which its kind is collected; the empty prize has no
 * such interface. Currencies and vehicles are generated by macros from two lists, and the other
 * kinds are written out.
 */
#pragma once
#include "activities/loot/CollectableLootItem.h"
#include "foundation/records/GunLoad.h"
#include "foundation/records/RewardBaseData.h"
#include "foundation/save/wallet/CollectableItems.h"

namespace App {

// What loot boxes hold, one class for each kind of thing.

class CollectableLootItemWeapon final : public CollectableLootItem, public ICollectableWeapon {
    ENGINE_TYPE(CollectableLootItemWeapon)
public:
    // Call this before ActivateLoot, which turns the weapon by the rotation in these settings.
    void Initialize(const engine::Ref<WeaponSettingsItem>& settings);
    engine::Ref<WeaponSettingsItem> Settings() const override { return m_Settings; }
    LootCategory Category() const override { return LootCategory::Weapon; }

    GunLoad gunLoad;

private:
    void ActivateLoot_Internal() override;
    engine::Ref<WeaponSettingsItem> m_Settings;
};

class CollectableLootItemCurrencyBase : public CollectableLootItem, public ICollectableCurrency {
    ENGINE_TYPE(CollectableLootItemCurrencyBase)
public:
    const App::RewardBaseData& RewardBaseData() const override { return rewardBaseData; }

protected:
    // Overwrites the money in rewardBaseData with the amount of the loot, so a sum entered in
    // content does not survive.
    void SetLootSettings_Internal() override;
    App::RewardBaseData rewardBaseData; ///< content says which currency, the loot how much
};

// The interface is a virtual base, so a vehicle class that inherits it virtually a second time,
// through its own interface, still has one copy and one VehicleID().
class CollectableLootItemVehicleIDBase : public CollectableLootItem, public virtual ICollectableVehicleID {
    ENGINE_TYPE(CollectableLootItemVehicleIDBase)
public:
    // Replaces an ID that came from content.
    void Initialize(std::string id) { vehicleID = std::move(id); }
    const std::string& VehicleID() const override { return vehicleID; }

protected:
    std::string vehicleID;
};

class CollectableLootItemArmor final : public CollectableLootItem, public ICollectableConsumableItem {
    ENGINE_TYPE(CollectableLootItemArmor)
public:
    LootCategory Category() const override { return LootCategory::Armor; }
    App::ConsumableItemType ConsumableItemType() const override { return App::ConsumableItemType::Armor; }
};

class CollectableLootItemBooster final : public CollectableLootItem, public ICollectableBooster {
    ENGINE_TYPE(CollectableLootItemBooster)
public:
    LootCategory Category() const override { return LootCategory::Booster; }
    const std::string& BoosterID() const override { return boosterID; }

private:
    // Reads boosterID to find the name, so the ID must be set before SetLootSettings is called.
    void SetLootSettings_Internal() override;
    std::string boosterID;
};

/// An empty prize.
class CollectableLootItemEmpty final : public CollectableLootItem {
    ENGINE_TYPE(CollectableLootItemEmpty)
public:
    LootCategory Category() const override { return LootCategory::Nothing; }
};

/// X(category)
#define APP_CURRENCY_LOOT(X) \
    X(Money)                 \
    X(BlackJackMoney)        \
    X(RouletteMoney)
// Each name here must also exist as a LootCategory value and as an interface: Car needs
// LootCategory::Car and ICollectableCar.
#define APP_VEHICLE_LOOT(X) \
    X(Airplane)             \
    X(Car)                  \
    X(Skateboard)           \
    X(Tank)                 \
    X(Motorbike)            \
    X(Mech)                 \
    X(Transformer)

// The bases are variadic because a vehicle has two of them, and the comma between them would
// otherwise split the argument.
#define APP_LOOT_ITEM(Kind, ...)                                              \
    class CollectableLootItem##Kind final : public __VA_ARGS__ {              \
        ENGINE_TYPE(CollectableLootItem##Kind)                                \
    public:                                                                   \
        LootCategory Category() const override { return LootCategory::Kind; } \
    };
#define APP_CURRENCY_ITEM(Kind) APP_LOOT_ITEM(Kind, CollectableLootItemCurrencyBase)
// For Tank this gives CollectableLootItemTank, derived from CollectableLootItemVehicleIDBase and
// ICollectableTank.
#define APP_VEHICLE_ITEM(Kind) APP_LOOT_ITEM(Kind, CollectableLootItemVehicleIDBase, public ICollectable##Kind)
// The helper macros are removed below, but the two lists stay defined, since
// CollectableLootItems.cpp goes through them again.
APP_CURRENCY_LOOT(APP_CURRENCY_ITEM)
APP_VEHICLE_LOOT(APP_VEHICLE_ITEM)
#undef APP_CURRENCY_ITEM
#undef APP_VEHICLE_ITEM
#undef APP_LOOT_ITEM

}
