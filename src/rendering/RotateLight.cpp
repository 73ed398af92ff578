#include "rendering/RotateLight.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE(App::RotateLight) { type.Field("rotationAngle", &RotateLight::rotationAngle); }
