/*
 * Declares the catalogues of enemies, heroes and bosses. Their items derive from
 * AgentSettingsItem, which carries the blueprint link and the sex, and each catalogue is an
 * AgentSettings over its own item type. Weapons and the starting dog are given as text IDs, not as
 * links.
 */
#pragma once
#include "engine/assets/Assets.h"
#include "foundation/records/AITemperament.h"
#include "foundation/records/EnemyType.h"
#include "foundation/settings/SettingsAsset.h"

namespace engine {
class Blueprint;
}

namespace App {

enum class Sex : int32_t { Male = 0, Female = 1 };

/// What all characters have.
class AgentSettingsItem : public SettingsItem {
    ENGINE_TYPE(AgentSettingsItem)
public:
    APP_SETTING(engine::AssetLink<engine::Blueprint>, blueprint, Blueprint)
    APP_SETTING(App::Sex, sex, Sex)
};

// A common base for the three catalogues below. Being a template, it gives each of them a separate
// base class, so they can't be handled through one shared AgentSettings pointer.
template <class T>
class AgentSettings : public SettingsAsset<T> {};

namespace Settings {

/// How well somebody fights by hand.
enum class FightDifficulty : int32_t { Easy = 0, Medium = 1, Hard = 2, VeryHard = 3 };

}

class EnemySettingsItem final : public AgentSettingsItem {
    ENGINE_TYPE(EnemySettingsItem)
public:
    APP_SETTING(EnemyType, type, Type)
    APP_SETTING(AITemperament, temperament, Temperament)
    APP_SETTING(Settings::FightDifficulty, fightDifficulty, FightDifficulty)
    APP_SETTING(engine::List<std::string>, weapons, Weapons) ///< one of them, by ID
};

class HeroSettingsItem final : public AgentSettingsItem {
    ENGINE_TYPE(HeroSettingsItem)
public:
    APP_SETTING(bool, m_HasDog, HasDog)                  ///< from the start
    APP_SETTING(std::string, m_StartingDog, StartingDog) ///< by ID
};

class BossSettingsItem final : public AgentSettingsItem {
    ENGINE_TYPE(BossSettingsItem)
public:
    // Separate from the blueprint link that a boss inherits from AgentSettingsItem; filling one
    // leaves the other as it is.
    APP_SETTING(engine::AssetLink<engine::Blueprint>, blueprintReference, BlueprintReference)
    int nameID = 0; ///< text
    // The last argument here and below is the default: a boss with nothing else set has 9000
    // health and deals 50 to 100 damage.
    APP_SETTING(float, health, Health, 9000)
    APP_SETTING(float, walkSpeed, WalkSpeed, 2)
    APP_SETTING(float, runSpeed, RunSpeed, 6)
    APP_SETTING(float, attackRange, AttackRange, 4)
    APP_SETTING(float, minDamage, MinDamage, 50)
    APP_SETTING(float, maxDamage, MaxDamage, 100)
    APP_SETTING(float, specialAttackCheck_FrequencyMin, SpecialAttack_FrequencyMin,
                3) ///< seconds between two thoughts of a special attack
    APP_SETTING(float, specialAttackCheck_FrequencyMax, SpecialAttack_FrequencyMax, 7)
    APP_SETTING(float, tankDamageReductionPercentage, TankDamageReductionPercentage, 80)
    APP_SETTING(int, expPerKill, ExpPerKill, 1000)

    /// Keeps the language of its first use.
    const std::string& Name() const;
    const std::string& GetName() const { return Name(); }

private:
    // Filled by Name(), where empty means not looked up yet. It isn't described to the engine, and
    // a change of nameID has no effect once this is filled.
    mutable std::string name;
};

class EnemySettings final : public AgentSettings<EnemySettingsItem> {
    ENGINE_TYPE(EnemySettings)
};

class HeroSettings final : public AgentSettings<HeroSettingsItem> {
    ENGINE_TYPE(HeroSettings)
};

class BossSettings final : public AgentSettings<BossSettingsItem> {
    ENGINE_TYPE(BossSettings)
};

}
