/*
 * Describes the boss component and its manager, which lists its boss field.
 */
#include "ai/BossManager.h"
#include "agents/Health.h"
#include "engine/core/Describe.h"
#include "engine/core/NotBuiltYet.h"

ENGINE_DESCRIBE(App::BossAgent) {}
ENGINE_DESCRIBE(App::BossManager) { ENGINE_FIELD(boss); }

namespace App {

// Looked up at each call, nothing is cached.
engine::Ref<Health> BossAgent::Health() const { return FindComponent<App::Health>(); }
std::string BossAgent::Name() const { return engine::NotBuiltYet(); }

}
