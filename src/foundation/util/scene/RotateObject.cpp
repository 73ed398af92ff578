/*
 * Describes the axis and rate that `OnFrame` multiplies into each turn.
 */
#include "foundation/util/scene/RotateObject.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE(App::RotateObject) {
    ENGINE_FIELD(axis);
    ENGINE_FIELD(rate);
}
