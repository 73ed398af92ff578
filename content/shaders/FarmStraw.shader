// Cut crop, on a field or in a trailer. It shows only where its mask is painted.
#include "world.glsl"

#pragma pass Main
#include "farm_ground.glsl"
#ifndef VERTEX
uniform sampler2D _HillsMap;
vec3 GroundColor() {
    if (texture(_HillsMap, v_Mask).r < 0.5) discard;
    return vec3(0.9, 0.74, 0.36) * (0.92 + 0.08 * sin(v_Place.x * 9.0) * sin(v_Place.y * 7.0));
}
#endif
