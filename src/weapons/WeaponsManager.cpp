/*
 * Describes WeaponsManager without fields; CreateEnemyWeapons leaves its list unread and calls
 * engine::NotBuiltYet.
 */
#include "weapons/WeaponsManager.h"
#include "engine/core/Describe.h"
#include "engine/core/NotBuiltYet.h"
#include "population/EnemyData.h"

ENGINE_DESCRIBE(App::WeaponsManager) {}

void App::WeaponsManager::CreateEnemyWeapons(const engine::List<Population::EnemyData>&) { engine::NotBuiltYet(); }
