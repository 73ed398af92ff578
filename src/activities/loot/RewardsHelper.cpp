/*
 * Turns one authored reward record into the reward object to hand out. The kind picks the class
 * and the setting id, and kinds other than currency get a quantity of 1. Two checks follow: casino
 * money is swapped where it is not allowed, and a result that does not validate is replaced. The
 * call also writes settingsId and isDaily, so the record remembers its last build.
 */
#include "activities/loot/RewardsHelper.h"
#include "activities/loot/ProgressRewards.h"
#include "engine/core/Describe.h"
#include "foundation/settings/SettingsManager.h"

ENGINE_DESCRIBE_ENUM(App::ProgressRewardType) {
    type.values = {{"Currency", 0}, {"LootBox", 1}, {"Vehicle", 2}, {"Weapon", 3}, {"Consumable", 4}};
}
ENGINE_DESCRIBE(App::RewardsHelper) {
    ENGINE_FIELD(rewardType);
    ENGINE_FIELD(xpAmount);
    ENGINE_FIELD(currencySettingId);
    ENGINE_FIELD(rewardAmount);
    ENGINE_FIELD(lootBoxType);
    ENGINE_FIELD(vehicleSettingId);
    ENGINE_FIELD(weaponSettingId);
    ENGINE_FIELD(consumableSettingId);
    ENGINE_FIELD(useCustomIcon);
    ENGINE_FIELD(customIcon);
}

namespace App {

std::shared_ptr<ProgressRewardItem> RewardsHelper::NewProgressRewardItem(bool daily, bool casinoMoneyAllowed) {
    isDaily = daily;
    std::shared_ptr<ProgressRewardItem> reward;
    switch (rewardType) {
    case ProgressRewardType::LootBox:
        // The search does not stop at a match: with two enabled shop boxes of the same rarity, the
        // later one in the catalogue wins.
        if (const auto boxes = SettingsManager::LootBoxSettings())
            for (const LootBoxSettingsItem& box : boxes->Items())
                if (!box.IsDisabled() && box.BoxByUse() == BoxByUse::Shop && box.Rarity() == lootBoxType)
                    settingsId = box.ID();
        reward = std::make_shared<LootBoxProgressReward>(settingsId, 1, xpAmount, daily);
        break;
    case ProgressRewardType::Vehicle:
        reward = std::make_shared<VehicleProgressReward>(settingsId = vehicleSettingId, 1, xpAmount, daily);
        break;
    case ProgressRewardType::Weapon:
        reward = std::make_shared<WeaponProgressReward>(settingsId = weaponSettingId, 1, xpAmount, daily);
        break;
    case ProgressRewardType::Consumable:
        reward = std::make_shared<ConsumableProgressReward>(settingsId = consumableSettingId, 1, xpAmount, daily);
        break;
    default: {
        const auto money =
            std::make_shared<CurrencyProgressReward>(settingsId = currencySettingId, rewardAmount, xpAmount, daily);
        // The currency type is read from the built reward, since the record holds just an id.
        // After a swap settingsId still names the authored currency.
        reward = money;
        if (!casinoMoneyAllowed && IsCasinoMoney(money->CurrencyType()))
            reward = CurrencyProgressReward::BasicMoneyReward(1);
    }
    }
    // A reward swapped in for casino money gets the custom icon too, whereas the substitutes
    // returned below keep their own.
    if (useCustomIcon && customIcon) reward->SetIcon(customIcon);
    if (reward->ValidateRewardSettingsItem()) return reward;
    return daily ? CurrencyProgressReward::BasicMoneyReward(1) : CurrencyProgressReward::EmptyDisabledReward();
}

}
