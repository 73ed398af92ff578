/*
 * Registers the fields of the records that say what a limited game mode still allows, and joins
 * the two clothes lists into one. The joined list is built from the other two at the first request
 * and then kept inside the record, so both source lists have to be filled before anybody asks for
 * it.
 */
#include "foundation/records/LimitedGameMode.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE_ENUM(App::ATMAction) {
    type.values = {{"Deposit", 0}, {"Withdraw", 1}, {"Investment", 2}, {"Hacking", 3}};
}

ENGINE_DESCRIBE(App::LimitedShop) {
    ENGINE_FIELD(m_AllowedWeaponIDs);
    ENGINE_FIELD(m_AllowedClothesIDs);
    ENGINE_FIELD(m_AlowedCharacterClothesIDs);
    ENGINE_FIELD(m_AllowedConsumableIDs);
    ENGINE_FIELD(m_AllowedTimeRewawrdIDs);
    ENGINE_FIELD(m_AllowedLootBoxIDs);
    ENGINE_FIELD(m_AllowedDogIDs);
    ENGINE_FIELD(m_IsAllowedAllVehicles);
    ENGINE_FIELD(m_AllowedVehicleIDs);
}

ENGINE_DESCRIBE(App::LimitedSkills) {
    ENGINE_FIELD(m_IsAllowedAllSkills);
    ENGINE_FIELD(m_AllowedSkillIDs);
}

ENGINE_DESCRIBE(App::LimitedAbilities) {
    ENGINE_FIELD(m_IsAllowedAllAbilities);
    ENGINE_FIELD(m_AllowedAbilityIDs);
}

ENGINE_DESCRIBE(App::LimitedATMActionItem) {
    ENGINE_FIELD(m_ATMAction);
    ENGINE_FIELD(m_IsAllowed);
}

ENGINE_DESCRIBE(App::LimitedATM) { ENGINE_FIELD(m_LimitedATMActionItem); }

ENGINE_DESCRIBE(App::LimitedGameModeSettings) {
    ENGINE_FIELD(m_LimitedShop);
    ENGINE_FIELD(m_LimitedATM);
    ENGINE_FIELD(m_LimitedSkills);
    ENGINE_FIELD(m_LimitedAbilities);
}

namespace App {

const engine::List<std::string>& LimitedShop::AllowedAllClothesIDs() const {
    // With {a, b} in the clothes list and {c} in the character list the result is a, b, c. Later
    // changes to either source do not reach it, because it is not rebuilt.
    if (!m_AllowedAllClothesIDs) {
        m_AllowedAllClothesIDs = m_AllowedClothesIDs;
        m_AllowedAllClothesIDs->AddRange(m_AlowedCharacterClothesIDs);
    }
    return *m_AllowedAllClothesIDs;
}

}
