/*
 * Describes the reward settings for jobs, minigames, ATMs and dumpsters as one tree with
 * RewardsSettings at the root. ATM and dumpster entries are looked up by ID through
 * FindSettingsByID. A dumpster entry holds only the ID of its treasure game, which is resolved
 * through SettingsManager when asked for, so that catalogue has to be available by then for a
 * result.
 */
#include "settings/catalogues/RewardsSettings.h"
#include "engine/core/Describe.h"
#include "settings/SettingsManager.h"
#include "settings/catalogues/MinigameSettings.h"

ENGINE_DESCRIBE(App::TaxiJobSettingsItem) { type.Field("m_BaseTax", &TaxiJobSettingsItem::m_BaseTax); }
ENGINE_DESCRIBE(App::FirefighterJobSettingsItem) { type.Field("m_BaseTax", &FirefighterJobSettingsItem::m_BaseTax); }
ENGINE_DESCRIBE(App::PoliceJobSettingsItem) {
    type.Field("m_RewardEliminate", &PoliceJobSettingsItem::m_RewardEliminate);
    type.Field("m_RewardDestroyVehicle", &PoliceJobSettingsItem::m_RewardDestroyVehicle);
}
ENGINE_DESCRIBE(App::GarbageCollectorJobSettingsItem) { type.Field("m_Reward", &GarbageCollectorJobSettingsItem::m_Reward); }
ENGINE_DESCRIBE(App::HairdressingJobItemSettings) { type.Field("m_RewardMultiplicator", &HairdressingJobItemSettings::m_RewardMultiplicator); }
// This type and the four after it describe themselves through the shared DescribeLevels, so a
// change to that helper affects all five.
ENGINE_DESCRIBE(App::TaxiJobSettings) { DescribeLevels(type); }
ENGINE_DESCRIBE(App::FirefighterJobSettings) { DescribeLevels(type); }
ENGINE_DESCRIBE(App::PoliceJobSettings) { DescribeLevels(type); }
ENGINE_DESCRIBE(App::GarbageCollectorJobSettings) { DescribeLevels(type); }
ENGINE_DESCRIBE(App::HairdressingJobSettings) { DescribeLevels(type); }
ENGINE_DESCRIBE(App::JobsSettings) {
    type.Field("m_TaxiJobSettings", &JobsSettings::m_TaxiJobSettings);
    type.Field("m_FirefighterJobSettings", &JobsSettings::m_FirefighterJobSettings);
    type.Field("m_PoliceJobSettings", &JobsSettings::m_PoliceJobSettings);
    type.Field("m_GarbageCollectorJobSettings", &JobsSettings::m_GarbageCollectorJobSettings);
}
// The hairdressing settings are level-based like the job settings above, but hang under the
// minigames branch and not under JobsSettings.
ENGINE_DESCRIBE(App::MinigamesSettings) { type.Field("m_HairdressingJobSettings", &MinigamesSettings::m_HairdressingJobSettings); }
ENGINE_DESCRIBE(App::HackingTerminalSettings) {
    type.Field("MinTime", &HackingTerminalSettings::MinTime);
    type.Field("MaxTime", &HackingTerminalSettings::MaxTime);
    type.Field("TimeReductionPerAttempt", &HackingTerminalSettings::TimeReductionPerAttempt);
    type.Field("TimePenalizationSeconds", &HackingTerminalSettings::TimePenalizationSeconds);
    type.Field("MinReward", &HackingTerminalSettings::MinReward);
    type.Field("MaxReward", &HackingTerminalSettings::MaxReward);
    type.Field("RewardIncreasePerAttempt", &HackingTerminalSettings::RewardIncreasePerAttempt);
    type.Field("AttempsToBlock", &HackingTerminalSettings::AttempsToBlock);
    type.Field("ResetDuration", &HackingTerminalSettings::ResetDuration);
}
// Unlike the terminal settings, this type has one Time instead of a minimum and maximum, and no
// per-attempt step for time or reward.
ENGINE_DESCRIBE(App::HackingCreditCardSettings) {
    type.Field("PinLength", &HackingCreditCardSettings::PinLength);
    type.Field("Time", &HackingCreditCardSettings::Time);
    type.Field("MinReward", &HackingCreditCardSettings::MinReward);
    type.Field("MaxReward", &HackingCreditCardSettings::MaxReward);
    type.Field("AttempsToBlock", &HackingCreditCardSettings::AttempsToBlock);
    type.Field("ResetDuration", &HackingCreditCardSettings::ResetDuration);
}
ENGINE_DESCRIBE(App::HackingSettings) {
    type.Field("m_HackingTerminalSettings", &HackingSettings::m_HackingTerminalSettings);
    type.Field("m_HackingCreditCardSettings", &HackingSettings::m_HackingCreditCardSettings);
}
ENGINE_DESCRIBE(App::ATMItemSettings) { type.Field("m_HackingItemSettings", &ATMItemSettings::m_HackingItemSettings); }
// The ad IDs sit beside the item list and not inside the items, so one set of IDs serves all the
// ATM entries.
ENGINE_DESCRIBE(App::ATMSettings) {
    type.Field("m_Items", &ATMSettings::m_Items);
    type.Field("m_CreditCardTimeBonusAdID", &ATMSettings::m_CreditCardTimeBonusAdID);
    type.Field("m_CreditCardReduceBlockingTimeAdID", &ATMSettings::m_CreditCardReduceBlockingTimeAdID);
    type.Field("m_CreditCardDoubleRewardAdID", &ATMSettings::m_CreditCardDoubleRewardAdID);
    type.Field("m_TerminalDoubleRewardAdID", &ATMSettings::m_TerminalDoubleRewardAdID);
    type.Field("m_TerminalReduceBlockingTimeAdID", &ATMSettings::m_TerminalReduceBlockingTimeAdID);
}
ENGINE_DESCRIBE(App::DumpsterItemSettings) { type.Field("m_SearchingTreasureGameSettingsID", &DumpsterItemSettings::m_SearchingTreasureGameSettingsID); }
ENGINE_DESCRIBE(App::DumpsterSettings) { type.Field("m_Items", &DumpsterSettings::m_Items); }
ENGINE_DESCRIBE(App::RewardsSettings) {
    type.Field("m_JobSettings", &RewardsSettings::m_JobSettings);
    type.Field("m_MinigamesSettings", &RewardsSettings::m_MinigamesSettings);
    type.Field("m_ATMSettings", &RewardsSettings::m_ATMSettings);
    type.Field("m_DumpsterSettings", &RewardsSettings::m_DumpsterSettings);
}

namespace App {

// Tests entries by comparing whole IDs and passes on what Find gives. The result is a raw pointer,
// so the caller gets no ownership and must handle an ID that matches nothing.
const ATMItemSettings* ATMSettings::FindSettingsByID(std::string_view id) const {
    return m_Items.Find([&](const ATMItemSettings& item) { return item.ID() == id; });
}

// Same search as for ATMs, over the dumpster entries. The entry it returns can then be asked for
// its treasure game.
const DumpsterItemSettings* DumpsterSettings::FindSettingsByID(std::string_view id) const {
    return m_Items.Find([&](const DumpsterItemSettings& item) { return item.ID() == id; });
}

// Resolves the stored ID afresh on each call and keeps nothing in the item, so the answer follows
// whatever catalogue SettingsManager returns at that moment.
engine::Ref<SearchingTreasureGameSettingsItem> DumpsterItemSettings::SearchingTreasureGameSettingsItem() const {
    const auto games = SettingsManager::SearchingTreasureGameSettings();
    // The catalogue may be null, and is tested before Find is called on it. In that case the
    // caller gets an empty reference, so the result needs a check before use.
    return games ? games->Find(m_SearchingTreasureGameSettingsID) : nullptr;
}

}
