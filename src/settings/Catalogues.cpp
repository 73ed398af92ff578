#include "settings/Catalogues.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE(App::TimeRewardShopSettingsItem) {}
ENGINE_DESCRIBE(App::WeaponSettingsItem) {}
ENGINE_DESCRIBE(App::ConsumableSettingsItem) {}
ENGINE_DESCRIBE(App::DogSettingsItem) {}
ENGINE_DESCRIBE(App::SkillSettingsItem) {
    type.Field("isAbility", &SkillSettingsItem::isAbility);
    type.Field("abilityID", &SkillSettingsItem::abilityID);
}
ENGINE_DESCRIBE(App::CharacterClothingItemSettingsItem) {
    type.Field("clothingItemSettingsItemID", &CharacterClothingItemSettingsItem::clothingItemSettingsItemID);
}
ENGINE_DESCRIBE_ENUM(App::RarityType) { type.values = {{"Common", 0}, {"Rare", 1}, {"Epic", 2}, {"Legendary", 3}}; }
ENGINE_DESCRIBE(App::LootBoxSettingsItem) { type.Field("rarity", &LootBoxSettingsItem::rarity); }
ENGINE_DESCRIBE(App::LootBoxSettingsAsset) { DescribeItems(type); }
ENGINE_DESCRIBE(App::SoundSettings::Booster) {
    type.Field("Activate", &SoundSettings::Booster::Activate);
    type.Field("Deactivate", &SoundSettings::Booster::Deactivate);
}
ENGINE_DESCRIBE(App::SoundSettings) { type.Field("BoosterSettings", &SoundSettings::BoosterSettings); }
