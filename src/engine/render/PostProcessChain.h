#pragma once
#include "engine/render/Camera.h"
#include "engine/render/Device.h"

namespace engine {

/// A camera's post-processing chain.
class PostProcessChain {
public:
    /// Whether the effects need the scene in an intermediate texture.
    static bool NeedsPicture(const ImageEffects& effects);
    static void Compose(const ImageEffects& effects, const Held<Texture>& picture, const DrawTarget& target,
                        const Rect& area);
    /// Adds bloom to the finished image.
    static void AddGlow(const ImageEffects& effects, const DrawTarget& target, const Rect& area);
};

}
