#pragma once
#include "engine/audio/AudioClip.h"
#include "settings/SettingsAsset.h"

namespace App {

class TimeRewardShopSettingsItem final : public SettingsItem { ENGINE_TYPE(TimeRewardShopSettingsItem) };
class WeaponSettingsItem final : public SettingsItem { ENGINE_TYPE(WeaponSettingsItem) };
class ConsumableSettingsItem final : public SettingsItem { ENGINE_TYPE(ConsumableSettingsItem) };
class DogSettingsItem final : public SettingsItem { ENGINE_TYPE(DogSettingsItem) };

class SkillSettingsItem final : public SettingsItem {
    ENGINE_TYPE(SkillSettingsItem)
public:
    bool IsAbility() const { return isAbility; }                     ///< learning it unlocks an ability
    const std::string& AbilityID() const { return abilityID; }

private:
    bool isAbility = false;
    std::string abilityID;
};

class CharacterClothingItemSettingsItem final : public SettingsItem {
    ENGINE_TYPE(CharacterClothingItemSettingsItem)
public:
    /// Of the shared item that it stands for; empty when it stands alone.
    const std::string& ClothingItemSettingsItemID() const { return clothingItemSettingsItemID; }

private:
    std::string clothingItemSettingsItemID;
};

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

/// Sounds that the code plays by itself.
class SoundSettings final : public engine::Asset {
    ENGINE_TYPE(SoundSettings)
public:
    struct Booster {
        ENGINE_RECORD(Booster)
        engine::Held<engine::AudioClip> Activate, Deactivate;
    };
    Booster BoosterSettings;
};

}
