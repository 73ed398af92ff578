// Signs and lines of light. The vertex colour is that of the tubes, which burn from dusk to dawn.
#include "world.glsl"
uniform vec4 _Glow;            // of lamps at this hour
VARYING float v_Left;          // below 1 while the camera looks through it

#pragma pass Main
#include "lighting.glsl"
#ifdef VERTEX
void main() {
    Placed placed = PlacePoint();
    vec3 color = PointColor().rgb;
    LightVertex(placed.position, placed.normal, color * 0.75, color * (_Glow.r * 1.9), a_Object.yz);
    v_Left = a_Tint.a;
    gl_Position = Frame.viewProjection * vec4(placed.position, 1);
}
#else
out vec4 o_Color;
void main() { o_Color = FinishLit(LitColor(vec3(1)), v_Left); }
#endif

#pragma pass Shadow
#include "solid_shadow.glsl"
