/*
 * Describes what the player may still use in a limited mode: shop goods, cash machine actions,
 * skills and abilities, gathered in one settings record. The records only hold data; the one
 * computed value is the joined clothes list, which is cached in the shop record.
 */
#pragma once
#include "engine/core/List.h"
#include "engine/core/Type.h"
#include "foundation/settings/Setting.h"

namespace App {

enum class LimitedGameMode : int32_t { NoLimit = 1, Tutorial = 2 }; ///< flags

// Inline, so that callers inside App reach IsSet without naming this namespace.
inline namespace LimitedGameModeExt {
// All bits of the flag have to be present: mode 3 contains Tutorial because 3 & 2 is 2, while
// NoLimit does not because 1 & 2 is 0. A flag of 0 would count as set in every mode.
constexpr bool IsSet(LimitedGameMode mode, LimitedGameMode flag) { return (int(mode) & int(flag)) == int(flag); }
}

/// What the cash machine can do.
enum class ATMAction : int32_t { Deposit, Withdraw, Investment, Hacking };

// What stays allowed during the first-run tutorial. Lists hold ids of records in the settings.

struct LimitedShop {
    ENGINE_RECORD(LimitedShop)
    APP_SETTING(engine::List<std::string>, m_AllowedWeaponIDs, AllowedWeaponIDs)
    engine::List<std::string> m_AllowedClothesIDs, m_AlowedCharacterClothesIDs;
    APP_SETTING(engine::List<std::string>, m_AllowedConsumableIDs, AllowedConsumableIDs)
    APP_SETTING(engine::List<std::string>, m_AllowedTimeRewawrdIDs, AllowedTimeRewawrdIDs)
    APP_SETTING(engine::List<std::string>, m_AllowedLootBoxIDs, AllowedLootBoxIDs)
    APP_SETTING(engine::List<std::string>, m_AllowedDogIDs, AllowedDogIDs)
    APP_SETTING(bool, m_IsAllowedAllVehicles, IsAllowedAllVehicles)
    APP_SETTING(engine::List<std::string>, m_AllowedVehicleIDs, AllowedVehicleIDs)

    /// Those for everybody, then those of one hero.
    const engine::List<std::string>& AllowedAllClothesIDs() const;

private:
    // An empty optional means not built yet, which differs from a list that was built and has no
    // entries.
    mutable std::optional<engine::List<std::string>> m_AllowedAllClothesIDs; ///< made when first asked for
};

// The flag and the list are stored independently; filling one does not change the other.
struct LimitedSkills {
    ENGINE_RECORD(LimitedSkills)
    APP_SETTING(bool, m_IsAllowedAllSkills, IsAllowedAll)
    APP_SETTING(engine::List<std::string>, m_AllowedSkillIDs, AllowedSkillIDs)
};

struct LimitedAbilities {
    ENGINE_RECORD(LimitedAbilities)
    APP_SETTING(bool, m_IsAllowedAllAbilities, IsAllowedAll)
    APP_SETTING(engine::List<std::string>, m_AllowedAbilityIDs, AllowedAbilityIDs)
};

// An entry can permit or forbid its action, so being listed does not by itself mean allowed.
struct LimitedATMActionItem {
    ENGINE_RECORD(LimitedATMActionItem)
    APP_SETTING(App::ATMAction, m_ATMAction, ATMAction)
    APP_SETTING(bool, m_IsAllowed, IsAllowed)
};

struct LimitedATM {
    ENGINE_RECORD(LimitedATM)
    APP_SETTING(engine::List<App::LimitedATMActionItem>, m_LimitedATMActionItem,
                LimitedATMActionItem) ///< what is not listed is allowed
};

struct LimitedGameModeSettings {
    ENGINE_RECORD(LimitedGameModeSettings)
    APP_SETTING(App::LimitedShop, m_LimitedShop, LimitedShop)
    APP_SETTING(App::LimitedATM, m_LimitedATM, LimitedATM)
    APP_SETTING(App::LimitedSkills, m_LimitedSkills, LimitedSkills)
    APP_SETTING(App::LimitedAbilities, m_LimitedAbilities, LimitedAbilities)
};

}
