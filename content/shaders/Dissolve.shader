// A lit surface that burns away in blotches as _Cutoff goes from 0 to 1. It needs no texture coordinates.
#include "surface.glsl"
#include "noise.glsl"

uniform float _Cutoff;
uniform float _NoiseScale;     // blotches a metre
uniform vec4 _EdgeColor;       // light along the dissolving edge
uniform float _VertexColor;    // 0: the material's colour alone, 1: times that of the mesh

#pragma pass Main
#pragma state cull=none
#include "lighting.glsl"
VARYING vec3 v_Blotch;
#ifdef VERTEX
void main() {
    Placed placed = PlacePoint();
    v_Blotch = placed.position * _NoiseScale;
    LightVertex(placed.position, placed.normal, mix(a_Tint, PointColor(), _VertexColor).rgb, _Glow.rgb, a_Object.yz);
    gl_Position = Frame.viewProjection * vec4(placed.position, 1);
}
#else
out vec4 o_Color;
void main() {
    float left = Noise(v_Blotch) - (_Cutoff * 1.12 - 0.12);
    if (left < 0.0) discard;
    o_Color = FinishLit(LitColor(vec3(1), _EdgeColor.rgb * (1.0 - smoothstep(0.05, 0.12, left))), 1.0);
}
#endif

#pragma pass Shadow
#pragma state colorwrite=off offset=2
#ifdef VERTEX
void main() { gl_Position = Frame.viewProjection * vec4(PlacePoint().position, 1); }
#else
void main() {}
#endif
