// A marker's column: it tells the way from behind houses, too.
#include "world.glsl"
#include "sky.glsl"

VARYING vec3 v_Position;
VARYING vec4 v_Color;

#pragma queue 3000
#pragma pass Main
#pragma state blend=premultiplied depth=always depthwrite=off
#ifdef VERTEX
void main() {
    v_Position = PlacePoint().position;
    v_Color = a_Tint;
    gl_Position = Frame.viewProjection * vec4(v_Position, 1);
}
#else
out vec4 o_Color;
void main() {
    vec4 finished = Finish(v_Color.rgb, v_Color.a);
    o_Color = vec4(finished.rgb * finished.a, finished.a);
}
#endif
