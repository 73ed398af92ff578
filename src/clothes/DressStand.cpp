/*
 * Describes a dress stand's camera positions, whole body and head, to the engine.
 */
#include "clothes/DressStand.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE(App::DressStand) {
    type.Field("wholeBodyCameraPosition", &DressStand::wholeBodyCameraPosition);
    type.Field("headCameraPosition", &DressStand::headCameraPosition);
}
