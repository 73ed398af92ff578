/*
 * Names the values of EnemyType by hand; a new value needs an entry here too.
 */
#include "foundation/records/EnemyType.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE_ENUM(App::EnemyType) { type.values = {{"Civil", 0}, {"Police", 1}, {"Rescuer", 2}, {"Beach", 3}}; }
