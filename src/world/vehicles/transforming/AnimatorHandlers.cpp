/*
 * Finds the animator behind the typed parameters and holds the routines that put those parameters
 * back to rest. Every accessor in the header goes through the lookup here, so it needs no setup
 * call of its own. Only the transformer handler has a setup step, for its blends. The splash
 * operations are described by name, and those names have to stay in step with the methods.
 */
#include "world/vehicles/transforming/AnimatorHandlers.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE(App::TransformableAnimatorHandler) {}
ENGINE_DESCRIBE(App::AnimalAnimatorHandlerBase) {}
ENGINE_DESCRIBE(App::SimpleAnimatorHandler) {}
ENGINE_DESCRIBE(App::TRexAnimatorHandler) {}
ENGINE_DESCRIBE(App::TriceratopsAnimatorHandler) {}
ENGINE_DESCRIBE(App::EtasphereAnimatorHandler) {
    type.Operation("RightFootSplash", &EtasphereAnimatorHandler::RightFootSplash);
    type.Operation("LeftFootSplash", &EtasphereAnimatorHandler::LeftFootSplash);
}
ENGINE_DESCRIBE(App::TransformerAnimatorHandler) {
    type.Operation("RightFootSplash", &TransformerAnimatorHandler::RightFootSplash);
    type.Operation("LeftFootSplash", &TransformerAnimatorHandler::LeftFootSplash);
}

namespace App {

// The search runs again on each call until it finds an animator, then the result is kept.
const engine::Ref<engine::Animator>& TransformableAnimatorHandler::Animator() const {
    if (!m_Animator) m_Animator = FindInChildren<engine::Animator>();
    return m_Animator;
}

void AnimalAnimatorHandlerBase::Deactive() {
    SetSpeed(0);
    SetAttack(false);
    SetRunAttack(false);
    SetUseAnimal(false);
}

void EtasphereAnimatorHandler::Deactive() {
    SetForward(0);
    SetTurn(0);
    // Rest means standing, so this flag goes up while the others go down.
    SetOnGround(true);
    SetAttack(false);
    SetUseTransformer(false);
}

void TransformerAnimatorHandler::Inititalize_Internal() {
    constexpr float BlendSpeed = 8; // per second
    // Without a humanoid animator the four blends stay empty.
    if (!Animator() || !Animator()->IsHuman()) return;
    WalkTreeBlend.emplace(engine::Name("WalkTree"), BlendSpeed, Animator());
    StrafeX.emplace(engine::Name("StrafeX"), BlendSpeed, Animator());
    StrafeY.emplace(engine::Name("StrafeY"), BlendSpeed, Animator());
    IdleSubBlend.emplace(engine::Name("IdleSubBlend"), BlendSpeed, Animator());
}

void TransformerAnimatorHandler::Deactive() {
    SetForward(0);
    SetUseTransformer(false);
    SetAttack(false);
}

}
