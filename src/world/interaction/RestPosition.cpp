/*
 * Stores a seat's rest type, whose values carry fixed names and numbers.
 */
#include "world/interaction/RestPosition.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE_ENUM(App::RestType) { type.values = {{"SitDown", 0}, {"LieDown", 1}, {"Eat", 2}}; }
ENGINE_DESCRIBE(App::RestPosition) { ENGINE_FIELD(type); }
