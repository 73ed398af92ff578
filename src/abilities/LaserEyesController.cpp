/*
 * Describes LaserEyesController to the engine without listing its flag `ociZaply`.
 */
#include "abilities/LaserEyesController.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE(App::LaserEyesController) {}
