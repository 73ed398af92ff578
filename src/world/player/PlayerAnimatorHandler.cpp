/*
 * Fills the tables behind the accessors of PlayerAnimatorHandler and holds the few methods that
 * are more than one animator call. OnInitialize must run before any state, machine or blend is
 * asked for, since the accessors index straight into these tables.
 */
#include "world/player/PlayerAnimatorHandler.h"
#include "engine/core/Describe.h"
#include "world/characters/Agent.h"

ENGINE_DESCRIBE(App::PlayerAnimatorHandler) {}

namespace App {

// These must agree with the path prefixes used below and with the layer numbers in the header.
constexpr int BaseLayer = 0, GrenadeLayer = 3;

void PlayerAnimatorHandler::OnInitialize(const engine::Ref<Agent>& agent) {
    wingsAnimatorHandler = agent->GetAgentComponent<WingsAnimationHandler>();
    animator = agent->Animator();

    // The list macro that builds these entries also builds the State enum, so the positions match.
    // The states come before the machines because the machines are put together from the state
    // accessors.
    m_States = {
#define APP_BASE(Name, Path) AnimatorState("Base Layer." Path, animator, BaseLayer),
#define APP_GRENADE(Name, Path) AnimatorState("GrenadeTorsoLayer." Path, animator, GrenadeLayer),
        APP_HUMAN_STATES(APP_BASE, APP_GRENADE)};
    const auto base = [&](const char* path) {
        return AnimatorState(std::string("Base Layer.") + path, animator, BaseLayer);
    };
    // The header reads these by fixed position, 0 for fighting to 5 for climbing, so a new machine
    // belongs at the end.
    m_Machines = {
        AnimatorMachine({FightIdleState(), PunchState()}),
        AnimatorMachine({base("Magic.Magic1"), base("Magic.Magic2")}),
        AnimatorMachine({OpenCarDoorState(), GetInCarState(), CloseCarDoorFromInsideState(), SittingInCarState(),
                         GetOutOffCarState(), CloseCarDoorState(), DefaultThrowOutDriverState(),
                         GetOutOffCarUnderwaterState()}),
        AnimatorMachine({SittingOnBicycleState(), BicycleReverseState(), base("BicycleMachine.Sprint"),
                         base("BicycleMachine.IdleToStart"), base("BicycleMachine.IdleRide")}),
        AnimatorMachine({base("BikeMachine.Stand"), base("BikeMachine.Left"), base("BikeMachine.Right"),
                         SittingOnBikeState(), base("BikeMachine.Jump"), BikeBackingState()}),
        AnimatorMachine({ClimbIdleState(), ClimbMoveState()}),
    };
    m_Blends = {
#define APP_BLEND(Name, Text, Speed) AutoBlend(Text, Speed, animator),
        APP_HUMAN_BLENDS(APP_BLEND)};
}

// The ThrowOutAnimID parameter is the index into the list, so it must lie below
// ThrowOutAnimCount().
const AnimatorState& PlayerAnimatorHandler::ThrowOutDriverState() const {
    return throwOutAnimations.IsEmpty() ? DefaultThrowOutDriverState()
                                        : throwOutAnimations[ThrowOutAnimID()].AnimatorState;
}

void PlayerAnimatorHandler::CancelTriggerFrontFlip() { animator->ResetTrigger("FrontFlip"); }

void PlayerAnimatorHandler::TriggerKOHit() {
    SetKOPhase(true);
    animator->SetTrigger("KOHit");
}

bool PlayerAnimatorHandler::AreHandsBusy() const {
    return Glide() || LieDown() || Fight() || Climb() || PullToRope() || PullRope() || Rescue() || Investigate() ||
           Fly() || SitDown() || EatSitting();
}

void PlayerAnimatorHandler::ResetStates() {
    animator->SetEnabled(true);
    GroundedState().RunPrompt();
}

// Choke is cleared on either change; the argument plays no part.
void PlayerAnimatorHandler::ResetRagdollDependendingParam(bool) { SetChoke(0); }

}
