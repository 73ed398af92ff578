#pragma once
#include "engine/render/Material.h"

namespace engine {

/// The procedural shape that the effect shader draws on an untextured quad.
enum class EffectShape : uint8_t { Full, Ball, Disc, Ring, Star };

/// How an effect without a material of its own looks.
struct EffectLook {
    ENGINE_RECORD(EffectLook)
    EffectShape shape = EffectShape::Ball;
    bool isAdditive = false; ///< additive instead of alpha blending
    float brightness = 1;    ///< beyond 1 it glows
    float lit = 0;           ///< 0: unlit, 1: fully lit
    float near = 0;          ///< metres from the eye within which it fades; 0: none
    bool isPicture = false;  ///< `_MainTex` of its user, instead of a shape
    Held<Texture> picture;   ///< instead of a shape
    friend bool operator==(const EffectLook&, const EffectLook&) = default;
};

/// One material for each look, shared by all effects.
const Held<Material>& MaterialFor(const EffectLook& look);

}
