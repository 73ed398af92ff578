#pragma once
#include "foundation/util/animation/AutoBlend.h"
#include "world/abilities/exoskeletons/ExoskeletonBase.h"
#include "world/abilities/exoskeletons/ExoskeletonController.h"

namespace engine {
class Particles;
class Payload;
}

namespace App {

class Ability;
class ExoskeletonTentacle;
class MeshEffect;
class TentaclesAttackManager;
class TentaclesLegsManager;

class TentaclesAnimatorHandler final : public ExoskeletonAnimatorHandlerBase {
    ENGINE_TYPE(TentaclesAnimatorHandler)
public:
    APP_ANIMATOR_PARAMETER(m_Animator, Bool, IsActiveLegs, SetIsActiveLegs, "IsActiveLegs")
    APP_ANIMATOR_PARAMETER(m_Animator, Float, Forward, SetForward, "Forward")
    APP_ANIMATOR_PARAMETER(m_Animator, Bool, Attack, SetAttack, "Attack")
    APP_ANIMATOR_PARAMETER(m_Animator, Integer, AttackTentacleID, SetAttackTentacleID, "AttackTentacleID")

    std::optional<AutoBlend> LegsWalkTree, StrafeX, StrafeY, AttackBlendTree; ///< there once the object has woken

private:
    void OnAwake() override;
};

/// The sparks that show the escape power to be charged.
class TentaclesEffect final : public engine::Component {
    ENGINE_TYPE(TentaclesEffect)
public:
    void Initialize();
    void Activate();
    /// The more kills, the more sparks.
    void Charge(int killEnemyCount);
    void Deactive();
    void Restart() { m_ChargeCount = 0; }

private:
    void OnFrame(float) override { DrawRates(); }
    void DrawRates();

    engine::Ref<engine::Particles> m_Lighting, m_Lighting2;
    engine::Ref<engine::AudioSource> m_AudioSource;
    engine::Held<engine::AudioClip> m_ActivateAudionClip;
    engine::Ref<engine::Sceneling> m_Mesh; ///< the sparks come from its surface; may be missing

    engine::Ref<MeshEffect> m_MeshEffect;
    int m_ChargeCount = 0;
};

/// Four mechanical tentacles on the hero's back. They impale and hold enemies; enough kills charge the escape power,
/// which turns them into legs.
class ExoskeletonTentacles final : public ExoskeletonBase {
    ENGINE_TYPE(ExoskeletonTentacles)
public:
    ExoskeletonTentacles();
    ~ExoskeletonTentacles() override;

    void Attack();
    void ActivateLegs();
    /// Lowers the hero and empties the charge.
    void DeactiveLegs();
    bool IsActiveLegs() const;
    /// Lets go of everybody and drops the legs at once.
    void Stop();

    void OnKillEnemy();
    void ResetKillEnemy() { m_KillEnemyCount = 0; }
    int KillEnemyCount() const { return m_KillEnemyCount; }
    bool CanActivateAbilityEscape() const { return m_KillEnemyCount >= m_RequiredEnemyKillCount; }
    void ActivateAbilityEscapeEffect();
    void TryAutoActiveAbilityEscape(bool isForce);
    /// In the hero's slots.
    engine::Ref<Ability> FindAbility(std::string_view id) const;

    float HoldEnemyTimeDuration() const { return m_HoldEnemyTimeDuration; }
    bool IsEnemyInstantKill() const { return m_IsEnemyInstantKill; }
    float EnemyDamage() const { return m_EnemyDamage; }
    float VehicleDamage() const { return m_VehicleDamage; }
    float BossDamage() const { return m_BossDamage; }
    const AbilityClips& AttackAudioClips() const { return m_AttackAudioClips; }
    const AbilityClips& HumanImpactAudioClips() const { return m_HumanImpactAudioClips; }
    const AbilityClips& NonHumanImpactAudioClips() const { return m_NonHumanImpactAudioClips; }
    const engine::List<engine::Ref<ExoskeletonTentacle>>& Tentacles() const { return m_Tentacles; }
    const engine::Ref<App::TentaclesAnimatorHandler>& TentaclesAnimatorHandler() const { return m_AnimatorHandler; }

private:
    void OnInitialize() override;
    void OnDeinitialize() override { Stop(); }
    void OnArm() override;
    void OnDisarm() override;
    void OnUpdate(float deltaTime) override;
    void OnFixedUpdate(float fixedDeltaTime) override;
    void OnTriggerEnter(const engine::Ref<engine::Collider>& collider) override;

    float m_HoldEnemyTimeDuration = 10; ///< seconds that an impaled enemy hangs on the spike
    bool m_IsEnemyInstantKill = true;
    float m_EnemyDamage = 100; ///< without instant kills
    float m_VehicleDamage = 10;
    float m_BossDamage = 100;
    int m_RequiredEnemyKillCount = 3; ///< to charge the escape power
    engine::Ref<TentaclesEffect> m_TentaclesEffect;
    AbilityClips m_AttackAudioClips, m_HumanImpactAudioClips, m_NonHumanImpactAudioClips;

    std::unique_ptr<TentaclesAttackManager> m_TentaclesAttackManager;
    std::unique_ptr<TentaclesLegsManager> m_TentaclesLegsManager;
    engine::List<std::string> m_StoreAbilities; ///< the slots before arming
    engine::List<engine::Ref<ExoskeletonTentacle>> m_Tentacles;
    engine::Ref<App::TentaclesAnimatorHandler> m_AnimatorHandler;
    int m_KillEnemyCount = 0;
};

/// Other modes stop it; it starts again by itself when they are over. The tentacles stay visible meanwhile.
class ExoskeletonTentaclesControllerManager final : public ExoskeletonManagerBase {
public:
    App::CharacterMode CharacterMode() const override { return App::CharacterMode::ExoskeletonTentacles; }

private:
    void OnInitialize() override;
    void OnRun() override { m_IsActive = m_IsAutoActivatedByModes = true; }
    bool OnRunning() const override { return m_IsActive; }
    bool OnCanUpdate() const override {
        return m_IsInitialized && m_ExoskeletonTentacles && (m_IsActive || m_IsAutoActivatedByModes);
    }
    void OnUpdate(float deltaTime) override;
    void OnStop() override;
    void OnForceStop() override;
    void OnActivateLegs(const engine::Payload& sender, const engine::Payload& data);

    engine::Ref<ExoskeletonTentacles> m_ExoskeletonTentacles;
    engine::Ref<TentaclesAnimatorHandler> m_TentaclesAnimatorHandler;
    bool m_IsAutoActivatedByModes = false;
};

}
