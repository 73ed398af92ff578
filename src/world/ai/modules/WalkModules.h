#pragma once
#include "engine/assets/Asset.h"
#include "foundation/util/time/DurationTimer.h"
#include "world/ai/AbstractAIScript.h"

namespace engine {
class AudioClip;
}

namespace App {

class NavmeshWalker;
class PatrolPoint;

/// One behaviour of an NPC with an `AITransitions`, which keeps at most one enabled. It moves only through the walker.
class AIModule : public AgentAIScript {
    ENGINE_TYPE(AIModule)
protected:
    NavmeshWalker& Walker() const;
    /// Unless the walker follows it already.
    void Follow(const engine::Ref<engine::Sceneling>& target, bool isRunning);
    float DistanceTo(const engine::Ref<engine::Sceneling>& target) const;
    void OnDisable() override;
};

/// Walks from one random point to the next, unless a quest keeps him where he is.
class FreeWalkAIModule : public AIModule {
    ENGINE_TYPE(FreeWalkAIModule)
    void OnUpdate(float) override;
    void OnDespawned() override;
    void OnDisable() override {} // the walk goes on until another module commands
};

/// Fills the free-walk slot of somebody who does not wander.
class DummyFreeWalkAIModule final : public FreeWalkAIModule {
    ENGINE_TYPE(DummyFreeWalkAIModule)
    void OnUpdate(float) override {}
};

/// Runs straight away from the player; once held up for a second, from one random point to the next.
class FleeAIModule final : public AIModule {
    ENGINE_TYPE(FleeAIModule)
    static constexpr float StuckSpeed = 4; ///< m/s
    static constexpr float UsualRoadCost = 5;

    void OnInitialize(const engine::Ref<Agent>&) override;
    void OnEnable() override;
    void OnDisable() override;
    void OnUpdate(float) override;
    void OnPhysicsStep(float) override;

    engine::List<engine::Held<engine::AudioClip>> clip; ///< screams; each character keeps one
    DurationTimer stuckTimer{TimeType::Fixed};
    int clipNum = 0;
    bool scream = false; ///< he has screamed in this flight
};

/// Runs about, changing direction every few seconds.
class BurningAIModule final : public AIModule {
    ENGINE_TYPE(BurningAIModule)
    void OnEnable() override { RunSomewhere(); }
    void OnUpdate(float) override;
    void RunSomewhere();

    DurationTimer findPositionTimer;
};

/// Walks from point to point and waits at each. It forgets its points when it is disabled.
class PatrolAIModule final : public AIModule {
    ENGINE_TYPE(PatrolAIModule)
public:
    /// Sets off for the next point.
    void Patrol();

private:
    void OnUpdate(float deltaTime) override;
    void OnDisable() override;
    engine::Ref<PatrolPoint> GetNextPatrolPoint();

    engine::List<engine::Ref<PatrolPoint>> m_PatrolPoints;
    engine::Ref<PatrolPoint> m_Destination; ///< the first one is authored
    bool m_IsRandom = false;
    float m_WaitTimer = 0; ///< seconds left at the point
    bool m_IsOnPosition = false;
};

/// Does not move the character: he stays where the last command left him.
class GuardAIModule final : public AIModule {
    ENGINE_TYPE(GuardAIModule)
};

}
