/*
 * Describes the component of the pulsing button to the engine, without authored fields.
 */
#include "gui/hud/LevelUpNotifyControl.h"
#include "engine/core/Describe.h"
#include "engine/core/NotBuiltYet.h"

ENGINE_DESCRIBE(App::LevelUpNotifyControl) {}

namespace App {

void LevelUpNotifyControl::SetActiveEffect(bool) { engine::NotBuiltYet(); }

}
