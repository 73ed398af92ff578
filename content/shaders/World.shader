// The material of nearly everything.
#include "surface.glsl"

#pragma pass Main
#include "surface_main.glsl"

#pragma pass Shadow
#pragma state colorwrite=off offset=2
#ifdef VERTEX
void main() {
#ifdef TEXTURED
    v_Uv = a_Uv;
#endif
    v_Alpha = a_Tint.a;
    gl_Position = Frame.viewProjection * vec4(PlacePoint().position, 1);
}
#else
void main() {
#if defined(CUTOUT) && defined(TEXTURED)
    if (texture(_MainTex, v_Uv).a * v_Alpha < 0.5) discard;
#endif
}
#endif
