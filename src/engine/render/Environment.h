#pragma once
#include "engine/math/Vector.h"

namespace engine {

/// Sky, fog and ambient light, set by the game's time of day and weather. Colours are sRGB.
struct Environment {
    Color skyTop{0.27f, 0.52f, 0.86f}, skyHorizon{0.74f, 0.86f, 0.94f}, skyBottom{0.62f, 0.70f, 0.74f};
    float sunSize = 0.0012f; ///< one minus the cosine of its radius
    float sunGlow = 0.35f;
    float clouds = 0.45f; ///< 0 none, 1 overcast

    Color ambientTop{0.66f, 0.73f, 0.84f}, ambientSide{0.60f, 0.62f, 0.69f}, ambientBottom{0.52f, 0.47f, 0.44f};
    float ambientStrength = 1;
    Color groundBounce{0.39f, 0.32f, 0.22f}; ///< the share of the sun's light that comes back from the ground
    float sunSide = 0.35f;                   ///< how much brighter the sky is towards the sun, 0..1
    float groundHeight = 0;                  ///< metres; distant shadows are centred there

    float fogDensity = 0.0035f; ///< fraction lost per metre, 0 for none
    float fogStart = 20;        ///< metres
    float fogMost = 1;          ///< maximum fog opacity, 0..1

    static Environment& Current() {
        static Environment environment;
        return environment;
    }
};

}
