/*
 * Describes IK targets to the engine, along with the tool that joins a target and its type to an
 * avatar goal and a weight. The target type is an enum whose 0 is named NotSet.
 */
#include "agents/world/IKTarget.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE_ENUM(App::IKTargetType) { type.values = {{"NotSet", 0}, {"WeaponGripRightHand", 1}, {"WeaponGripLeftHand", 2}, {"PhoneCallPointRight", 3}}; }
ENGINE_DESCRIBE(App::IKTarget) { type.Field("m_IKTargetType", &IKTarget::m_IKTargetType); }
ENGINE_DESCRIBE(App::IKTargetTool) {
    type.Field("avatarIKGoal", &IKTargetTool::avatarIKGoal);
    type.Field("ikWeight", &IKTargetTool::ikWeight);
    type.Field("m_IKTargetType", &IKTargetTool::m_IKTargetType);
    type.Field("m_IKTarget", &IKTargetTool::m_IKTarget);
}
