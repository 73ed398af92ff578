#pragma once
#include "quests/GameplayObjective.h"

namespace App {

/// Asks the player to upgrade one skill.
class ObjectiveUpgradeSkill final : public GameplayObjective {
    ENGINE_TYPE(ObjectiveUpgradeSkill)
public:
    std::string m_SkillID;
};

}
