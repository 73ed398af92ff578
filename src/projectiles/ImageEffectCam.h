#pragma once
#include "rendering/PostEffects.h"

namespace App {

/// Shows what happens to the player in the picture of his camera.
class ImageEffectCam final : public engine::Component {
    ENGINE_TYPE(ImageEffectCam)
public:
    engine::Ref<MobilePostProcessing> mPp;
};

}
