/*
 * Registers the error dialog's component with the engine, without authored fields.
 */
#include "gui/hud/NintendoErrorMessageDialog.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE(App::NintendoErrorMessageDialog) {}
