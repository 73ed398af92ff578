/*
 * Describes WaterShopTrigger to the engine, with AssignedWater as its one field.
 */
#include "agents/world/WorldInteractions.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE(App::WaterShopTrigger) { ENGINE_FIELD(AssignedWater); }
