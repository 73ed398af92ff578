/*
 * Registers ImageEffectCam with mPp, its reference to the post-processing, as a described field.
 */
#include "projectiles/ImageEffectCam.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE(App::ImageEffectCam) { ENGINE_FIELD(mPp); }
