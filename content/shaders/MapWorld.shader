// The world as the maps show it: unlit vertex colours, slightly muted so that the icons stand out.
#include "world.glsl"

VARYING vec3 v_Color;

#pragma pass Main
#ifdef VERTEX
void main() {
    v_Color = mix(a_Color.rgb, vec3(dot(a_Color.rgb, vec3(0.33))), 0.15) * 0.9;
    gl_Position = Frame.viewProjection * vec4(PlacePoint().position, 1);
}
#else
out vec4 o_Color;
void main() { o_Color = vec4(v_Color, 1); }
#endif
