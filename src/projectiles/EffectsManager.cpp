/*
 * Registers EffectsManager and defines Take, the untyped step behind GetEffect, which casts its
 * result to the wanted type.
 */
#include "projectiles/EffectsManager.h"
#include "engine/core/Describe.h"
#include "engine/core/NotBuiltYet.h"

ENGINE_DESCRIBE(App::EffectsManager) {}

engine::Ref<App::GameplayEffect> App::EffectsManager::Take(const engine::Ref<engine::Blueprint>&) { return engine::NotBuiltYet(); }
