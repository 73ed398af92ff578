#include "loot/RewardManager.h"
#include "engine/core/Describe.h"
#include "engine/core/NotBuiltYet.h"

ENGINE_DESCRIBE(App::RewardManager) {}

void App::RewardManager::ResetRewardStates() { engine::NotBuiltYet(); }
