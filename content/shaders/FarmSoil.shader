// The soil of a plot: furrows where the plough mask is green or blue, the crop's specks where it is blue, darker where wet.
#include "world.glsl"

#pragma pass Main
#include "farm_ground.glsl"
#ifndef VERTEX
uniform sampler2D _PloughMap;
uniform sampler2D _WetnessMask;
uniform sampler2D _SeedsTex;
uniform float _ForceDisplacement; // 0 roughens the unploughed soil
uniform float _GroundToGrass;
vec3 GroundColor() {
    vec4 work = texture(_PloughMap, v_Mask);
    vec4 specks = texelFetch(_SeedsTex, ivec2(v_Place * 16.0) & 31, 0);
    float clods = sin(v_Place.x * 2.3) * sin(v_Place.y * 2.9) * (1.0 - _ForceDisplacement);
    float furrow = abs(fract(v_Place.x) - 0.5) * 2.0;
    vec3 color = vec3(0.62, 0.52, 0.34) * (1.0 + 0.06 * clods);
    color = mix(color, vec3(0.43, 0.3, 0.21) * (0.75 + 0.4 * furrow), max(work.g, work.b));
    color = mix(color, specks.rgb, specks.a * work.b);
    color *= 1.0 - 0.35 * texture(_WetnessMask, v_Mask).r;
    return mix(color, vec3(0.42, 0.56, 0.27), _GroundToGrass);
}
#endif
