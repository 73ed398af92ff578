/*
 * Holds the designers' figures for what side work pays: tables of job levels, the two hacking
 * games of cash machines, and the dumpsters. RewardsSettings is the asset at the top and contains
 * the groups below it by value, so a caller walks down from it through the accessors that
 * APP_SETTING adds. A job's pay is then picked by level through JobSettingsBase, while a machine
 * or dumpster is picked by its ID. Nothing here counts attempts or pays anything out; it is data
 * with lookups.
 */
#pragma once
#include "foundation/settings/DurationSettings.h"
#include "foundation/settings/SettingsAsset.h"

namespace App {

// A declaration is enough, since the type is named here only in the return type of a method.
class SearchingTreasureGameSettingsItem;

struct JobSettingsItemBase {};

/// What a job pays, one row for each of its levels.
template <class T>
class JobSettingsBase : public SettingsItem {
public:
    // Rows carry no level number of their own, so their order is what ties them to levels;
    // inserting a row shifts those after it.
    engine::List<T> m_Levels; ///< level 1 first

    /// Levels beyond the table keep its last row; nothing in an empty table.
    const T* GetSettingsLevel(int level) const {
        // The test for an empty table has to come first: GetLevelIndex answers 0 even then, and
        // there would be no row 0 to point at. The pointer refers to the row inside m_Levels, so
        // it is good only as long as that list stays unchanged.
        return m_Levels.IsEmpty() ? nullptr : &m_Levels[size_t(GetLevelIndex(level))];
    }
    const T* operator[](int level) const { return GetSettingsLevel(level); }
    // Turns a level counted from 1 into an index counted from 0, clamped at both ends. With three
    // rows, level 2 gives 1, level 7 gives min(7, 3) - 1 = 2, and level 0 gives -1, raised to 0.
    int GetLevelIndex(int level) const { return std::max(0, std::min(level, m_Levels.Count()) - 1); }

protected:
    // Takes the builder of whichever table is being described, so that a derived job can register
    // the inherited list as part of its own type.
    template <class Table>
    static void DescribeLevels(engine::TypeBuilder<Table>& type) {
        type.Field("m_Levels", &JobSettingsBase::m_Levels);
    }
};

struct TaxiJobSettingsItem : JobSettingsItemBase {
    ENGINE_RECORD(TaxiJobSettingsItem)
    APP_SETTING(float, m_BaseTax, BaseTax, 0.25f) ///< for each metre, rounded up at the end
};
struct FirefighterJobSettingsItem : JobSettingsItemBase {
    ENGINE_RECORD(FirefighterJobSettingsItem)
    APP_SETTING(float, m_BaseTax, BaseTax, 0.25f) ///< for each metre, rounded up at the end
};
// Flat sums for each deed, not rates for a distance.
struct PoliceJobSettingsItem : JobSettingsItemBase {
    ENGINE_RECORD(PoliceJobSettingsItem)
    APP_SETTING(int, m_RewardEliminate, RewardEliminate, 200)
    APP_SETTING(int, m_RewardDestroyVehicle, RewardDestroyVehicle, 200)
};
struct GarbageCollectorJobSettingsItem : JobSettingsItemBase {
    ENGINE_RECORD(GarbageCollectorJobSettingsItem)
    APP_SETTING(int, m_Reward, Reward, 500)
};
// A factor, not a sum: the default of 1 leaves the bonus as it is.
struct HairdressingJobItemSettings : JobSettingsItemBase {
    ENGINE_RECORD(HairdressingJobItemSettings)
    APP_SETTING(float, m_RewardMultiplicator, RewardMultiplicator, 1) ///< of the salon's own bonus
};

// Binds the table to one kind of row and gives it a name the engine can register; the lookup by
// level is inherited. The job tables below follow the same pattern.
class TaxiJobSettings final : public JobSettingsBase<TaxiJobSettingsItem> {
    ENGINE_TYPE(TaxiJobSettings)
};
class FirefighterJobSettings final : public JobSettingsBase<FirefighterJobSettingsItem> {
    ENGINE_TYPE(FirefighterJobSettings)
};
class PoliceJobSettings final : public JobSettingsBase<PoliceJobSettingsItem> {
    ENGINE_TYPE(PoliceJobSettings)
};
class GarbageCollectorJobSettings final : public JobSettingsBase<GarbageCollectorJobSettingsItem> {
    ENGINE_TYPE(GarbageCollectorJobSettings)
};
class HairdressingJobSettings final : public JobSettingsBase<HairdressingJobItemSettings> {
    ENGINE_TYPE(HairdressingJobSettings)
};

// The types are written with App:: because each accessor has the same name as its type and would
// hide it inside the struct.
struct JobsSettings {
    ENGINE_RECORD(JobsSettings)
    APP_SETTING(App::TaxiJobSettings, m_TaxiJobSettings, TaxiJobSettings)
    APP_SETTING(App::FirefighterJobSettings, m_FirefighterJobSettings, FirefighterJobSettings)
    APP_SETTING(App::PoliceJobSettings, m_PoliceJobSettings, PoliceJobSettings)
    APP_SETTING(App::GarbageCollectorJobSettings, m_GarbageCollectorJobSettings, GarbageCollectorJobSettings)
};

// Hairdressing uses the same kind of level table as the jobs but is reached through this group,
// not through JobsSettings.
struct MinigamesSettings {
    ENGINE_RECORD(MinigamesSettings)
    APP_SETTING(App::HairdressingJobSettings, m_HairdressingJobSettings, HairdressingJobSettings)
};

/// The game of sequences at a cash terminal. Each hacked terminal leaves less time and pays more.
struct HackingTerminalSettings {
    ENGINE_RECORD(HackingTerminalSettings)
    int MinTime = 5, MaxTime = 20;        ///< seconds
    // With the defaults, (20 - 5) / 0.5 = 30 reductions lead from MaxTime to MinTime, while (10000
    // - 1000) / 500 = 18 increases already reach MaxReward.
    float TimeReductionPerAttempt = 0.5f; ///< seconds
    float TimePenalizationSeconds = 1;    ///< for a wrong pick
    int MinReward = 1000, MaxReward = 10000;
    int RewardIncreasePerAttempt = 500;
    int AttempsToBlock = 3;
    ReuseActionSetting ResetDuration; ///< of the block
};

/// The game of cracking a card's number.
struct HackingCreditCardSettings {
    ENGINE_RECORD(HackingCreditCardSettings)
    int PinLength = 5;
    // Unlike the terminal, this game has one fixed time and no step for either time or reward.
    int Time = 15; ///< seconds
    int MinReward = 50, MaxReward = 200;
    int AttempsToBlock = 3;
    ReuseActionSetting ResetDuration; ///< of the block
};

struct HackingSettings {
    ENGINE_RECORD(HackingSettings)
    APP_SETTING(App::HackingTerminalSettings, m_HackingTerminalSettings, HackingTerminalSettings)
    APP_SETTING(App::HackingCreditCardSettings, m_HackingCreditCardSettings, HackingCreditCardSettings)
};

// Each kind of machine carries its own figures for both hacking games, found by the ID it has as a
// SettingsItem.
class ATMItemSettings final : public SettingsItem {
    ENGINE_TYPE(ATMItemSettings)
public:
    APP_SETTING(HackingSettings, m_HackingItemSettings, HackingItemSettings)
};

// The advert IDs stand beside the list, not in its items, so they are shared by the kinds of
// machine.
struct ATMSettings {
    ENGINE_RECORD(ATMSettings)
    APP_SETTING(engine::List<ATMItemSettings>, m_Items, Items) ///< one for each kind of machine
    // Adverts that help.
    APP_SETTING(std::string, m_CreditCardTimeBonusAdID, CreditCardTimeBonusAdID)
    APP_SETTING(std::string, m_CreditCardReduceBlockingTimeAdID, CreditCardReduceBlockTimeAdID)
    APP_SETTING(std::string, m_CreditCardDoubleRewardAdID, CreditCardDoubleRewardAdID)
    APP_SETTING(std::string, m_TerminalDoubleRewardAdID, TerminalDoubleRewardAdID)
    APP_SETTING(std::string, m_TerminalReduceBlockingTimeAdID, TerminalReduceBlockingTimeAdID)

    const ATMItemSettings* FindSettingsByID(std::string_view id) const;
    const ATMItemSettings* operator[](std::string_view id) const { return FindSettingsByID(id); }
};

class DumpsterItemSettings final : public SettingsItem {
    ENGINE_TYPE(DumpsterItemSettings)
public:
    // The search game is named by ID instead of being stored here, so several dumpsters can share
    // one.
    std::string m_SearchingTreasureGameSettingsID;

    // The return type needs App:: because the method bears the same name as the class.
    engine::Ref<App::SearchingTreasureGameSettingsItem> SearchingTreasureGameSettingsItem() const;
};

struct DumpsterSettings {
    ENGINE_RECORD(DumpsterSettings)
    APP_SETTING(engine::List<DumpsterItemSettings>, m_Items, Items) ///< one for each kind of dumpster

    const DumpsterItemSettings* FindSettingsByID(std::string_view id) const;
    const DumpsterItemSettings* operator[](std::string_view id) const { return FindSettingsByID(id); }
};

/// What side jobs, cash machines and dumpsters pay.
class RewardsSettings final : public engine::Asset {
    ENGINE_TYPE(RewardsSettings)
public:
    APP_SETTING(JobsSettings, m_JobSettings, JobSettings)
    APP_SETTING(App::MinigamesSettings, m_MinigamesSettings, MinigamesSettings)
    APP_SETTING(App::ATMSettings, m_ATMSettings, ATMSettings)
    APP_SETTING(App::DumpsterSettings, m_DumpsterSettings, DumpsterSettings)
};

}
