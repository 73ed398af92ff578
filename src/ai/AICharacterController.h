#pragma once
#include "agents/AgentComponent.h"
#include "agents/IParalyzable.h"
#include "engine/core/Event.h"
#include "engine/math/Math.h"

namespace engine {
class Animator;
class NavAgent;
}

namespace App {

class AbstractVehicleDriver;
class PlayerAnimatorHandler;
class RagdollHelper;
class VehicleComponents;

/// The body of a human that acts by itself: his navigation agent plans, the steps of his animations carry him.
class AICharacterController final : public UpdatableAgentComponent, public IParalyzable {
    ENGINE_TYPE(AICharacterController)
public:
    /// The speed is the animator's: 0.4 walks, 1 runs, 2 sprints. False when there is no way to ask for.
    bool SetDestination(engine::Vector3 destination, float speed);
    void AbortMovement();
    /// His mind: nobody thinks who is dead, down or choking.
    void StartAIBehaviour();
    void StopAIBehaviour() { m_IsBehaviourRunning = false; }
    bool IsBehaviourRunning() const { return m_IsBehaviourRunning; }
    /// Something else moves him now.
    void OnUncontrolledMovementEntered() { StopAIBehaviour(); }
    /// By its id in the settings; empty changes nothing.
    void SwitchBehaviour(std::string_view id);
    /// Into the driver's seat at once, or as a passenger.
    void DriveVehicle(const engine::Ref<VehicleComponents>& vehicle, bool isPassenger);
    void Paralyze(float seconds) override;

    void RegisterAnimatorIKListener(engine::Listener<int> listener) {
        if (listener && !m_AnimatorIKListeners.Contains(listener)) m_AnimatorIKListeners.Add(std::move(listener));
    }
    void UnregisterAnimatorIKListener(const engine::Listener<int>& listener) { m_AnimatorIKListeners.Remove(listener); }

    void RightFootSplash() {}
    void LeftFootSplash() {}

    bool BlockMovement = false; ///< he stays where he is
    bool IsRecoveredFromRagdoll = true;
    engine::Vector3 ExtraVelocity;
    engine::Ref<AbstractVehicleDriver> RunningDriver; ///< while he sits in a vehicle

private:
    void OnInitialize(const engine::Ref<Agent>& owner) override;
    void OnSpawned() override;
    void OnRespawned() override { Reset(); }
    void OnDespawned() override;
    void OnDied(const engine::Ref<engine::Sceneling>&, DamageTypes) override {
        AbortMovement();
        StopAIBehaviour();
    }
    void OnResurrected() override { StartAIBehaviour(); }
    void OnUpdate(float deltaTime) override;
    void OnRootMotion() override;
    void OnInverseKinematics(int layer) override;
    void Reset();
    void OnRagdollStart();
    void OnStandUpDone();
    void SynchronizeAnimator(float deltaTime);

    engine::Ref<engine::Animator> m_Animator;
    engine::Ref<engine::NavAgent> m_NavMeshAgent;
    engine::Ref<RagdollHelper> m_RagdollHelper; ///< may be missing
    engine::Ref<PlayerAnimatorHandler> m_PlayerAnimatorHandler;
    engine::Vector2 m_SmoothDeltaPosition,
        m_Velocity; ///< in his own axes, sideways and ahead; metres, and metres a second
    bool m_IsBehaviourRunning = false;
    float m_ParalyzedTime = 0; ///< seconds left
    engine::List<engine::Listener<int>> m_AnimatorIKListeners;
};

}
