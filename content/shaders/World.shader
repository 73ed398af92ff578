// The material of nearly everything: vertex colours, an optional picture, gloss and glow.
#pragma keywords CUTOUT
#include "world.glsl"

uniform sampler2D _MainTex;
uniform vec4 _MainTex_ST;      // scale and offset; zero when unset
uniform vec4 _Glow;
uniform float _Gloss;

VARYING vec3 v_Position;
VARYING vec3 v_Normal;
VARYING vec4 v_Color;
VARYING vec3 v_Haze;
#ifdef TEXTURED
VARYING vec2 v_Uv;
#endif
flat VARYING uvec2 v_Lights;

#pragma pass Main
#include "lighting.glsl"
#ifdef VERTEX
void main() {
    Placed placed = PlacePoint();
    v_Position = placed.position;
    v_Normal = placed.normal;
    v_Color = PointColor();
    v_Lights = a_Object.yz;
    v_Haze = HazeColor(placed.position);
#ifdef TEXTURED
    v_Uv = _MainTex_ST.x == 0.0 ? a_Uv : a_Uv * _MainTex_ST.xy + _MainTex_ST.zw;
#endif
    gl_Position = Frame.viewProjection * vec4(placed.position, 1);
}
#else
out vec4 o_Color;
void main() {
    Surface s;
    s.position = v_Position;
    s.normal = normalize(v_Normal);
    vec4 color = v_Color;
#ifdef TEXTURED
    vec4 picture = texture(_MainTex, v_Uv);
    color *= vec4(ToLight(picture.rgb), picture.a);
#endif
#ifdef CUTOUT
    if (color.a < 0.5) discard;
    color.a = 1.0;
#endif
    s.color = color.rgb;
    s.glow = _Glow.rgb;
    s.gloss = _Gloss;
    o_Color = Finish(ApplyFog(LightSurface(s, v_Lights), s.position, v_Haze), color.a);
}
#endif

#pragma pass Shadow
#pragma state colorwrite=off offset=2
#ifdef VERTEX
void main() {
#ifdef TEXTURED
    v_Uv = a_Uv;
#endif
    v_Color = a_Tint;
    gl_Position = Frame.viewProjection * vec4(PlacePoint().position, 1);
}
#else
void main() {
#if defined(CUTOUT) && defined(TEXTURED)
    if (texture(_MainTex, v_Uv).a * v_Color.a < 0.5) discard;
#endif
}
#endif
