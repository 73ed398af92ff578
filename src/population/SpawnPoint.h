#pragma once
#include "app/BaseBehaviour.h"

namespace App {

/// Marks a place and a direction.
class SpawnPoint : public BaseBehaviour { ENGINE_TYPE(SpawnPoint) };

/// Where a character appears.
class AgentSpawnPoint : public SpawnPoint { ENGINE_TYPE(AgentSpawnPoint) };

/// Where the hero appears.
class PlayerAgentSpawnPoint final : public AgentSpawnPoint {
    ENGINE_TYPE(PlayerAgentSpawnPoint)
public:
    enum class SpawnPointType : int32_t { Main, House, Police, Hospital, Quest };

    bool CanShowQuestID() const { return m_Type == SpawnPointType::Quest; }

    SpawnPointType m_Type = SpawnPointType::Main;
    std::string m_QuestID;             ///< only of places for quests
};

}
