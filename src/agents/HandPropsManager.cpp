/*
 * Describes HandPropsManager to the engine with no fields; blueprints are handed over through
 * Register().
 */
#include "agents/HandPropsManager.h"
#include "engine/core/Describe.h"
#include "engine/core/NotBuiltYet.h"

ENGINE_DESCRIBE(App::HandPropsManager) {}

void App::HandPropsManager::Register(const engine::AssetLink<engine::Blueprint>&, int, bool) { engine::NotBuiltYet(); }
