/*
 * Registers the effect base and its button variant with the engine, neither of them with authored
 * fields.
 */
#include "gui/hud/UIEffects.h"
#include "engine/core/Describe.h"
#include "engine/core/NotBuiltYet.h"

ENGINE_DESCRIBE(App::UIEffectBase) {}
ENGINE_DESCRIBE(App::UISelectableColorMultiplierEffect) {}

namespace App {

void UIEffectBase::Activate(float, bool, int) { engine::NotBuiltYet(); }
void UIEffectBase::Deactivate() { engine::NotBuiltYet(); }

}
