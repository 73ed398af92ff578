#include "population/SpawnPoint.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE(App::SpawnPoint) {}
ENGINE_DESCRIBE(App::AgentSpawnPoint) {}
ENGINE_DESCRIBE_ENUM(App::PlayerAgentSpawnPoint::SpawnPointType) { type.values = {{"Main", 0}, {"House", 1}, {"Police", 2}, {"Hospital", 3}, {"Quest", 4}}; }
ENGINE_DESCRIBE(App::PlayerAgentSpawnPoint) {
    type.Field("m_Type", &PlayerAgentSpawnPoint::m_Type);
    type.Field("m_QuestID", &PlayerAgentSpawnPoint::m_QuestID);
}
