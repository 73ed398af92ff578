/*
 * Registers the button's one described field, its longest press duration.
 */
#include "util/devtools/EasyButton.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE(App::Util::EasyButton) { type.Field("maxPressedDuration", &EasyButton::maxPressedDuration); }
