/*
 * Lets the length of the press window be set from outside the code.
 */
#include "frontend/devtools/EasyButton.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE(App::Util::EasyButton) { ENGINE_FIELD(maxPressedDuration); }
