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
    /// Whether nothing but its edges remains to be done to the picture.
    static bool CanWait(const ImageEffects& effects);
    /// Smooths edges only when the screen is settled; what is drawn to it until then lands in the picture.
    static void ComposeLater(const Held<Texture>& picture, const DrawTarget& target);
    /// Adds bloom to the finished image.
    static void AddGlow(const ImageEffects& effects, const DrawTarget& target, const Rect& area);
};

}
