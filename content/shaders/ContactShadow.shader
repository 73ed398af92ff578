// Darkens the ground under a figure or vehicle, after the opaque geometry, and less where the sun shines: there the real
// shadow does it. The instance's alpha is its strength.
#pragma queue 2450
#include "world.glsl"
uniform float _Darkness;        // in the middle, 0..1
uniform float _Core;            // the part of the radius that is evenly dark
VARYING vec4 v_Patch;           // xy: -1..1; z: strength; w: depth, 1 where near shadows end
flat VARYING vec2 v_Sunlit;     // x: how much of it sunlight takes; y: size of the shadow map's texels

#pragma pass Main
#pragma state blend=multiply depthwrite=off
#include "sun_shadows.glsl"
#ifdef VERTEX
void main() {
    Placed placed = PlacePoint();
    float depth = dot(placed.position - Frame.eye.xyz, Frame.forward.xyz) * Frame.shadow.z;
    v_Patch = vec4(a_Position.xz * 2.0, a_Tint.a * _Darkness, depth);
    v_Sunlit = vec2(0.6 * min(Frame.sunColor.g, 1.0), Frame.shadow.w);
#ifdef SHADOWS
    PlaceInShadows(placed.position, placed.normal);
#endif
    gl_Position = Frame.viewProjection * vec4(placed.position, 1);
}
#else
out vec4 o_Color;
void main() {
    float away = length(max(abs(v_Patch.xy) - _Core, 0.0)) / (1.0 - _Core);
    float strength = v_Patch.z;
#ifdef SHADOWS
    strength *= 1.0 - v_Sunlit.x * SunLight(v_Patch.w, v_Sunlit.y);
#endif
    o_Color = vec4(vec3(1.0 - strength * (1.0 - smoothstep(0.0, 1.0, away))), 1.0);
}
#endif
