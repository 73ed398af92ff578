/*
 * Wraps an animator in typed accessors, so that parameter names and state paths are written down
 * in one place. OnInitialize supplies the animator and builds the blends, and the accessors rely
 * on both without checking, so none may be called earlier.
 */
#pragma once
#include "agents/AgentComponent.h"
#include "util/animation/AnimatorState.h"
#include "util/animation/AutoBlend.h"

namespace App {

/// All that the game asks of a human's animator.
class PlayerAnimatorHandler final : public AgentComponent {
    ENGINE_TYPE(PlayerAnimatorHandler)
public:
    const engine::Ref<engine::Animator>& Animator() const { return animator; }

// The argument becomes both the method name and the parameter name: APP_BOOL(Kick) gives Kick(),
// which reads "Kick", and SetKick(), which writes it. Renaming an entry therefore also changes the
// animator parameter it addresses.
#define APP_BOOL(name) \
    bool name() const { return animator->Bool(#name); } \
    void Set##name(bool value) { animator->SetBool(#name, value); }
    APP_BOOL(OnGround) APP_BOOL(Crouch) APP_BOOL(Kick) APP_BOOL(Glide) APP_BOOL(Climb) APP_BOOL(Swim) APP_BOOL(LieDown) APP_BOOL(SitDown) APP_BOOL(EatSitting)
#undef APP_BOOL
    float Forward() const { return animator->Float("Forward"); }
    float JumpHeight() const { return animator->Float("JumpHeight"); }
    void TriggerFrontFlip() { animator->SetTrigger("FrontFlip"); }

// Every call builds a fresh AnimatorState from the path and the current animator, so nothing is
// cached here.
#define APP_STATE(name, path) AnimatorState name() const { return {path, animator, 0}; }
    APP_STATE(GroundedState, "Base Layer.Grounded") APP_STATE(AirborneState, "Base Layer.Airborne") APP_STATE(FrontFlipState, "Base Layer.FrontFlip")
    APP_STATE(SwimState, "Base Layer.Swim") APP_STATE(ClimbExitState, "Base Layer.ClimbMachine.ClimbExit")
    APP_STATE(FlyState, "Base Layer.Fly") APP_STATE(GlideState, "Base Layer.GlideMachine.Glide")
    APP_STATE(PullToRopeState, "Base Layer.RopeMachine.PullToRope") APP_STATE(PullRopeState, "Base Layer.RopeMachine.PullRope")
    APP_STATE(RollFromGlideState, "Base Layer.GlideMachine.RollFromGlide")
    APP_STATE(StandUpFromBackState, "Base Layer.StandUpFromBack") APP_STATE(StandUpFromBellyState, "Base Layer.StandUpFromBelly")
#undef APP_STATE

    AutoBlend& WalkTreeBlend() { return *m_WalkTreeBlend; }
    AutoBlend& IdleSubBlend() { return *m_IdleSubBlend; }
    AutoBlend& StrafeX() { return *m_StrafeX; }
    AutoBlend& StrafeY() { return *m_StrafeY; }

private:
    void OnInitialize(const engine::Ref<Agent>& owner) override;

    engine::Ref<engine::Animator> animator;
    // Optional because an AutoBlend is built with the animator, which is known only in
    // OnInitialize.
    std::optional<AutoBlend> m_WalkTreeBlend, m_IdleSubBlend, m_StrafeX, m_StrafeY;
};

}
