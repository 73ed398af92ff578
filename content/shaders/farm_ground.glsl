// A flat, painted rectangle that is lit like the ground. The shader that includes it defines GroundColor.
#include "lighting.glsl"
VARYING vec2 v_Place;           // metres in the world
VARYING vec2 v_Mask;
#ifdef VERTEX
void main() {
    vec3 position = PlacePoint().position;
    v_Place = position.xz;
    v_Mask = step(0.0, a_Position.xz);
    LightVertex(position, vec3(0, 1, 0), vec3(1), vec3(0), uvec2(0xffffffffu));
    gl_Position = Frame.viewProjection * vec4(position, 1);
}
#else
out vec4 o_Color;
vec3 GroundColor();
void main() { o_Color = FinishLit(LitColor(ToLight(GroundColor())), 1.0); }
#endif
