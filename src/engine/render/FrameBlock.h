#pragma once
#include "engine/math/Matrix.h"

namespace engine {

/// Matches the uniform block in frame.glsl byte for byte.
struct FrameBlock {
    Matrix4 viewProjection, view, fromClip;
    Vector4 eye, forward, sunDirection, sunColor;
    Vector4 ambientTop, ambientSide, ambientBottom, bounce;
    Vector4 skyTop, skyHorizon, skyBottom, sky, fog;
    Vector4 time, screen, grading, grading2;
    Matrix4 shadowNear, shadowFar;
    Vector4 shadow, shadowTexels;
};

/// Matches the uniform block in lighting.glsl.
struct LightBlock {
    static constexpr int Most = 128;
    Vector4 position[Most], color[Most], direction[Most];
};

}
