#pragma once
#include "engine/animation/Animator.h"
#include "world/characters/AgentComponent.h"

namespace App {

enum class IKTargetType : int32_t { NotSet, WeaponGripRightHand, WeaponGripLeftHand, PhoneCallPointRight };

/// Where a hand reaches for something.
class IKTarget final : public BaseBehaviour {
    ENGINE_TYPE(IKTarget)
public:
    App::IKTargetType IKTargetType() const { return m_IKTargetType; }

private:
    App::IKTargetType m_IKTargetType = App::IKTargetType::NotSet;
};

/// For authors: names the limb and the target that a pose is tested with. It moves nothing itself.
class IKTargetTool final : public AgentComponent {
    ENGINE_TYPE(IKTargetTool)
private:
    engine::Limb avatarIKGoal = engine::Limb::RightHand;
    float ikWeight = 1; ///< 0..1
    IKTargetType m_IKTargetType = IKTargetType::PhoneCallPointRight;
    engine::Ref<IKTarget> m_IKTarget;
};

}
