/*
 * Describes the kinds of target and the fields of both components to the engine.
 */
#include "world/interaction/IKTarget.h"
#include "engine/core/Describe.h"

// The numbers repeat the implicit ones of the enum and must change with them.
ENGINE_DESCRIBE_ENUM(App::IKTargetType) {
    type.values = {{"NotSet", 0}, {"WeaponGripRightHand", 1}, {"WeaponGripLeftHand", 2}, {"PhoneCallPointRight", 3}};
}
ENGINE_DESCRIBE(App::IKTarget) { ENGINE_FIELD(m_IKTargetType); }
ENGINE_DESCRIBE(App::IKTargetTool) {
    ENGINE_FIELD(avatarIKGoal);
    ENGINE_FIELD(ikWeight);
    ENGINE_FIELD(m_IKTargetType);
    ENGINE_FIELD(m_IKTarget);
}
