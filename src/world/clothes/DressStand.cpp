/*
 * Describes the stand's two camera positions as fields of the component.
 */
#include "world/clothes/DressStand.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE(App::DressStand) {
    ENGINE_FIELD(wholeBodyCameraPosition);
    ENGINE_FIELD(headCameraPosition);
}
