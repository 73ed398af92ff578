#pragma once
#include "engine/ui/Sprite.h"
#include "foundation/settings/catalogues/LootSettings.h"

namespace App {

class ProgressRewardItem;

enum class ProgressRewardType : int32_t { Currency = 0, LootBox = 1, Vehicle = 2, Weapon = 3, Consumable = 4 };

/// How a reward is authored: a day's reward or a milestone's. Fill in what its kind needs.
struct RewardsHelper {
    ENGINE_RECORD(RewardsHelper)
    ProgressRewardType rewardType = ProgressRewardType::Currency;
    int xpAmount = 0; ///< experience that comes along
    std::string currencySettingId;
    int rewardAmount = 0;                        ///< of the currency
    RarityType lootBoxType = RarityType::Common; ///< gives the shop's box of that rarity
    std::string vehicleSettingId, weaponSettingId, consumableSettingId;
    bool useCustomIcon = false;
    engine::Held<engine::Sprite> customIcon;

    /// Where the record is missing or switched off, a daily reward becomes the plain money of day 1, any other an empty
    /// disabled one.
    std::shared_ptr<ProgressRewardItem> NewProgressRewardItem(bool daily, bool casinoMoneyAllowed);

    std::string settingsId; ///< found by the last build
    bool isDaily = false;   ///< asked for by the last build
};

}
