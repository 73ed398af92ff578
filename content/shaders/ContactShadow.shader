// Darkens the ground under a figure or vehicle, after the opaque geometry, and less where the sun shines: there the real
// shadow does it. The instance's alpha is its strength.
#pragma queue 2450
#include "world.glsl"
uniform float _Darkness;        // in the middle, 0..1
uniform float _Core;            // the part of the radius that is evenly dark
VARYING vec3 v_Patch;           // xy: -1..1; z: strength

#pragma pass Main
#pragma state blend=multiply depthwrite=off
#include "lighting.glsl"
#ifdef VERTEX
void main() {
    Placed placed = PlacePoint();
    v_Patch = vec3(a_Position.xz * 2.0, a_Tint.a * _Darkness);
    LightVertex(placed.position, placed.normal, vec3(1), vec3(0), uvec2(0xffffffffu));
    gl_Position = Frame.viewProjection * vec4(placed.position, 1);
}
#else
out vec4 o_Color;
void main() {
    float away = length(max(abs(v_Patch.xy) - _Core, 0.0)) / (1.0 - _Core);
    float strength = v_Patch.z;
#ifdef SHADOWS
    strength *= 1.0 - 0.6 * SunLight() * min(Frame.sunColor.g, 1.0);
#endif
    o_Color = vec4(vec3(1.0 - strength * (1.0 - smoothstep(0.0, 1.0, away))), 1.0);
}
#endif
