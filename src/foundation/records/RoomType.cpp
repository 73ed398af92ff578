/*
 * Registers the room names; their numbers must match the enum.
 */
#include "foundation/records/RoomType.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE_ENUM(App::RoomType) { type.values = {{"None", 0}, {"Kitchen", 1}, {"LivingRoom", 2}}; }
