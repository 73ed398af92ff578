/*
 * Registers ObjectiveUpgradeSkill and describes m_SkillID, the field it adds to GameplayObjective.
 */
#include "quests/ObjectiveUpgradeSkill.h"

#include "engine/core/Describe.h"

ENGINE_DESCRIBE(App::ObjectiveUpgradeSkill) { ENGINE_FIELD(m_SkillID); }
