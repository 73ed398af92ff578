#pragma once
#include "engine/math/Matrix.h"

namespace engine {

/// As frame.glsl has it, to the byte.
struct FrameBlock {
    Matrix4 viewProjection, view, fromClip;
    Vector4 eye, forward, sunDirection, sunColor;
    Vector4 ambientTop, ambientSide, ambientBottom;
    Vector4 skyTop, skyHorizon, skyBottom, sky, fog;
    Vector4 time, screen, grading, grading2;
    Matrix4 sunView;
    Vector4 shadowScale[3], shadowOffset[3], shadowEnds, shadow;
};

/// As lighting.glsl has it.
struct LightBlock {
    static constexpr int Most = 128;
    Vector4 place[Most], color[Most], direction[Most];
};

}
