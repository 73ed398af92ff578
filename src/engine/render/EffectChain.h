#pragma once
#include "engine/render/Camera.h"
#include "engine/render/Device.h"

namespace engine {

/// Turns the light that a camera drew into its picture: glow, blur, water, colours.
class EffectChain {
public:
    /// Whether anything has to happen to the picture as a whole.
    static bool Needs(const ImageEffects& effects);
    static void Apply(const ImageEffects& effects, const Held<Texture>& light, const DrawTarget& target, const Rect& area);
};

}
