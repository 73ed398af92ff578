/*
 * Describes the trigger without listing a field; both of its calls go to engine::NotBuiltYet.
 */
#include "ai/machines/bosses/FallThroughHoleTrigger.h"
#include "engine/core/Describe.h"
#include "engine/core/NotBuiltYet.h"

ENGINE_DESCRIBE(App::FallThroughHoleTrigger) {}

namespace App {

void FallThroughHoleTrigger::Initialize() { engine::NotBuiltYet(); }
void FallThroughHoleTrigger::Spawn(const engine::Ref<Agent>&) { engine::NotBuiltYet(); }

}
