/*
 * Describes to the engine the element reference that a PlatformField holds.
 */
#include "foundation/input/hints/PlatformField.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE(App::PlatformField) { ENGINE_FIELD(m_element); }
