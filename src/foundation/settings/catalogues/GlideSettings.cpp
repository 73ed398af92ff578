/*
 * Registers the glide settings type, with no fields in its description.
 */
#include "foundation/settings/catalogues/GlideSettings.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE(App::GlideSettings) {}
