// Faults of a lens over the finished picture: colour fringes and a barrel distortion, both growing towards the edges.
#include "fullscreen.glsl"
uniform sampler2D _MainTex;
uniform vec4 _Lens;         // x: chromatic aberration, y: distortion

#pragma pass Main
#pragma state cull=none depth=always depthwrite=off
#ifdef FRAGMENT
out vec4 o_Color;
void main() {
    vec2 offset = v_Uv - 0.5;
    float edge = 2.0 * dot(offset, offset);
    offset *= (1.0 + _Lens.y * edge) / (1.0 + _Lens.y);         // the corners stay in place
    vec2 uv = offset + 0.5, fringe = offset * (_Lens.x * edge);
    o_Color = vec4(texture(_MainTex, uv + fringe).r, texture(_MainTex, uv).g, texture(_MainTex, uv - fringe).b, 1);
}
#endif
