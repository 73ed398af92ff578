// The same, lit up so that the player finds it.
#define HIGHLIGHT vec3(0.28, 0.19, 0.04)
#include "surface.glsl"

#pragma pass Main
#include "surface_main.glsl"
