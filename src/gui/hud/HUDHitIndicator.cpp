/*
 * Describes the hit indicator to the engine, with no authored fields.
 */
#include "gui/hud/HUDHitIndicator.h"
#include "engine/core/Describe.h"
#include "engine/core/NotBuiltYet.h"

ENGINE_DESCRIBE(App::HUDHitIndicator) {}

void App::HUDHitIndicator::Show(const engine::Ref<engine::Sceneling>&) { engine::NotBuiltYet(); }
