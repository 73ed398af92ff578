/*
 * Describes the catalogue types to the engine. Three items add no fields, the loot box adds its
 * rarity, and its asset relies on the shared DescribeItems.
 */
#include "settings/Catalogues.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE(App::TimeRewardShopSettingsItem) {}
ENGINE_DESCRIBE(App::ConsumableSettingsItem) {}
ENGINE_DESCRIBE(App::DogSettingsItem) {}
ENGINE_DESCRIBE_ENUM(App::RarityType) { type.values = {{"Common", 0}, {"Rare", 1}, {"Epic", 2}, {"Legendary", 3}}; }
ENGINE_DESCRIBE(App::LootBoxSettingsItem) { type.Field("rarity", &LootBoxSettingsItem::rarity); }
ENGINE_DESCRIBE(App::LootBoxSettingsAsset) { DescribeItems(type); }
