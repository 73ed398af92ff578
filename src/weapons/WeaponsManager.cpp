#include "weapons/WeaponsManager.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE(App::WeaponsManager) {}
