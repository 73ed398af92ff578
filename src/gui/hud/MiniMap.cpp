/*
 * Registers the minimap component with the engine, without authored fields.
 */
#include "gui/hud/MiniMap.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE(App::MiniMap) {}
