#include "fullscreen.glsl"
uniform sampler2D _MainTex;
#pragma pass Main
#pragma state cull=none depth=always depthwrite=off
#ifdef FRAGMENT
out vec4 o_Color;
void main() { o_Color = texture(_MainTex, v_Uv); }
#endif
