/*
 * Describes a record of position, rotation and size, binding each member to its own text key.
 */
#include "gui/RectTransformSettings.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE(App::RectTransformSettings) {
    type.Field("position", &RectTransformSettings::position);
    type.Field("rotation", &RectTransformSettings::rotation);
    type.Field("width", &RectTransformSettings::width);
    type.Field("height", &RectTransformSettings::height);
}
