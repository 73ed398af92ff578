#pragma once
#include "engine/assets/Asset.h"
#include "engine/core/Event.h"
#include "engine/math/Math.h"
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
class VehiclesManager;

/// Hosts an NPC's behaviour tree and moves its body: the navigation agent only plans, root motion carries it.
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
    void OnContactStay(const engine::Contact& contact) override;
    float GroundHeight(engine::Vector3 place);
    void OnInverseKinematics(int layer) override;
    /// In a fit or knocked out: his mind stands still.
    bool IsIncapacitated() const;
    void Reset();
    void SwitchTree(const engine::Held<engine::BehaviourTree>& tree);
    void ReleaseDriver();
    void OnDriverStopped();
    void OnRagdollStart();
    void OnStandUpDone();
    void LookForWayBack();
    void StepBack();
    /// Whoever gets out of a car in the air, or loses what he stood on.
    void FallWhereNothingCarries(float deltaTime);
    engine::Quaternion TurnedTowards(engine::Vector3 direction, float deltaTime) const;
    engine::Vector3 PlannedStep(float deltaTime);
    bool WaitsForTraffic(float deltaTime);
    void GiveUpWhereNoWayLeadsOn(float deltaTime);
    void SynchronizeAnimator(float deltaTime);

    engine::Ref<engine::Animator> m_Animator;
    engine::Ref<engine::NavAgent> m_NavMeshAgent;
    engine::Ref<IAIEntityBT> m_AIEntyity;
    engine::Ref<RagdollHelper> m_RagdollHelper;        ///< may be missing
    engine::Ref<engine::BehaviourTreeOwner> m_BTOwner; ///< missing on NPCs with AI modules
    engine::Held<engine::BehaviourTree> m_DefaultBT;
    engine::Ref<PlayerAnimatorHandler> m_PlayerAnimatorHandler;
    engine::Vector2 m_SmoothDeltaPosition, m_Velocity; ///< in the body's frame (sideways, ahead); m and m/s
    engine::Vector3 m_GroundPoint, m_GroundNormal;     ///< the plane it walks on; no normal before it is known
    engine::Vector3 m_VehicleNormal;                   ///< towards him from the vehicle that he touches
    double m_VehicleContactTime = -1;
    bool m_IsBehaviourRunning = false;
    float m_ParalyzedTime = 0;                 ///< seconds left
    float m_HeldUpTime = 0, m_SqueezeTime = 0; ///< seconds
    engine::Vector3 m_WayBack;                 ///< the place on the mesh that he walks to from off it; zero: none
    engine::List<engine::Listener<int>> m_AnimatorIKListeners;
    engine::Ref<EnemyAgent> m_Enemy;
    engine::Ref<VehiclesManager> m_Vehicles; ///< missing in scenes without traffic
    bool m_IsWaiting = false;                ///< for a car that is about to pass
    float m_WaitTime = 0, m_LookTime = 0;    ///< seconds that he has waited, and until he looks again
    float m_UntilGroundCheck = 0;            ///< seconds
    engine::Vector3 m_StoodAt;               ///< since when he has come no farther:
    float m_StoodTime = 0;                   ///< seconds
};

}
