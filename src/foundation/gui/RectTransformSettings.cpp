/*
 * Describes the four placement values, so the engine knows them by name.
 */
#include "foundation/gui/RectTransformSettings.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE(App::RectTransformSettings) {
    ENGINE_FIELD(position);
    ENGINE_FIELD(rotation);
    ENGINE_FIELD(width);
    ENGINE_FIELD(height);
}
