/*
 * Takes the animator from the owning agent and builds the four blends on it.
 */
#include "player/PlayerAnimatorHandler.h"
#include "agents/Agent.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE(App::PlayerAnimatorHandler) {}

namespace App {

void PlayerAnimatorHandler::OnInitialize(const engine::Ref<Agent>& owner) {
    // Must come first, because the blends below are built with this animator.
    animator = owner->Animator();
    m_WalkTreeBlend.emplace("WalkTree", 8, animator);
    m_IdleSubBlend.emplace("IdleSubBlend", 8, animator);
    m_StrafeX.emplace("StrafeX", 8, animator);
    m_StrafeY.emplace("StrafeY", 8, animator);
}

}
