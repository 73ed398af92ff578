#include "activities/money/houses/HouseManager.h"
#include "engine/core/Describe.h"
#include "engine/core/NotBuiltYet.h"
#include "population/SpawnPoint.h"

ENGINE_DESCRIBE(App::HouseManager) {}

engine::Ref<App::SpawnPoint> App::HouseManager::GetActiveSpawnPoint() const { return engine::NotBuiltYet(); }
