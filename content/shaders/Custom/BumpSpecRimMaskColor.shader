// A garment that takes the material's colour only where its mask is white.
#include "surface.glsl"
uniform sampler2D _MaskTex;

#ifdef VERTEX
vec4 MaskedColor() {
    vec3 tint = mix(vec3(1), a_Tint.rgb, textureLod(_MaskTex, a_Uv, 0.0).r);
    return vec4(a_Color.rgb * a_Color.rgb * tint, 1);
}
#define PointColor MaskedColor
#endif

#pragma pass Main
#include "surface_main.glsl"

#pragma pass Shadow
#include "solid_shadow.glsl"
