/*
 * Drives a pair of robot hands and the character mode that arms and folds them. While the mode is
 * active, its update turns a click into an attack, and the attack manager picks the hand. The
 * exoskeleton passes frames and physics steps on to the hands, which time their own punches and do
 * the damage. Stopping starts a folding animation, and the exoskeleton is disarmed when that
 * reports its end or a delay runs out.
 */
#include "world/abilities/exoskeletons/ExoskeletonRoboHands.h"
#include "engine/core/Describe.h"
#include "foundation/input/InputActions.h"
#include "world/abilities/exoskeletons/PlayerExoskeletonsComponent.h"
#include "world/characters/PlayerAgent.h"
#include "world/player/PlayerAnimatorHandler.h"
#include "world/vehicles/AnimationBehaviour.h"

ENGINE_DESCRIBE(App::RoboHandsAnimatorHandler) {}
ENGINE_DESCRIBE(App::ExoskeletonRoboHands) {
    ENGINE_FIELD(m_EnemyDamage);
    ENGINE_FIELD(m_VehicleDamage);
    ENGINE_FIELD(m_BossDamage);
    ENGINE_FIELD(m_AttackAudioClips);
    ENGINE_FIELD(m_HumanImpactAudioClips);
    ENGINE_FIELD(m_NonHumanImpactAudioClips);
}

namespace App {

using engine::Ref;

bool RoboHandsAttackManager::IsRunningAttack() const {
    return std::ranges::any_of(m_Exoskeleton->Hands(), [](const auto& hand) { return hand->IsUse(); });
}

// Ignored while a hand is still punching. The hero is turned first because the hand's sweep
// follows his forward direction.
void RoboHandsAttackManager::Attack() {
    if (IsRunningAttack()) return;
    m_Exoskeleton->SetPlayerRotation();
    // Takes the first hand whose id differs from the last one used, so the hands alternate: after
    // Left (3) comes Right (4), then Left again.
    const auto* hand = m_Exoskeleton->Hands().Find(
        [&](const Ref<ExoskeletonRoboHand>& other) { return other->ID() != m_CurrentHandID; });
    if (!hand) return;
    (*hand)->Attack();
    m_CurrentHandID = (*hand)->ID();
    m_Exoskeleton->PlayerAnimatorHandler()->SetTentacleID(int(m_CurrentHandID));
}

void RoboHandsAttackManager::Release() {
    for (const auto& hand : m_Exoskeleton->Hands()) hand->Release();
}

void ExoskeletonRoboHands::OnInitialize() {
    m_AnimatorHandler = FindComponent<App::RoboHandsAnimatorHandler>();
    Sceneling()->FindAllInChildren(m_Hands, true);
    // The hands get their reference to the exoskeleton here, and they use it without a check, so
    // this must precede their first tick or attack.
    for (const auto& hand : m_Hands) hand->Initialize(this);
    m_RoboHandsAttackManager = RoboHandsAttackManager(this);
}

void ExoskeletonRoboHands::OnUpdate(float deltaTime) {
    for (const auto& hand : m_Hands) hand->OnUpdate(deltaTime);
}

void ExoskeletonRoboHands::OnFixedUpdate(float) {
    for (const auto& hand : m_Hands) hand->OnFixedUpdate();
}

// --- Its character mode

void ExoskeletonRoboHandsControllerManager::OnInitialize() {
    m_RoboHandsAnimatorHandler = m_ExoskeletonBase->FindInChildren<RoboHandsAnimatorHandler>(true);
    m_ExoskeletonRoboHands = m_ExoskeletonBase.As<ExoskeletonRoboHands>();
}

// Clearing the delay flag also cancels a folding in progress: a late animation event then finds
// nothing to do in Disarm.
void ExoskeletonRoboHandsControllerManager::OnRun() {
    m_IsActive = m_IsAutoActivatedByModes = true;
    m_IsDisarmDelay = false;
    m_HumanAgent->GetAgentComponent<PlayerExoskeletonsComponent>()->Arm();
}

void ExoskeletonRoboHandsControllerManager::OnUpdate(float deltaTime) {
    if (m_IsActive) {
        UpdateActiveAnimators();
        return UpdateBlendTrees(m_Input->Attack.GetClick());
    }
    // Reached when stopped. Both the automatic restart and the disarm clock wait until the hero is
    // free and on the ground, so time spent climbing or in the air is not counted.
    if (!IsHeroFree() || !m_PlayerAnimatorHandler->OnGround()) return;
    if (!m_IsDisarmDelay) return OnRun();
    m_DisarmTime += deltaTime;
    if (m_DisarmTime >= m_DisarmDelay) Disarm();
}

void ExoskeletonRoboHandsControllerManager::UpdateActiveAnimators() {
    m_PlayerAnimatorHandler->SetUseTentaclesLegs(false);
    m_RoboHandsAnimatorHandler->SetIsActive(m_IsActive);
}

void ExoskeletonRoboHandsControllerManager::UpdateBlendTrees(bool isAttack) {
    m_RoboHandsAnimatorHandler->SetAttack(isAttack);
    if (isAttack) return m_ExoskeletonRoboHands->Attack();
    // Without a click both animators go back to 0, which matches no hand, since the ids are 3 and
    // 4.
    m_RoboHandsAnimatorHandler->SetAttackHandID(0);
    m_PlayerAnimatorHandler->SetTentacleID(0);
}

void ExoskeletonRoboHandsControllerManager::OnStop() {
    // The exchange makes a repeated stop do nothing, so the folding and its sound are not started
    // twice.
    if (!std::exchange(m_IsActive, false) || !m_ExoskeletonRoboHands) return;
    m_PlayerAnimatorHandler->SetTentacleID(0);
    PackedAnimation();
    m_ExoskeletonRoboHands->Release();
    m_ExoskeletonRoboHands->PlayDisarmSound();
}

void ExoskeletonRoboHandsControllerManager::OnForceStop() {
    m_IsAutoActivatedByModes = false;
    OnStop();
    m_IsDisarmDelay = false; // whatever is worn next must not be disarmed by this folding
}

void ExoskeletonRoboHandsControllerManager::PackedAnimation() {
    m_PlayerAnimatorHandler->SetUseTentaclesLegs(false);
    if (!m_RoboHandsAnimatorHandler) return;
    // Set before the branch below, because Disarm returns at once without this flag.
    m_IsDisarmDelay = true;
    if (const auto behaviour = m_RoboHandsAnimatorHandler->FindAnimationBehaviourByID(ANIMATION_PACKED_ID)) {
        // Either event may end the folding, and AddUnique keeps repeated stops from piling up
        // handlers. Both are attached before SetIsActive(false) starts the change of state.
        behaviour->OnNotify().AddUnique(this, &ExoskeletonRoboHandsControllerManager::Disarm);
        behaviour->OnExitEvent().AddUnique(this, &ExoskeletonRoboHandsControllerManager::Disarm);
    } else {
        Disarm();
    }
    m_RoboHandsAnimatorHandler->SetIsActive(false);
}

void ExoskeletonRoboHandsControllerManager::Disarm() {
    // Notify, exit and the timer can all arrive for one folding; only the first finds the flag set
    // and disarms.
    if (!std::exchange(m_IsDisarmDelay, false)) return;
    m_DisarmTime = 0;
    m_HumanAgent->GetAgentComponent<PlayerExoskeletonsComponent>()->Disarm();
}

}
