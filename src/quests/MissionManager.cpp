/*
 * Registers MissionManager without fields and defines FinishMission, which calls
 * engine::NotBuiltYet().
 */
#include "quests/MissionManager.h"
#include "engine/core/Describe.h"
#include "engine/core/NotBuiltYet.h"

ENGINE_DESCRIBE(App::MissionManager) {}

void App::MissionManager::FinishMission(int, bool) { engine::NotBuiltYet(); }
