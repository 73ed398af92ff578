/*
 * Declares item types for the settings catalogues. Three add nothing to SettingsItem, while the
 * loot box adds a rarity and has an asset that collects its items.
 */
#pragma once
#include "settings/SettingsAsset.h"

namespace App {

class TimeRewardShopSettingsItem final : public SettingsItem { ENGINE_TYPE(TimeRewardShopSettingsItem) };
class ConsumableSettingsItem final : public SettingsItem { ENGINE_TYPE(ConsumableSettingsItem) };
class DogSettingsItem final : public SettingsItem { ENGINE_TYPE(DogSettingsItem) };

/* The values run from 0 to 3 and are repeated next to their names in the enum's description, so a
   new order must be made in both places. */
enum class RarityType : uint8_t { Common, Rare, Epic, Legendary };

class LootBoxSettingsItem final : public SettingsItem {
    ENGINE_TYPE(LootBoxSettingsItem)
public:
    const std::string& LootBoxID() const { return ID(); }
    RarityType Rarity() const { return rarity; }

private:
    RarityType rarity = RarityType::Common;
};
class LootBoxSettingsAsset final : public SettingsAsset<LootBoxSettingsItem> { ENGINE_TYPE(LootBoxSettingsAsset) };

}
