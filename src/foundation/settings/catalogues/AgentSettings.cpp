/*
 * Describes the enemy, hero and boss catalogues to the engine and looks up a boss's name. The
 * fields that all characters share are described once, on AgentSettingsItem; the blocks of the
 * derived items list just what they add.
 */
#include "foundation/settings/catalogues/AgentSettings.h"
#include "engine/core/Describe.h"
#include "engine/scene/Blueprint.h"
#include "foundation/app/localization/LocalizationManager.h"

ENGINE_DESCRIBE_ENUM(App::Sex) { type.values = {{"Male", 0}, {"Female", 1}}; }
ENGINE_DESCRIBE_ENUM(App::Settings::FightDifficulty) {
    type.values = {{"Easy", 0}, {"Medium", 1}, {"Hard", 2}, {"VeryHard", 3}};
}
ENGINE_DESCRIBE(App::AgentSettingsItem) {
    ENGINE_FIELD(blueprint);
    ENGINE_FIELD(sex);
}
ENGINE_DESCRIBE(App::EnemySettingsItem) {
    ENGINE_FIELD(type);
    ENGINE_FIELD(temperament);
    ENGINE_FIELD(fightDifficulty);
    ENGINE_FIELD(weapons);
}
ENGINE_DESCRIBE(App::HeroSettingsItem) {
    ENGINE_FIELD(m_HasDog);
    ENGINE_FIELD(m_StartingDog);
}
ENGINE_DESCRIBE(App::BossSettingsItem) {
    ENGINE_FIELD(blueprintReference);
    ENGINE_FIELD(nameID);
    ENGINE_FIELD(health);
    ENGINE_FIELD(walkSpeed);
    ENGINE_FIELD(runSpeed);
    ENGINE_FIELD(attackRange);
    ENGINE_FIELD(minDamage);
    ENGINE_FIELD(maxDamage);
    ENGINE_FIELD(specialAttackCheck_FrequencyMin);
    ENGINE_FIELD(specialAttackCheck_FrequencyMax);
    ENGINE_FIELD(tankDamageReductionPercentage);
    ENGINE_FIELD(expPerKill);
}
ENGINE_DESCRIBE(App::EnemySettings) { DescribeItems(type); }
ENGINE_DESCRIBE(App::HeroSettings) { DescribeItems(type); }
ENGINE_DESCRIBE(App::BossSettings) { DescribeItems(type); }

namespace App {

// Looks the text up on first use and keeps it in the item, so later calls return the same string.
// A lookup that gives an empty text isn't remembered: the next call tries again. It writes to the
// item despite being const, so simultaneous calls from several threads need a lock.
const std::string& BossSettingsItem::Name() const {
    if (name.empty()) name = LocalizationManager::GetLocalizedText(nameID);
    return name;
}

}
