// A flat, painted rectangle that is lit like the ground. The shader that includes it defines GroundColor.
#include "lighting.glsl"
VARYING vec3 v_Position;
VARYING vec3 v_Haze;
VARYING vec2 v_Mask;
#ifdef VERTEX
void main() {
    v_Position = PlacePoint().position;
    v_Mask = step(0.0, a_Position.xz);
    v_Haze = HazeColor(v_Position);
    gl_Position = Frame.viewProjection * vec4(v_Position, 1);
}
#else
out vec4 o_Color;
vec3 GroundColor();
void main() {
    Surface s = Surface(v_Position, vec3(0, 1, 0), ToLight(GroundColor()), vec3(0), 0.0);
    o_Color = Finish(ApplyFog(LightSurface(s, uvec2(0xffffffffu)), s.position, v_Haze), 1.0);
}
#endif
