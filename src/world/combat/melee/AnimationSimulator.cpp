/*
 * Plays both halves of a grab on two rigs whose poses the fighters can copy. Place sets the rigs
 * and the camera anchor, the Run calls switch a rig on, and the Stop calls only start a countdown
 * that Update finishes by switching it off. Each rig has its own counter, so the two halves may
 * end at different times.
 */
#include "world/combat/melee/AnimationSimulator.h"
#include "engine/animation/Animator.h"
#include "engine/core/Describe.h"
#include "engine/navigation/NavAgent.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "world/characters/Agent.h"

ENGINE_DESCRIBE(App::AnimationSimulator) {
    ENGINE_FIELD(animator);
    ENGINE_FIELD(victimAnimator);
    ENGINE_FIELD(cameraAnchor);
}
ENGINE_DESCRIBE(App::SimulatedCharacter) {
    type.Operation("OnRagdollOn", &SimulatedCharacter::OnRagdollOn);
    type.Operation("OnSwing", &SimulatedCharacter::OnSwing);
    type.Operation("OnStrike", &SimulatedCharacter::OnStrike);
}

namespace App {

using engine::Animator;
using engine::Quaternion;
using engine::Ref;
using engine::Vector3;

void AnimationSimulator::OnInitialize() {
    StopSimulation();
    StopVictimSimulation();
    m_GameplayDirector->Register(Ref<IUpdatableComponent>(this));
}

void AnimationSimulator::Update(float) {
    // Stop sets 2, so the rig remains active through one more update and goes off in the second,
    // leaving time for the resting state to play. Zero means that nothing is pending.
    if (stopAnimatorHelper > 0 && --stopAnimatorHelper == 0) animator->Sceneling()->SetActive(false);
    if (stopVictimAnimatorHelper > 0 && --stopVictimAnimatorHelper == 0) victimAnimator->Sceneling()->SetActive(false);
}

bool AnimationSimulator::IsRunning() const {
    // Stays true during the countdown after a stop as well.
    return animator->Sceneling()->IsActive() || victimAnimator->Sceneling()->IsActive();
}

void AnimationSimulator::Run(const Ref<Animator>& rig, int& stopCounter, engine::Name state) {
    rig->Sceneling()->SetActive(true);
    rig->Play(state, 0, 0);
    // Cancels a pending switch-off, which would otherwise hide the rig in the middle of the new
    // state.
    stopCounter = 0;
}

void AnimationSimulator::Stop(const Ref<Animator>& rig, int& stopCounter) {
    static const engine::Name tposeHash = "Base Layer.tpose";
    if (rig) rig->Play(tposeHash);
    stopCounter = 2;
}

void AnimationSimulator::Place(Vector3 attacker, Vector3 victim, float positionZoffset) {
    // Levels the two, so the facing has no tilt on a slope.
    attacker.y = victim.y;
    const Quaternion facing = Quaternion::Look(victim - attacker);
    const Vector3 forward = facing * Vector3::Forward;
    // The victim takes three quarters of the offset and the attacker one quarter. With 0.2 they
    // stand at 0.85 and 0.05 along forward, 0.8 apart, and the anchor at 0.55.
    victimAnimator->Sceneling()->SetPose(attacker + forward * (1 - positionZoffset * 0.75f),
                                         Quaternion::Look(-forward));
    attacker += forward * (positionZoffset * 0.25f);
    animator->Sceneling()->SetPose(attacker, facing);
    cameraAnchor->SetPose(attacker + forward * 0.5f, facing);
}

void AnimationSimulator::CopyPose(const Ref<Animator>& rig, Agent& to) {
    const Vector3 position = rig->Sceneling()->Position();
    to.Sceneling()->SetPose(position, rig->Sceneling()->Rotation());
    // Otherwise the navigation agent would pull the body back.
    if (const auto walker = to.NavMeshAgent(); walker && walker->IsEnabled() && walker->IsOnMesh())
        walker->SetNextPosition(position);
}

}
