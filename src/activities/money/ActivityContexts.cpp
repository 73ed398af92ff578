#include "activities/money/ActivityContexts.h"
#include "engine/core/Describe.h"
#include "engine/core/NotBuiltYet.h"

ENGINE_DESCRIBE(App::ActionInteractiveZoneBase) {}
ENGINE_DESCRIBE(App::DumpsterInteractiveObject) {}

namespace App {

void DumpsterInteractiveObject::ExecuteAction() { engine::NotBuiltYet(); }

}
