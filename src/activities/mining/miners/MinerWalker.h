#pragma once
#include "activities/mining/GenericPool.h"
#include "world/ai/AbstractAIScript.h"
#include "world/population/IResetable.h"

namespace engine {
class NavAgent;
}

namespace App {

class MinerControl;

enum class MinerWalkerState : int32_t { Stop, Idle, Walk, Mine, Despawn };
/// `Free` heads straight for the target, for a miner off the navigation mesh.
enum class MinerWalkerMode : int32_t { Navmesh, Free };

/// A trigger that marks a miner's destination as taken.
class MinerReservation final : public BaseBehaviour, public IToggleActive {
    ENGINE_TYPE(MinerReservation)
public:
    static constexpr int Layer = 2;

    void SetReservation(engine::Vector3 position) { SetPosition(position); }
    void ToggleActive(bool isActive) override;
};

/// Steers a miner. The body moves by root motion, and the navigation agent follows it.
class MinerWalker final : public AgentAIScript, public IResetable {
    ENGINE_TYPE(MinerWalker)
public:
    MinerWalkerState State() const { return m_State; }
    void GoToPosition(engine::Vector3 destination);
    void WalkToDespawn();
    /// Faces the deposit when he stands at his reservation, else walks there.
    bool InPositionToMine();
    void MiningOnLoad(engine::Vector3 depositPosition, const engine::Ref<MinerReservation>& reservation);
    void RoamOnLoad(const engine::Ref<MinerReservation>& reservation);
    void Idle() { m_State = MinerWalkerState::Idle; }
    void Mine() { m_State = MinerWalkerState::Mine; }
    void Stop();
    void SetAgentSpeed(float extraSpeed) { speed = extraSpeed + 0.5f; }
    float CalculatedSpeed() const { return IsWalking() ? speed : 0; }
    void SetMode(MinerWalkerMode mode);
    void ResetStates() override;

private:
    static constexpr int updateRate = 30;          ///< frames between two steering steps
    static constexpr float LongestInterval = 0.5f; ///< seconds, for low frame rates
    static constexpr float ArrivalSlack = 0.1f;    ///< metres; the agent gives up steering at its stopping distance

    void OnInitialize(const engine::Ref<Agent>& agent) override;
    void OnUpdate(float deltaTime) override;
    void Steer(float deltaTime);
    void TrySolveAgentDestination(bool withReservation);
    /// Returns the previous one to its pool.
    void SetReservation(const engine::Ref<MinerReservation>& reservation);
    bool IsWalking() const { return m_State == MinerWalkerState::Walk || m_State == MinerWalkerState::Despawn; }

    MinerWalkerState m_State = MinerWalkerState::Stop;
    MinerWalkerMode Mode = MinerWalkerMode::Navmesh;
    engine::Ref<MinerReservation> destinationReservation;
    engine::Ref<engine::NavAgent> agent;
    engine::Ref<MinerControl> minerControl;
    engine::Vector3 targetPosition;
    int frames = 0;
    float m_SinceSteering = 0; ///< seconds
    float speed = 0.5f;        ///< 0.5..1
    bool agentDestinationSolved = false;
};

/// The mine's exit: fired miners vanish in its trigger.
class MinerDespawner final : public BaseBehaviour {
    ENGINE_TYPE(MinerDespawner)
private:
    void OnTriggerStay(const engine::Ref<engine::Collider>& other) override;
};

/// Puts back a player who fell out of the mine.
class RespawnTrigger final : public engine::Component {
    ENGINE_TYPE(RespawnTrigger)
private:
    void OnTriggerEnter(const engine::Ref<engine::Collider>& other) override;

    engine::Ref<engine::Sceneling> respawnPoint;
};

}
