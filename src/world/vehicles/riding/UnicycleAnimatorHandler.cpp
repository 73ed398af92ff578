/*
 * Passes the unicycle's state to and from an integer parameter of an animator found on the object
 * or its children, and does nothing without one.
 */
#include "world/vehicles/riding/UnicycleAnimatorHandler.h"
#include "engine/animation/Animator.h"
#include "engine/core/Describe.h"
#include "foundation/util/extensions/CustomVelmoExtensions.h"

ENGINE_DESCRIBE(App::UnicycleAnimatorHandler) {}

namespace App {

void UnicycleAnimatorHandler::OnObjectCreated() { Animator = GetComponentInChildrenSafe<engine::Animator>(this); }

UnicycleState UnicycleAnimatorHandler::UnicycleState() const {
    // Without an animator the answer is 0, which is EmptyIdleState.
    return App::UnicycleState(Animator ? Animator->Integer(m_UnicycleState) : 0);
}

void UnicycleAnimatorHandler::SetUnicycleState(App::UnicycleState state) {
    if (Animator) Animator->SetInteger(m_UnicycleState, int(state));
}

}
