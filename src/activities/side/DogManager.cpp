/*
 * Describes DogManager to the engine without fields and defines its queries through
 * engine::NotBuiltYet().
 */
#include "activities/side/DogManager.h"
#include "engine/core/Describe.h"
#include "engine/core/NotBuiltYet.h"

ENGINE_DESCRIBE(App::DogManager) {}

bool App::DogManager::IsAnyDogReady() const { return engine::NotBuiltYet(); }
bool App::DogManager::CanRevive() const { return engine::NotBuiltYet(); }
