/*
 * Gives the engine the temperaments as pairs of name and number.
 */
#include "foundation/records/AITemperament.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE_ENUM(App::AITemperament) { type.values = {{"Brave", 0}, {"Fearful", 1}, {"Policeman", 2}}; }
