#pragma once
#include "engine/render/Camera.h"
#include "engine/render/Device.h"

namespace engine {

/// What happens to a camera's picture as a whole.
class EffectChain {
public:
    /// The world has to be drawn apart first, because its picture is bent, blurred or darkened on its way.
    static bool NeedsPicture(const ImageEffects& effects);
    static void Compose(const ImageEffects& effects, const Held<Texture>& picture, const DrawTarget& target,
                        const Rect& area);
    /// Glow around what is bright, over the finished picture.
    static void AddGlow(const ImageEffects& effects, const DrawTarget& target, const Rect& area);
};

}
