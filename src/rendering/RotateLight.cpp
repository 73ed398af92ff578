/*
 * Registers RotateLight and its angle in the engine's type description.
 */
#include "rendering/RotateLight.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE(App::RotateLight) { ENGINE_FIELD(rotationAngle); }
