/*
 * Describes ContainerParameters to the engine without fields; its three methods pass straight to
 * engine::NotBuiltYet and read no argument.
 */
#include "vehicles/traffic/ContainerParameters.h"
#include "engine/core/Describe.h"
#include "engine/core/NotBuiltYet.h"

ENGINE_DESCRIBE(App::ContainerParameters) {}

void App::ContainerParameters::EndLif(bool) { engine::NotBuiltYet(); }
void App::ContainerParameters::ClearAIPoint() { engine::NotBuiltYet(); }
void App::ContainerParameters::OnDestroyDumper() { engine::NotBuiltYet(); }
