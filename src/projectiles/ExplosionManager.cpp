/*
 * Registers ExplosionManager with the engine's type descriptions, without fields.
 */
#include "projectiles/ExplosionManager.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE(App::ExplosionManager) {}
