/*
 * Describes what jobs, minigames, cash machines and dumpsters pay, gathered under the single root
 * RewardsSettings. Jobs are written level by level, while cash machines and dumpsters are lists
 * whose entries are found by ID. A dumpster entry does not hold its game but only the ID of one,
 * which is resolved through SettingsManager when asked for.
 */
#include "foundation/settings/catalogues/RewardsSettings.h"
#include "engine/core/Describe.h"
#include "foundation/settings/SettingsManager.h"
#include "foundation/settings/catalogues/MinigameSettings.h"

ENGINE_DESCRIBE(App::TaxiJobSettingsItem) { ENGINE_FIELD(m_BaseTax); }
ENGINE_DESCRIBE(App::FirefighterJobSettingsItem) { ENGINE_FIELD(m_BaseTax); }
ENGINE_DESCRIBE(App::PoliceJobSettingsItem) {
    ENGINE_FIELD(m_RewardEliminate);
    ENGINE_FIELD(m_RewardDestroyVehicle);
}
ENGINE_DESCRIBE(App::GarbageCollectorJobSettingsItem) { ENGINE_FIELD(m_Reward); }
ENGINE_DESCRIBE(App::HairdressingJobItemSettings) { ENGINE_FIELD(m_RewardMultiplicator); }
// The job types have no fields of their own listed here; DescribeLevels covers their content, and
// the item types above say what one level holds.
ENGINE_DESCRIBE(App::TaxiJobSettings) { DescribeLevels(type); }
ENGINE_DESCRIBE(App::FirefighterJobSettings) { DescribeLevels(type); }
ENGINE_DESCRIBE(App::PoliceJobSettings) { DescribeLevels(type); }
ENGINE_DESCRIBE(App::GarbageCollectorJobSettings) { DescribeLevels(type); }
ENGINE_DESCRIBE(App::HairdressingJobSettings) { DescribeLevels(type); }
ENGINE_DESCRIBE(App::JobsSettings) {
    ENGINE_FIELD(m_TaxiJobSettings);
    ENGINE_FIELD(m_FirefighterJobSettings);
    ENGINE_FIELD(m_PoliceJobSettings);
    ENGINE_FIELD(m_GarbageCollectorJobSettings);
}
// Hairdressing is described with levels like the jobs but is reached through the minigames, not
// through JobsSettings.
ENGINE_DESCRIBE(App::MinigamesSettings) { ENGINE_FIELD(m_HairdressingJobSettings); }
ENGINE_DESCRIBE(App::HackingTerminalSettings) {
    ENGINE_FIELD(MinTime);
    ENGINE_FIELD(MaxTime);
    ENGINE_FIELD(TimeReductionPerAttempt);
    ENGINE_FIELD(TimePenalizationSeconds);
    ENGINE_FIELD(MinReward);
    ENGINE_FIELD(MaxReward);
    ENGINE_FIELD(RewardIncreasePerAttempt);
    ENGINE_FIELD(AttempsToBlock);
    ENGINE_FIELD(ResetDuration);
}
ENGINE_DESCRIBE(App::HackingCreditCardSettings) {
    ENGINE_FIELD(PinLength);
    // A credit card has a single Time, where the terminal above has a range from MinTime to
    // MaxTime and a reduction per attempt.
    ENGINE_FIELD(Time);
    ENGINE_FIELD(MinReward);
    ENGINE_FIELD(MaxReward);
    ENGINE_FIELD(AttempsToBlock);
    ENGINE_FIELD(ResetDuration);
}
ENGINE_DESCRIBE(App::HackingSettings) {
    ENGINE_FIELD(m_HackingTerminalSettings);
    ENGINE_FIELD(m_HackingCreditCardSettings);
}
ENGINE_DESCRIBE(App::ATMItemSettings) { ENGINE_FIELD(m_HackingItemSettings); }
ENGINE_DESCRIBE(App::ATMSettings) {
    // The advert IDs below stand beside the list, so they are shared by all the cash machines in
    // it.
    ENGINE_FIELD(m_Items);
    ENGINE_FIELD(m_CreditCardTimeBonusAdID);
    ENGINE_FIELD(m_CreditCardReduceBlockingTimeAdID);
    ENGINE_FIELD(m_CreditCardDoubleRewardAdID);
    ENGINE_FIELD(m_TerminalDoubleRewardAdID);
    ENGINE_FIELD(m_TerminalReduceBlockingTimeAdID);
}
ENGINE_DESCRIBE(App::DumpsterItemSettings) { ENGINE_FIELD(m_SearchingTreasureGameSettingsID); }
ENGINE_DESCRIBE(App::DumpsterSettings) { ENGINE_FIELD(m_Items); }
ENGINE_DESCRIBE(App::RewardsSettings) {
    ENGINE_FIELD(m_JobSettings);
    ENGINE_FIELD(m_MinigamesSettings);
    ENGINE_FIELD(m_ATMSettings);
    ENGINE_FIELD(m_DumpsterSettings);
}

namespace App {

// Returns a pointer to the stored entry, not a copy, and null for an unknown ID, so callers must
// check it and not keep it past a change of the list.
const ATMItemSettings* ATMSettings::FindSettingsByID(std::string_view id) const {
    return m_Items.Find([&](const ATMItemSettings& item) { return item.ID() == id; });
}

const DumpsterItemSettings* DumpsterSettings::FindSettingsByID(std::string_view id) const {
    return m_Items.Find([&](const DumpsterItemSettings& item) { return item.ID() == id; });
}

engine::Ref<SearchingTreasureGameSettingsItem> DumpsterItemSettings::SearchingTreasureGameSettingsItem() const {
    // The catalogue itself may be absent, so it is tested before the search; callers get null in
    // that case.
    const auto games = SettingsManager::SearchingTreasureGameSettings();
    // Find needs the full catalogue type, which is why MinigameSettings.h is included above.
    return games ? games->Find(m_SearchingTreasureGameSettingsID) : nullptr;
}

}
