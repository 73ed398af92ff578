#pragma once
#include "app/gameplay/GameplayManager.h"
#include "population/EnemyType.h"

namespace App {

class EnemyAgent;

/// A place with something to do for somebody.
class AIActivityPoint final : public BaseBehaviour {
    ENGINE_TYPE(AIActivityPoint)
};

/// One stop on a round.
class PatrolPoint final : public BaseBehaviour {
    ENGINE_TYPE(PatrolPoint)
public:
    /// Onto the navigation mesh; false, and an error, when there is none so near.
    bool ValidatePosition(float maxDistance);
};

/// Gives people something to do.
class AIActivityManager final : public GameplayManager {
    ENGINE_TYPE(AIActivityManager)
public:
    using SpawnFunction = std::function<engine::Ref<EnemyAgent>(EnemyType, engine::Vector3)>;

    engine::Ref<AIActivityPoint> GetBestActivityPoint(engine::Vector3 position, float distance) const;
    bool AssignActivityPoint(const engine::Ref<AIActivityPoint>& point, const engine::Ref<EnemyAgent>& agent);
    /// Two who stand and talk.
    bool SpawnChattingCouple(EnemyType type, engine::Vector3 position, const SpawnFunction& spawn);
};

/// Lets people talk.
class AIDialogManager final : public GameplayManager {
    ENGINE_TYPE(AIDialogManager)
public:
    /// On the telephone. False when none began.
    bool StartMonolog(const engine::Ref<EnemyAgent>& agent);
};

}
