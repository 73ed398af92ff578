#pragma once
#include "engine/assets/Asset.h"
#include "engine/core/Event.h"
#include "engine/math/Math.h"
#include "world/ai/PathFollower.h"
#include "world/characters/AgentComponent.h"
#include "world/characters/damage/IParalyzable.h"
#include "world/population/IResetable.h"

namespace engine {
class Animator;
class BehaviourTree;
class BehaviourTreeOwner;
class NavAgent;
}

namespace App {

class AbstractVehicleDriver;
class EnemyAgent;
class IAIEntityBT;
class PlayerAnimatorHandler;
class RagdollHelper;
class VehicleComponents;

/// Hosts an NPC's behaviour tree, and stops it while something else has his body.
/// On an NPC without a tree owner, AI modules set the animator parameters instead; everything else works the same.
class AICharacterController final : public UpdatableAgentComponent, public IParalyzable, public IResetable {
    ENGINE_TYPE(AICharacterController)
public:
    AICharacterController();
    ~AICharacterController() override;

    /// `speed` is the animator's "Forward": 0.4 walks, 1 runs, 2 sprints. False when no path could be requested.
    bool SetDestination(engine::Vector3 destination, float speed);
    void AbortMovement();

    bool HasTree() const { return bool(m_BTOwner); }
    /// By its id in `AIBehaviourSettings`. An unknown id, or that of the running tree, changes nothing.
    void SwitchBehaviour(std::string_view id);
    void ResetToDefaultBehaviour();
    /// Refused while dead, ragdolled or choking.
    void StartAIBehaviour();
    /// It starts again in the next frame unless it is refused then.
    void StopAIBehaviour();
    bool IsBehaviourRunning() const { return m_IsBehaviourRunning; }
    /// Something else moves the body now.
    void OnUncontrolledMovementEntered() { StopAIBehaviour(); }

    /// Seats a driver at once; a passenger must be seated already. Ignored while in a vehicle.
    void DriveVehicle(const engine::Ref<VehicleComponents>& vehicle, bool isPassenger);
    void Paralyze(float seconds) override;
    /// Stops the tree before the agent resets the blackboards that its tasks still have to clean up.
    void ResetStates() override;

    void RegisterAnimatorIKListener(engine::Listener<int> listener) {
        if (listener && !m_AnimatorIKListeners.Contains(listener)) m_AnimatorIKListeners.Add(std::move(listener));
    }
    void UnregisterAnimatorIKListener(const engine::Listener<int>& listener) { m_AnimatorIKListeners.Remove(listener); }

    void RightFootSplash() {}
    void LeftFootSplash() {}

    bool BlockMovement = false; ///< no locomotion and no root motion
    bool IsRecoveredFromRagdoll = true;
    engine::Vector3 ExtraVelocity;
    engine::Ref<AbstractVehicleDriver> RunningDriver; ///< while it sits in a vehicle

private:
    void OnInitialize(const engine::Ref<Agent>& owner) override;
    void OnSpawned() override;
    void OnRespawned() override { Reset(); }
    void OnDespawned() override;
    void OnDied(const engine::Ref<engine::Sceneling>&, DamageTypes) override;
    void OnResurrected() override { StartAIBehaviour(); }
    void OnUpdate(float deltaTime) override;
    void OnRootMotion() override;
    void OnContactStay(const engine::Contact& contact) override { m_Path.OnContact(contact); }
    void OnInverseKinematics(int layer) override;
    /// In a fit or knocked out: his mind stands still.
    bool IsIncapacitated() const;
    void Reset();
    void SwitchTree(const engine::Held<engine::BehaviourTree>& tree);
    void ReleaseDriver();
    void OnDriverStopped();
    void OnRagdollStart();
    void OnStandUpDone();
    /// Whoever gets out of a car in the air, or loses what he stood on.
    void FallWhereNothingCarries(float deltaTime);
    void SynchronizeAnimator(float deltaTime);

    engine::Ref<engine::Animator> m_Animator;
    engine::Ref<engine::NavAgent> m_NavMeshAgent;
    engine::Ref<IAIEntityBT> m_AIEntyity;
    engine::Ref<RagdollHelper> m_RagdollHelper;        ///< may be missing
    engine::Ref<engine::BehaviourTreeOwner> m_BTOwner; ///< missing on NPCs with AI modules
    engine::Held<engine::BehaviourTree> m_DefaultBT;
    engine::Ref<PlayerAnimatorHandler> m_PlayerAnimatorHandler;
    PathFollower m_Path;
    bool m_IsBehaviourRunning = false;
    float m_ParalyzedTime = 0; ///< seconds left
    engine::List<engine::Listener<int>> m_AnimatorIKListeners;
    engine::Ref<EnemyAgent> m_Enemy;
    float m_UntilGroundCheck = 0; ///< seconds
};

}
