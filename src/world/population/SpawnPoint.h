#pragma once
#include "foundation/app/BaseBehaviour.h"
#include "foundation/records/EnemyType.h"

namespace App {

enum class DamageTypes : int32_t;
class Agent;
class Health;
class PatrolPoint;

/// Marks a place and a direction.
class SpawnPoint : public BaseBehaviour {
    ENGINE_TYPE(SpawnPoint)
};

/// Where a character appears.
class AgentSpawnPoint : public SpawnPoint {
    ENGINE_TYPE(AgentSpawnPoint)
};

/// Where the hero appears.
class PlayerAgentSpawnPoint final : public AgentSpawnPoint {
    ENGINE_TYPE(PlayerAgentSpawnPoint)
public:
    enum class SpawnPointType : int32_t { Main, House, Police, Hospital, Quest };

    bool CanShowQuestID() const { return m_Type == SpawnPointType::Quest; }

    SpawnPointType m_Type = SpawnPointType::Main;
    std::string m_QuestID; ///< only of places for quests
};

/// A mark with its own look in the editor.
class SpawnPointBase : public BaseBehaviour {
    ENGINE_TYPE(SpawnPointBase)
public:
    engine::Color color{0, 0, 1, 1};
    float radius = 0.25f, arrowForwardSize = 0.5f; ///< metres
};

/// A place that holds one.
class SpawnPositionBase : public SpawnPointBase {
    ENGINE_TYPE(SpawnPositionBase)
public:
    int Order() const { return order; }
    void SetOrder(int value) { order = value; }
    virtual bool IsOccupy() const { return m_IsOccupy; }
    virtual void SetOccupy() { m_IsOccupy = true; }
    virtual void SetFree() { m_IsOccupy = false; }
    void ResetSetting() { m_IsOccupy = false; }

private:
    int order = 0;
    bool m_IsOccupy = false;
};

class SpawnPositionManagerBase {
public:
    using Positions = engine::List<engine::Ref<SpawnPositionBase>>;

    virtual ~SpawnPositionManagerBase() = default;
    engine::Ref<SpawnPositionBase> FindFreeSpawnPosition(const Positions& positions) const {
        return FindFreeSpawnPosition_Internal(positions);
    }

protected:
    /// The first free one.
    virtual engine::Ref<SpawnPositionBase> FindFreeSpawnPosition_Internal(const Positions& positions) const {
        const auto* free = positions.Find([](const auto& position) { return position && !position->IsOccupy(); });
        return free ? *free : nullptr;
    }
};

/// Where a quest puts somebody. It remembers him until he dies or leaves.
class EnemySpawnPoint final : public SpawnPointBase {
    ENGINE_TYPE(EnemySpawnPoint)
public:
    using PatrolPoints = engine::List<engine::Ref<PatrolPoint>>;

    void Initialize();
    /// Those on the navigation mesh.
    const PatrolPoints& GetPatrolPoints();
    /// At least two, wherever they lie.
    bool HasPatrolPoints() const;
    void OnAgentSpawned(const engine::Ref<Agent>& agent);

    const std::string& EnemyID() const { return enemyID; }
    App::EnemyType EnemyType() const { return enemyType; }
    bool IsAgressive() const { return isAgressive; }
    float AgressionRange() const { return agressionRange; }
    bool IsRandomPatrol() const { return isRandomPatrol; }
    bool EnableCrimeReporting() const { return enableCrimeReporting; }

    engine::Ref<Agent> SpawnedAgent;
    bool AgentDied = false;

private:
    void OnObjectDisabled() override { UnregisterAgentEvents(); }
    void Validate();
    void UnregisterAgentEvents();
    void OnAgentDied(const engine::Ref<Health>& sender, const engine::Ref<engine::Sceneling>& killer, DamageTypes kind,
                     float crimeMultiplier);
    void OnAgentDespawned(const engine::Ref<Agent>& agent);

    std::string enemyID; ///< of the enemy settings
    App::EnemyType enemyType{};
    bool isAgressive = false, isRandomPatrol = false, enableCrimeReporting = false;
    float agressionRange = 20; ///< metres
    bool isValidated = false, agentEventsRegistered = false;
    PatrolPoints patrolPoints;
};

}
