/*
 * Describes PanelManager to the engine, with no fields of its own.
 */
#include "activities/side/dancing/PanelManager.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE(App::PanelManager) {}
