// A surface by day and night.
#include "surface.glsl"

#pragma pass Main
#include "surface_main.glsl"
