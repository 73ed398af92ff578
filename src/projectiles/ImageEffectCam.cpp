#include "projectiles/ImageEffectCam.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE(App::ImageEffectCam) { type.Field("mPp", &ImageEffectCam::mPp); }
