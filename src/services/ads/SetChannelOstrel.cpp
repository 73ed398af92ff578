/*
 * Describes SetChannelOstrel to the engine without fields and defines SetChannel, which calls
 * engine::NotBuiltYet.
 */
#include "services/ads/SetChannelOstrel.h"
#include "engine/core/Describe.h"
#include "engine/core/NotBuiltYet.h"

ENGINE_DESCRIBE(App::SetChannelOstrel) {}

void App::SetChannelOstrel::SetChannel() { engine::NotBuiltYet(); }
