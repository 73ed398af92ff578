#include "activities/side/DogManager.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE(App::DogManager) {}
