/*
 * Declares the humans that act by AI: a common base holding what such a character thinks with, and
 * the police, gangsters, civilians and rescuers that vary it. The base owns its blackboard, target
 * manager and hearing outright, holds its other parts by reference, and hands most of them to AI
 * code through the IAIEntityBT getters. Subclasses differ through virtual hooks: the lifecycle
 * calls, CanBeScared and, for police, the scan for criminals, which the quest guard overrides
 * again.
 */
#pragma once
#include "world/ai/IAIEntityBT.h"
#include "world/characters/HumanAgent.h"

namespace engine {
class BehaviourTreeOwner;
class BoxCollider;
class Payload;
}

namespace App {

// The fixed underlying type makes this a complete type, so GangsterEnemyAgent can hold one by
// value without including the definition.
enum class AggressionType : int32_t;
class CrimeManager;
class DestroySceneling;
class EarsSensor;
class EnemySettingsItem;
class HumanSpawner;
class LimbController;
struct TargetData;

/// A human that acts by itself: citizens, police, gangsters and all others.
class EnemyAgent : public HumanAgent, public IAIEntityBT {
    ENGINE_TYPE(EnemyAgent)
public:
    EnemyAgent();
    // Defined out of line because EarsSensor is only declared here, and a unique_ptr needs the
    // complete type to delete it.
    ~EnemyAgent() override;

    bool IsScared();
    // Asks GetTarget afresh on each call, so code that goes on to use the target should fetch it
    // once and test that reference.
    bool HasTarget() const { return bool(GetTarget()); }
    /// A quest needs it, and nobody is to be its target.
    bool IsProtectedByQuest() const;
    void OnKickedOutFromVehicleByPlayer(const engine::Ref<VehicleComponents>& vehicle,
                                        const engine::Ref<IAttackableObject>& attacker);
    bool GetIsReadyForMeleeCombat() const;
    /// Cached for one frame.
    bool IsOnNavMesh() const;
    // Grounded means being on the nav mesh here, not touching a collider, so the answer comes from
    // the same one-frame cache.
    bool IsGrounded() const override { return IsOnNavMesh(); }
    engine::Ref<EnemySettingsItem> Settings() const { return m_EnemySettings; }

    engine::Ref<Agent> Owner() const final;
    engine::Ref<App::AICharacterController> AICharacterController() const final { return m_AICharacterController; }
    // The agent keeps ownership: the pointer must not be deleted, nor kept longer than the agent
    // lives.
    EnemyBlackboard* Blackboard() const final { return m_Blackboard.get(); }
    // The Agent:: prefix is needed, as an unqualified call would find this override again and
    // never end.
    engine::Ref<engine::NavAgent> NavMeshAgent() const final { return Agent::NavMeshAgent(); }
    engine::Ref<engine::BehaviourBlackboard> BTBlackboard() const final { return m_BlackboardBT; }
    AITemperament Temperament() const final { return m_Temperament; }
    App::TargetsManager* TargetsManager() const final { return m_TargetsManager.get(); }
    engine::Ref<IAttackableObject> GetTarget() const final;
    /// Quest characters ignore fear.
    void SetFear(const FearData& fear) final;
    bool IsQuestCharacter() const final;

    // The member bears the name of its type, so inside the class the type has to be written with
    // App::.
    engine::Ref<App::LimbController> LimbController; ///< may be missing, like the next
    engine::Ref<App::DestroySceneling> DestroySceneling;
    engine::Ref<engine::BoxCollider> ImpactTrigger; ///< off while it sits in a vehicle

protected:
    // Compare it with a squared distance, which saves the root: 256 is 16 m, so a target 12 m away
    // (144) is within it and one 20 m away (400) is not.
    static constexpr float MELEE_COMBAT_RANGE_SQR = 256; ///< square metres

    using HumanAgent::GetAgentComponents;
    // This override alone would hide the inherited overloads of the same name; the
    // using-declaration keeps them callable.
    void GetAgentComponents(engine::List<engine::Ref<IAgentComponent>>& components) override;
    void OnUpdate(float deltaTime) override;
    void OnInitialize() override;
    void OnDeinitialize() override;
    void OnSpawn() override;
    void OnDespawn() override;
    void OnResurrected() override;
    void OnDamageTaken(float damage, DamageTypes kind, const engine::Ref<engine::Sceneling>& aggressor) override;
    void OnDie(const engine::Ref<engine::Sceneling>& killer, DamageTypes kind) override;
    void ResetToDefault() override;
    /// Whether this new target frightens it.
    virtual bool CanBeScared(const TargetData&) { return true; }
    virtual void ResetBlackboards();

    // Holds the enumerator of value 0 until it is set; protected, so that subclasses can set it.
    AITemperament m_Temperament{};

private:
    void OnTargetChanged(const engine::Ref<IAttackableObject>& target);
    void TryRemoveFear();
    void TryCancelRunningMission();
    void OnOnStandUpFromRagdollDone();
    void OnPlayerRespawned(const engine::Payload& sender, const engine::Payload& data);

    engine::Ref<engine::BehaviourBlackboard> m_BlackboardBT;
    std::unique_ptr<EnemyBlackboard> m_Blackboard;
    std::unique_ptr<App::TargetsManager> m_TargetsManager;
    std::unique_ptr<EarsSensor> m_Ears;
    engine::Ref<App::AICharacterController> m_AICharacterController;
    engine::Ref<EnemySettingsItem> m_EnemySettings;
    engine::Ref<engine::BehaviourTreeOwner> m_BTOwner;
    // Mutable because IsOnNavMesh is const and still has to store its answer.
    mutable bool m_IsGrounded = false;
    mutable int64_t m_LastGroundCheckFrame = -1;
    float m_AttackZoneCheckTimer = 0; ///< seconds
};

/// Looks for the wanted hero, and arrests him by pulling him out of his vehicle.
class CopEnemyAgent : public EnemyAgent {
    ENGINE_TYPE(CopEnemyAgent)
public:
    /// Near enough, and before its eyes.
    virtual bool IsTargetVisible(const engine::Ref<Agent>& target) const;

protected:
    void OnUpdate(float deltaTime) override;
    void OnInitialize() override;
    void OnSpawn() override;
    void OnDespawn() override;
    // No target frightens the police, so the argument is not even looked at.
    bool CanBeScared(const TargetData&) override { return false; }
    virtual void TrySetAggression(const engine::Ref<Agent>& target);
    virtual void ScanForCriminals(float deltaTime);

    static constexpr float ScanInterval = 0.5f; ///< seconds

private:
    template <class F>
    void ForEachDriver(F call);
    void OnCrimeRemoved(const engine::Payload& sender, const engine::Payload& data);
    void OnKickedOutDriverFromVehicle(const engine::Ref<Agent>& kicked);

    engine::Ref<CrimeManager> m_CrimeManager; ///< only cities have one
    float m_CrimeCheckiTmer = 0;              ///< seconds
};

/// Guards a place of a quest, and fights gangsters there.
class CopQuestGuardAgent final : public CopEnemyAgent {
    ENGINE_TYPE(CopQuestGuardAgent)
private:
    // A different hook from OnInitialize, which CopEnemyAgent overrides and this class inherits
    // unchanged.
    void OnInitialized() override;
    void OnDeinitialize() override;
    // Private here, yet a call through the base still arrives, because access is checked against
    // the type the caller uses.
    void ScanForCriminals(float deltaTime) override;
    void Health_OnDamage(float damage, DamageTypes kind, const engine::Ref<engine::Sceneling>& aggressor,
                         float crimeMultiplier);

    engine::Ref<HumanSpawner> m_humanSpawner;
    float m_GanstersCheckiTmer = 0; ///< seconds
};

/// Is not afraid of his attackers.
class GangsterEnemyAgent final : public EnemyAgent {
    ENGINE_TYPE(GangsterEnemyAgent)
private:
    void OnInitialize() override;
    bool CanBeScared(const TargetData& target) override;

    AggressionType m_DirectAttackMask{};
};

/// Brave or not, at random.
class CivilianEnemyAgent final : public EnemyAgent {
    ENGINE_TYPE(CivilianEnemyAgent)
private:
    void OnSpawn() override;
};

// Changes none of the base's hooks, so CanBeScared says yes to any target.
class RescuerEnemyAgent final : public EnemyAgent {
    ENGINE_TYPE(RescuerEnemyAgent)
};

}
