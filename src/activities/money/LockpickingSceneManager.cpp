/*
 * Describes the manager to the engine without fields and defines its activity query.
 */
#include "activities/money/LockpickingSceneManager.h"
#include "engine/core/Describe.h"
#include "engine/core/NotBuiltYet.h"

ENGINE_DESCRIBE(App::LockpickingSceneManager) {}

bool App::LockpickingSceneManager::IsActive() const { return engine::NotBuiltYet(); }
