#pragma once
#include "world/abilities/exoskeletons/ExoskeletonBase.h"
#include "world/abilities/exoskeletons/ExoskeletonController.h"
#include "world/abilities/exoskeletons/ExoskeletonRoboHand.h"

namespace App {

class RoboHandsAnimatorHandler final : public ExoskeletonAnimatorHandlerBase {
    ENGINE_TYPE(RoboHandsAnimatorHandler)
public:
    APP_ANIMATOR_PARAMETER(m_Animator, Bool, Attack, SetAttack, "Attack")
    APP_ANIMATOR_PARAMETER(m_Animator, Integer, AttackHandID, SetAttackHandID, "AttackHandID")
};

/// Lets the hands punch in turn, the left one first.
class RoboHandsAttackManager {
public:
    explicit RoboHandsAttackManager(const engine::Ref<ExoskeletonRoboHands>& exoskeleton = {})
        : m_Exoskeleton(exoskeleton) {}
    /// Dropped while a hand still punches.
    void Attack();
    void Release();
    bool IsRunningAttack() const;

private:
    engine::Ref<ExoskeletonRoboHands> m_Exoskeleton;
    RoboHandID m_CurrentHandID = RoboHandID::Right; ///< of the last punch
};

/// Two large mechanical arms that punch what is in front of the hero.
class ExoskeletonRoboHands final : public ExoskeletonBase {
    ENGINE_TYPE(ExoskeletonRoboHands)
public:
    void Attack() { m_RoboHandsAttackManager.Attack(); }
    void Release() { m_RoboHandsAttackManager.Release(); }

    float EnemyDamage() const { return m_EnemyDamage; }
    float VehicleDamage() const { return m_VehicleDamage; }
    float BossDamage() const { return m_BossDamage; }
    const AbilityClips& AttackAudioClips() const { return m_AttackAudioClips; }
    const AbilityClips& HumanImpactAudioClips() const { return m_HumanImpactAudioClips; }
    const AbilityClips& NonHumanImpactAudioClips() const { return m_NonHumanImpactAudioClips; }
    const engine::List<engine::Ref<ExoskeletonRoboHand>>& Hands() const { return m_Hands; }
    const engine::Ref<App::RoboHandsAnimatorHandler>& RoboHandsAnimatorHandler() const { return m_AnimatorHandler; }

private:
    void OnInitialize() override;
    void OnUpdate(float deltaTime) override;
    void OnFixedUpdate(float fixedDeltaTime) override;

    float m_EnemyDamage = 30; ///< for each punch, as the next two
    float m_VehicleDamage = 10;
    float m_BossDamage = 100;
    AbilityClips m_AttackAudioClips, m_HumanImpactAudioClips, m_NonHumanImpactAudioClips;

    RoboHandsAttackManager m_RoboHandsAttackManager;
    engine::Ref<App::RoboHandsAnimatorHandler> m_AnimatorHandler;
    engine::List<engine::Ref<ExoskeletonRoboHand>> m_Hands;
};

/// When another mode stops it the hands fold away; they unfold when the hero stands free again.
class ExoskeletonRoboHandsControllerManager final : public ExoskeletonManagerBase {
public:
    static constexpr const char* ANIMATION_PACKED_ID = "Packed";

    App::CharacterMode CharacterMode() const override { return App::CharacterMode::ExoskeletonRoboHands; }

private:
    static constexpr float m_DisarmDelay = 0.5f; ///< seconds that a free hero waits for the folding to end

    void OnInitialize() override;
    void OnRun() override;
    bool OnRunning() const override { return m_IsActive; }
    bool OnCanUpdate() const override {
        return m_IsInitialized && m_ExoskeletonRoboHands && (m_IsActive || m_IsAutoActivatedByModes);
    }
    void OnUpdate(float deltaTime) override;
    void OnStop() override;
    void OnForceStop() override;

    void UpdateActiveAnimators();
    void UpdateBlendTrees(bool isAttack);
    void PackedAnimation();
    void Disarm();

    engine::Ref<ExoskeletonRoboHands> m_ExoskeletonRoboHands;
    engine::Ref<RoboHandsAnimatorHandler> m_RoboHandsAnimatorHandler;
    bool m_IsAutoActivatedByModes = false;
    bool m_IsDisarmDelay = false; ///< folding
    float m_DisarmTime = 0;       ///< seconds
};

}
