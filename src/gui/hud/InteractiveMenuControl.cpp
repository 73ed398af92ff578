/*
 * Describes the control to the engine, with no authored fields, and defines its entry points for
 * the director, the objects and the active query.
 */
#include "gui/hud/InteractiveMenuControl.h"
#include "engine/core/Describe.h"
#include "engine/core/NotBuiltYet.h"

ENGINE_DESCRIBE(App::InteractiveMenuControl) {}

namespace App {

void InteractiveMenuControl::Initialize(const engine::Ref<GameplayDirectorBase>&) { engine::NotBuiltYet(); }
bool InteractiveMenuControl::CheckInteractiveObjects(const engine::List<engine::Ref<InteractiveObject>>&) { return engine::NotBuiltYet(); }
bool InteractiveMenuControl::IsAnyButtonActive() const { return engine::NotBuiltYet(); }

}
