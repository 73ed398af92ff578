// The chain of a chainsaw: links along the object's y that run as the offset in _MainTex_ST.w grows.
#include "world.glsl"
#include "sky.glsl"

uniform vec4 _MainTex_ST;

VARYING vec3 v_Position;
VARYING float v_Along;

#pragma pass Main
#ifdef VERTEX
void main() {
    v_Position = PlacePoint().position;
    v_Along = a_Position.y * _MainTex_ST.y + _MainTex_ST.w;
    gl_Position = Frame.viewProjection * vec4(v_Position, 1);
}
#else
out vec4 o_Color;
void main() {
    const float linksPerMetre = 22.0;
    o_Color = Finish(ApplyFog(vec3(mix(0.02, 0.3, step(0.5, fract(v_Along * linksPerMetre)))), v_Position), 1.0);
}
#endif
