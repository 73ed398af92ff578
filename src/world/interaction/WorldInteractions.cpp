#include "world/interaction/WorldInteractions.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE(App::WaterShopTrigger) { ENGINE_FIELD(AssignedWater); }
