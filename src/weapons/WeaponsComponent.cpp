#include "weapons/WeaponsComponent.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE(App::WeaponsComponent) {}
