#pragma once
#include "world/characters/ragdoll/BodyHold.h"
#include <list>

namespace engine {
class AudioSource;
class BoneChain;
class BoxCollider;
}

namespace App {

class Agent;
class AnimationBehaviour;
class ExoskeletonTentacles;
class InputActions;

/// Also the animator value that picks the tentacle's strike.
enum class TentacleID : int32_t { None, LowerLeft, LowerRight, UpperLeft, UpperRight };

/// One tentacle: strikes, steers its spike to the nearest enemy, and holds whom it has impaled.
class ExoskeletonTentacle final : public engine::Component {
    ENGINE_TYPE(ExoskeletonTentacle)
public:
    void Initialize(const engine::Ref<ExoskeletonTentacles>& exoskeletonTentacles);
    /// Ends the strike, without telling anybody.
    void Restart();
    bool Attack();
    void OnUpdate(float deltaTime);
    /// Releases all its victims.
    void Release();
    void UpdateHolderPositions();

    /// `onKillEnemy` is called when the victim is dead afterwards; it may be empty.
    void TryApplyDamageEnemy(const engine::Ref<Agent>& victim, const std::function<void()>& onKillEnemy);
    void TryApplyDamageToVehicle(const engine::Ref<engine::Sceneling>& target);
    void PlayImpactAudioClip(bool isHuman);

    TentacleID ID() const { return m_TentacleID; }
    const engine::Ref<engine::Sceneling>& Spike() const { return m_Spike; }
    bool IsUse() const { return m_IsRunningAttack || !m_Holders.empty(); }
    bool IsRunningAttack() const { return m_IsRunningAttack; }
    bool IsEffectiveAttack() const { return m_IsEffectiveAttack; }

private:
    struct Holder {
        BodyHold Enemy;
        engine::Ref<engine::Body> HipsRigidBody;
        engine::Quaternion Slumped; ///< of the hips, once he hangs over the spike
    };

    void SetIsRunningAttack(bool isRunning);
    void StartAttack();
    void EndAttack();
    void EndEffectiveAttack();
    void AddHoldEnemy(const engine::Ref<engine::Sceneling>& enemy, const engine::Ref<engine::Body>& hipsRigidBody);
    engine::Ref<engine::Sceneling> GetEnemyTarget();

    void SetIKTarget();
    void SetIKTargetPosition();
    void SetIKTargetToDefaultPosition();
    void SetIKBlendByAnimationProgress();
    void DisableIK();
    void SetEnabledCollider(bool isEnabled);
    void SetEnabledChainer(bool isEnabled);
    void AttackAnimation_OnNotify();

    TentacleID m_TentacleID = TentacleID::None;
    engine::Ref<engine::Sceneling> m_Spike; ///< the tip, with a box trigger
    engine::Ref<engine::AudioSource> m_AudioSourceAttack, m_AudioSourceImpact;
    float m_EffectiveAttackTime = 0.8f;            ///< seconds from the start of a strike in which it hits
    engine::Vector3 m_BoxRaycastHalfSize{1, 1, 1}; ///< metres, of the search for a target

    engine::Ref<ExoskeletonTentacles> m_ExoskeletonTentacles;
    engine::Ref<engine::BoxCollider> m_SpikeBoxCollider;
    engine::Ref<engine::BoneChain> m_Chainer; ///< may be missing, and with it the next
    engine::Ref<engine::Sceneling> m_IKTarget;
    engine::Ref<engine::Sceneling> m_TempAttackTarget; ///< hips of the chosen enemy
    std::list<Holder> m_Holders;
    float m_AttackTime = 0;          ///< seconds of this strike
    float m_CurrentHoldDuration = 0; ///< seconds
    bool m_CanIncreaseIK = false;
    bool m_CanActivateChainer = false; ///< this strike has a target
    bool m_IsRunningAttack = false;
    bool m_IsEffectiveAttack = false;
};

/// Reads the attack button, starts one strike at a time, and decides what a spike does to what it touches.
class TentaclesAttackManager {
public:
    explicit TentaclesAttackManager(const engine::Ref<ExoskeletonTentacles>& exoskeleton);

    void OnUpdate(float deltaTime);
    void OnFixedUpdate();
    void OnTriggerEnter(const engine::Ref<engine::Collider>& other);
    void Attack();
    /// Releases every tentacle.
    void Stop();
    bool IsRunningAttack() const { return m_AttackTentacle && m_AttackTentacle->IsRunningAttack(); }

private:
    engine::Ref<ExoskeletonTentacle> FindFreeTentacle() const;

    engine::Ref<ExoskeletonTentacles> m_TentaclesExoskeleton;
    engine::Ref<ExoskeletonTentacle> m_AttackTentacle; ///< of the last strike
    engine::Ref<InputActions> m_Input;
};

}
