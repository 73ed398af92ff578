// Paints a layer's normal map over another, as far as the layer's picture is opaque.
#include "fullscreen.glsl"
uniform sampler2D _MainTex, _CombaineTex, _Alpha;

#pragma pass Main
#pragma state cull=none depth=always depthwrite=off
#ifdef FRAGMENT
out vec4 o_Color;
void main() { o_Color = mix(texture(_MainTex, v_Uv), texture(_CombaineTex, v_Uv), texture(_Alpha, v_Uv).a); }
#endif
