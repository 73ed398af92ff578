#pragma once
#include "foundation/util/animation/AnimatorParameter.h"
#include "foundation/util/time/DurationTimer.h"
#include "world/characters/AgentComponent.h"

namespace App {

/// The wings of a hero: they have an animator of their own and follow the body's flight.
class WingsAnimationHandler final : public UpdatableAgentComponent {
    ENGINE_TYPE(WingsAnimationHandler)
public:
#define APP_WINGS(Kind, Name) APP_ANIMATOR_PARAMETER(wingsAnimator, Kind, Name, Set##Name, #Name)
    // clang-format off
    APP_WINGS(Float, FlyX)
    APP_WINGS(Float, FlyY)
    APP_WINGS(Float, FlyZ)
    APP_WINGS(Float, FlyUpDown)
    APP_WINGS(Float, GlideY)
    APP_WINGS(Bool, UseCar)
    APP_WINGS(Bool, Glide)
    APP_WINGS(Bool, Fly)
    APP_WINGS(Bool, OnGround)
    APP_WINGS(Bool, FwdGlide)
    APP_WINGS(Integer, RandomState)
    // clang-format on
#undef APP_WINGS

private:
    void OnInitialize(const engine::Ref<Agent>& owner) override;
    void OnUpdate(float deltaTime) override;

    engine::Ref<engine::Animator> wingsAnimator;
    DurationTimer RandomTimer; ///< until the next idle animation
};

}
