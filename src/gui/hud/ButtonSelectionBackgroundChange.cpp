/*
 * Registers the button background component with the engine's type descriptions; it exposes no
 * fields.
 */
#include "gui/hud/ButtonSelectionBackgroundChange.h"
#include "engine/core/Describe.h"
#include "engine/core/NotBuiltYet.h"

ENGINE_DESCRIBE(App::ButtonSelectionBackgroundChange) {}

namespace App {

void ButtonSelectionBackgroundChange::Refresh() { engine::NotBuiltYet(); }

}
