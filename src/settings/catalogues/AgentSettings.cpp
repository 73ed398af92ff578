/*
 * Describes the people of the game: agents in general, enemies, heroes and bosses, with a
 * catalogue for each of the last three. Apart from that it holds one method, which turns a boss's
 * text id into a name on demand.
 */
#include "settings/catalogues/AgentSettings.h"
#include "app/localization/LocalizationManager.h"
#include "engine/core/Describe.h"
#include "engine/scene/Blueprint.h"

ENGINE_DESCRIBE_ENUM(App::Sex) { type.values = {{"Male", 0}, {"Female", 1}}; }
// The values rise with the difficulty, from 0 for Easy to 3 for VeryHard.
ENGINE_DESCRIBE_ENUM(App::Settings::FightDifficulty) { type.values = {{"Easy", 0}, {"Medium", 1}, {"Hard", 2}, {"VeryHard", 3}}; }
ENGINE_DESCRIBE(App::AgentSettingsItem) {
    type.Field("blueprint", &AgentSettingsItem::blueprint);
    type.Field("sex", &AgentSettingsItem::sex);
}
// The fields here are the ones enemies have beyond the blueprint and sex described for
// AgentSettingsItem.
ENGINE_DESCRIBE(App::EnemySettingsItem) {
    type.Field("type", &EnemySettingsItem::type);
    type.Field("temperament", &EnemySettingsItem::temperament);
    type.Field("fightDifficulty", &EnemySettingsItem::fightDifficulty);
    type.Field("weapons", &EnemySettingsItem::weapons);
}
ENGINE_DESCRIBE(App::HeroSettingsItem) {
    // Whether there is a dog and which one it is are two fields, so the flag can be read without
    // looking at the dog.
    type.Field("m_HasDog", &HeroSettingsItem::m_HasDog);
    type.Field("m_StartingDog", &HeroSettingsItem::m_StartingDog);
}
ENGINE_DESCRIBE(App::BossSettingsItem) {
    type.Field("blueprintReference", &BossSettingsItem::blueprintReference);
    type.Field("nameID", &BossSettingsItem::nameID);
    type.Field("health", &BossSettingsItem::health);
    type.Field("walkSpeed", &BossSettingsItem::walkSpeed);
    type.Field("runSpeed", &BossSettingsItem::runSpeed);
    type.Field("attackRange", &BossSettingsItem::attackRange);
    type.Field("minDamage", &BossSettingsItem::minDamage);
    type.Field("maxDamage", &BossSettingsItem::maxDamage);
    // The special attack check has a lower and an upper bound, as the damage above does; the order
    // of the two is not checked here.
    type.Field("specialAttackCheck_FrequencyMin", &BossSettingsItem::specialAttackCheck_FrequencyMin);
    type.Field("specialAttackCheck_FrequencyMax", &BossSettingsItem::specialAttackCheck_FrequencyMax);
    type.Field("tankDamageReductionPercentage", &BossSettingsItem::tankDamageReductionPercentage);
    type.Field("expPerKill", &BossSettingsItem::expPerKill);
}
ENGINE_DESCRIBE(App::EnemySettings) { DescribeItems(type); }
ENGINE_DESCRIBE(App::HeroSettings) { DescribeItems(type); }
ENGINE_DESCRIBE(App::BossSettings) { DescribeItems(type); }

namespace App {

// Fills the name on first use and returns the kept text after that. The name itself is not a
// described field, nameID is. If the localized text is empty, nothing counts as kept and the next
// call looks it up again.
const std::string& BossSettingsItem::Name() const {
    if (name.empty()) name = LocalizationManager::GetLocalizedText(nameID);
    return name;
}

}
