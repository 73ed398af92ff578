/*
 * Describes to the engine the settings that limit a game mode: what shops may sell, which cash
 * machine actions, skills and abilities are open. The smaller records come together in
 * LimitedGameModeSettings, which holds one of each group. Besides these descriptions there is one
 * query, which joins two clothes lists.
 */
#include "app/startup/LimitedGameMode.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE_ENUM(App::ATMAction) { type.values = {{"Deposit", 0}, {"Withdraw", 1}, {"Investment", 2}, {"Hacking", 3}}; }

// Each string repeats its member's spelling letter for letter, and the engine knows the field by
// the string, so renaming the member alone leaves the described name as it was.
ENGINE_DESCRIBE(App::LimitedShop) {
    type.Field("m_AllowedWeaponIDs", &LimitedShop::m_AllowedWeaponIDs);
    type.Field("m_AllowedClothesIDs", &LimitedShop::m_AllowedClothesIDs);
    type.Field("m_AlowedCharacterClothesIDs", &LimitedShop::m_AlowedCharacterClothesIDs);
    type.Field("m_AllowedConsumableIDs", &LimitedShop::m_AllowedConsumableIDs);
    type.Field("m_AllowedTimeRewawrdIDs", &LimitedShop::m_AllowedTimeRewawrdIDs);
    type.Field("m_AllowedLootBoxIDs", &LimitedShop::m_AllowedLootBoxIDs);
    type.Field("m_AllowedDogIDs", &LimitedShop::m_AllowedDogIDs);
    type.Field("m_IsAllowedAllVehicles", &LimitedShop::m_IsAllowedAllVehicles);
    type.Field("m_AllowedVehicleIDs", &LimitedShop::m_AllowedVehicleIDs);
}

ENGINE_DESCRIBE(App::LimitedSkills) {
    type.Field("m_IsAllowedAllSkills", &LimitedSkills::m_IsAllowedAllSkills);
    type.Field("m_AllowedSkillIDs", &LimitedSkills::m_AllowedSkillIDs);
}

ENGINE_DESCRIBE(App::LimitedAbilities) {
    type.Field("m_IsAllowedAllAbilities", &LimitedAbilities::m_IsAllowedAllAbilities);
    type.Field("m_AllowedAbilityIDs", &LimitedAbilities::m_AllowedAbilityIDs);
}

ENGINE_DESCRIBE(App::LimitedATMActionItem) {
    type.Field("m_ATMAction", &LimitedATMActionItem::m_ATMAction);
    type.Field("m_IsAllowed", &LimitedATMActionItem::m_IsAllowed);
}

ENGINE_DESCRIBE(App::LimitedATM) { type.Field("m_LimitedATMActionItem", &LimitedATM::m_LimitedATMActionItem); }

ENGINE_DESCRIBE(App::LimitedGameModeSettings) {
    type.Field("m_LimitedShop", &LimitedGameModeSettings::m_LimitedShop);
    type.Field("m_LimitedATM", &LimitedGameModeSettings::m_LimitedATM);
    type.Field("m_LimitedSkills", &LimitedGameModeSettings::m_LimitedSkills);
    type.Field("m_LimitedAbilities", &LimitedGameModeSettings::m_LimitedAbilities);
}

namespace App {

// Joined on the first call and kept, so a later change to either source list does not show. With
// "a" and "b" in the first list and "c" in the second, the result is a, b, c. The reference points
// into this object and lives no longer than it.
const engine::List<std::string>& LimitedShop::AllowedAllClothesIDs() const {
    if (!m_AllowedAllClothesIDs) {
        m_AllowedAllClothesIDs = m_AllowedClothesIDs;
        m_AllowedAllClothesIDs->AddRange(m_AlowedCharacterClothesIDs);
    }
    return *m_AllowedAllClothesIDs;
}

}
