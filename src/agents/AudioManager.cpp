/*
 * Describes AudioManager to the engine without fields and defines its sound calls, whose results
 * come straight from NotBuiltYet.
 */
#include "agents/AudioManager.h"
#include "engine/core/Describe.h"
#include "engine/core/NotBuiltYet.h"

ENGINE_DESCRIBE(App::AudioManager) {}

namespace App {

float AudioManager::PlayPainfulScream(const engine::Ref<Agent>&) { return engine::NotBuiltYet(); }
float AudioManager::PlayScaredScream(const engine::Ref<Agent>&, bool) { return engine::NotBuiltYet(); }
float AudioManager::PlayReactionSound(const engine::Ref<Agent>&, ReactionType) { return engine::NotBuiltYet(); }

}
