// Icons on the maps: unlit, two-sided, in the order they are drawn.
#include "world.glsl"
uniform sampler2D _MainTex;

VARYING vec2 v_Uv;

#pragma pass Main
#pragma state blend=alpha cull=none depth=always depthwrite=off
#ifdef VERTEX
void main() {
    v_Uv = a_Uv;
    gl_Position = Frame.viewProjection * vec4(PlacePoint().position, 1);
}
#else
out vec4 o_Color;
void main() { o_Color = texture(_MainTex, v_Uv); }
#endif
