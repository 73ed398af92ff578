#pragma once
#include "engine/core/List.h"
#include "engine/core/Type.h"

namespace App {

enum class LimitedGameMode : int32_t { NoLimit = 1, Tutorial = 2 }; ///< flags

inline namespace LimitedGameModeExt {
constexpr bool IsSet(LimitedGameMode mode, LimitedGameMode flag) { return (int(mode) & int(flag)) == int(flag); }
}

/// What the cash machine can do.
enum class ATMAction : int32_t { Deposit, Withdraw, Investment, Hacking };

// What stays allowed during the first-run tutorial. Lists hold ids of records in the settings.

struct LimitedShop {
    ENGINE_RECORD(LimitedShop)
    engine::List<std::string> m_AllowedWeaponIDs, m_AllowedClothesIDs, m_AlowedCharacterClothesIDs,
        m_AllowedConsumableIDs, m_AllowedTimeRewawrdIDs, m_AllowedLootBoxIDs, m_AllowedDogIDs;
    bool m_IsAllowedAllVehicles = false;
    engine::List<std::string> m_AllowedVehicleIDs;

    const engine::List<std::string>& AllowedWeaponIDs() const { return m_AllowedWeaponIDs; }
    const engine::List<std::string>& AllowedConsumableIDs() const { return m_AllowedConsumableIDs; }
    const engine::List<std::string>& AllowedTimeRewawrdIDs() const { return m_AllowedTimeRewawrdIDs; }
    const engine::List<std::string>& AllowedLootBoxIDs() const { return m_AllowedLootBoxIDs; }
    const engine::List<std::string>& AllowedDogIDs() const { return m_AllowedDogIDs; }
    bool IsAllowedAllVehicles() const { return m_IsAllowedAllVehicles; }
    const engine::List<std::string>& AllowedVehicleIDs() const { return m_AllowedVehicleIDs; }
    /// Those for everybody, then those of one hero.
    const engine::List<std::string>& AllowedAllClothesIDs() const;

private:
    mutable std::optional<engine::List<std::string>> m_AllowedAllClothesIDs; ///< made when first asked for
};

struct LimitedSkills {
    ENGINE_RECORD(LimitedSkills)
    bool m_IsAllowedAllSkills = false;
    engine::List<std::string> m_AllowedSkillIDs;

    bool IsAllowedAll() const { return m_IsAllowedAllSkills; }
    const engine::List<std::string>& AllowedSkillIDs() const { return m_AllowedSkillIDs; }
};

struct LimitedAbilities {
    ENGINE_RECORD(LimitedAbilities)
    bool m_IsAllowedAllAbilities = false;
    engine::List<std::string> m_AllowedAbilityIDs;

    bool IsAllowedAll() const { return m_IsAllowedAllAbilities; }
    const engine::List<std::string>& AllowedAbilityIDs() const { return m_AllowedAbilityIDs; }
};

struct LimitedATMActionItem {
    ENGINE_RECORD(LimitedATMActionItem)
    App::ATMAction m_ATMAction = App::ATMAction::Deposit;
    bool m_IsAllowed = false;

    App::ATMAction ATMAction() const { return m_ATMAction; }
    bool IsAllowed() const { return m_IsAllowed; }
};

struct LimitedATM {
    ENGINE_RECORD(LimitedATM)
    engine::List<App::LimitedATMActionItem> m_LimitedATMActionItem; ///< what is not listed is allowed

    const engine::List<App::LimitedATMActionItem>& LimitedATMActionItem() const { return m_LimitedATMActionItem; }
};

struct LimitedGameModeSettings {
    ENGINE_RECORD(LimitedGameModeSettings)
    App::LimitedShop m_LimitedShop;
    App::LimitedATM m_LimitedATM;
    App::LimitedSkills m_LimitedSkills;
    App::LimitedAbilities m_LimitedAbilities;

    const App::LimitedShop& LimitedShop() const { return m_LimitedShop; }
    const App::LimitedATM& LimitedATM() const { return m_LimitedATM; }
    const App::LimitedSkills& LimitedSkills() const { return m_LimitedSkills; }
    const App::LimitedAbilities& LimitedAbilities() const { return m_LimitedAbilities; }
};

}
