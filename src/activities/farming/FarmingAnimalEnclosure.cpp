#include "activities/farming/FarmingAnimalEnclosure.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE(App::FarmingAnimalEnclosure) {}
