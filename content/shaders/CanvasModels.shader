// Models that were drawn apart, laid over the canvas with the opacity of their groups.
#include "fullscreen.glsl"
uniform sampler2D _MainTex;
uniform float _Opacity;
#pragma pass Main
#pragma state blend=premultiplied cull=none depth=always depthwrite=off
#ifdef FRAGMENT
out vec4 o_Color;
void main() { o_Color = texture(_MainTex, v_Uv) * _Opacity; }
#endif
