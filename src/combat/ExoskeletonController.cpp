#include "combat/ExoskeletonController.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE(App::ExoskeletonController) {}
