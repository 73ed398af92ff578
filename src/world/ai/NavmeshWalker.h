#pragma once
#include "world/ai/AbstractAIScript.h"
#include "world/population/IResetable.h"

namespace engine {
class NavAgent;
}

namespace App {

class CharacterControl;
class HumanSpawner;
class VehiclesManager;
class RigidbodyHelper;

enum class NavmeshWalkerState : int32_t { Stay, GoToPosition, RandomWalk, FollowTarget, Flee };
/// Steering by the navigation agent, or in a straight line.
enum class NavmeshWalkerMode : int32_t { Navmesh, Free };
enum class NavmeshWalkerSpeed : int32_t { Stand, Walk, Run, RunFast };

/// Turns one command at a time into `CharacterControl::Move`: for AI modules, and for the hero on his way to a car
/// door. Every command replaces the previous one without telling its commander. Time-outs are accepted and not used.
class NavmeshWalker : public AgentAIScript, public IResetable {
    ENGINE_TYPE(NavmeshWalker)
public:
    using Commander = engine::Ref<engine::Component>;

    /// Reports the state `FollowTarget`.
    void GoToPosition(const Commander& commander, NavmeshWalkerSpeed speed, engine::Vector3 position);
    void FollowTransform(const Commander& commander, const engine::Ref<engine::Sceneling>& target,
                         NavmeshWalkerSpeed speed, float timeOut = 0);
    void GoRandom(const Commander& commander, NavmeshWalkerSpeed speed);
    /// Runs straight away from it until the next command.
    void Flee(const Commander& commander, const engine::Ref<engine::Sceneling>& chaser, float timeOut = 0);
    void Stop();
    void ResetStates() override;

    NavmeshWalkerState State() const { return m_State; }
    NavmeshWalkerMode Mode() const { return m_Mode; }
    NavmeshWalkerSpeed Speed() const { return m_Speed; }
    const engine::Ref<engine::Sceneling>& TargetTransform() const { return m_TargetTransform; }
    const engine::Ref<engine::Sceneling>& ChaserTransform() const { return m_ChaserTransform; }
    bool CompareCommand(const Commander& who, NavmeshWalkerState state) const {
        return commander == who && m_State == state;
    }
    bool IsOnNavmesh() const;
    /// Over the last physics step, m/s.
    engine::Vector3 GetLastVelocity() const { return lastVelocity; }
    /// As a movement amount, 0..1.
    static float CalculateAgentSpeed(NavmeshWalkerSpeed speed);
    bool ReachingTarget(float /*minDistance*/) const { return false; }

    void SetMode(NavmeshWalkerMode mode);
    /// Neither the navigation agent nor the character control turns an NPC meanwhile.
    void BlockRotationUpdate(bool isBlocked);

protected:
    void OnInitialize(const engine::Ref<Agent>& owner) override;
    void OnUpdate(float) override;

private:
    void OnPhysicsStep(float step) override;
    void Command(const Commander& who, NavmeshWalkerState state, NavmeshWalkerSpeed speed, engine::Vector3 goal);
    void ClearCommand();
    void SolveDestination();
    void ApplyRotationControl();
    void FrameOptimalUpdate();
    void Move(engine::Vector3 move);

    engine::Ref<engine::Sceneling> hrac; ///< beyond 40 m from it NPCs update less often; may be missing
    int kooficient = 1;                  ///< far NPCs update every 30 / this frames

    NavmeshWalkerState m_State{};
    NavmeshWalkerMode m_Mode{};
    NavmeshWalkerSpeed m_Speed{};
    engine::Ref<engine::Sceneling> m_TargetTransform, m_ChaserTransform;
    engine::Ref<engine::NavAgent> agent;
    engine::Ref<CharacterControl> characterControl;
    engine::Ref<HumanSpawner> humanSpawner;
    Commander commander;
    engine::Vector3 lastPosition, lastVelocity, target;
    bool isPlayer = false;
    bool agentDestinationSolved = false; ///< the goal has been handed to the navigation agent
    bool blockRotationUpdate = false;
    unsigned frames = 0;
    int omezeni = 30;                        ///< frames between two updates; 0 is never
    float distance = 0;                      ///< metres to `hrac`
    engine::Ref<VehiclesManager> m_Vehicles; ///< missing in scenes without traffic
};

/// Freezes the walker's rotation control while something holds the body kinematic.
class BlockRotationManager final : public AbstractAIScript {
    ENGINE_TYPE(BlockRotationManager)
    void OnObjectCreated() override;
};

}
