#pragma once
#include "engine/render/Material.h"

namespace engine {

/// What the shader of effects draws in a rectangle without a picture.
enum class EffectShape : uint8_t { Full, Ball, Disc, Ring, Star };

/// How an effect without a material of its own looks.
struct EffectLook {
    ENGINE_RECORD(EffectLook)
    EffectShape shape = EffectShape::Ball;
    bool isAdditive = false; ///< shines over what is behind instead of covering it
    float brightness = 1;    ///< beyond 1 it glows
    float lit = 0;           ///< 0: light of its own, 1: as bright as the world around
    bool isPicture = false;  ///< `_MainTex` of whoever uses it, instead of a shape
    Held<Texture> picture;   ///< instead of a shape
    friend bool operator==(const EffectLook&, const EffectLook&) = default;
};

/// One material for each look, shared by all effects.
const Held<Material>& MaterialFor(const EffectLook& look);

}
