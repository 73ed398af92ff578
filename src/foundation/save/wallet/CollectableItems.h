/*
 * Declares the interfaces that tell what a collectable thing is and which detail it offers, such
 * as an id, a rarity or a price. They all derive from ICollectableItem, so code can hold any of
 * them through that one type and ask for the more specific interface. Some add no methods and
 * serve as a mark of the kind alone.
 */
#pragma once
#include "engine/core/Ref.h"

namespace App {

class WeaponSettingsItem;
enum class RarityType : uint8_t;
struct PriceSettings;
struct RewardBaseData;

// The numbers are written out, so new entries can be placed anywhere without shifting the existing
// ones.
enum class ConsumableItemType : int32_t { Health = 0, Armor = 1, Experience = 2 };

/// Whatever the player can be given. What kind of thing it is, its further interfaces tell.
class ICollectableItem {
public:
    virtual ~ICollectableItem() = default;
};

// Inheritance is virtual throughout, so an object that implements several of these interfaces
// still has a single ICollectableItem and converts to it without ambiguity.
class ICollectableCurrency : public virtual ICollectableItem {
public:
    virtual const App::RewardBaseData& RewardBaseData() const = 0;
};
class ICollectableWeapon : public virtual ICollectableItem {
public:
    virtual engine::Ref<WeaponSettingsItem> Settings() const = 0;
};

class ICollectableVehicleID : public virtual ICollectableItem {
public:
    virtual const std::string& VehicleID() const = 0;
};
// This and the vehicle kinds below add no members: the id comes from the shared base, and the type
// alone tells the kind.
class ICollectableAirplane : public virtual ICollectableVehicleID {};
class ICollectableShip : public virtual ICollectableVehicleID {};
class ICollectableCar : public virtual ICollectableVehicleID {};
class ICollectableMotorbike : public virtual ICollectableVehicleID {};
class ICollectableSkateboard : public virtual ICollectableVehicleID {};
class ICollectableTank : public virtual ICollectableVehicleID {};
class ICollectableTransformer : public virtual ICollectableVehicleID {};
class ICollectableMech : public virtual ICollectableVehicleID {};

class ICollectableLootBox : public virtual ICollectableItem {
public:
    virtual const std::string& LootBoxID() const = 0;
    virtual RarityType Rarity() const = 0;
};
class ICollectableConsumableItem : public virtual ICollectableItem {
public:
    virtual App::ConsumableItemType ConsumableItemType() const = 0;
};
// Being a consumable as well, an armor must also answer ConsumableItemType.
class ICollectableArmor : public virtual ICollectableConsumableItem {};
class ICollectableBooster : public virtual ICollectableItem {
public:
    virtual const std::string& BoosterID() const = 0;
};
class ICollectableCreditCard : public virtual ICollectableItem {};
class ICollectableShopCurrency : public virtual ICollectableItem {
public:
    virtual const PriceSettings& Amount() const = 0;
};
class ICollectableExoskeletonID : public virtual ICollectableItem {
public:
    virtual const std::string& ExoskeletonID() const = 0;
};
/// A shop's record of a lucky wheel.
class ICollectableLuckyGameTicket : public virtual ICollectableItem {};

}
