// How they are drawn. HIGHLIGHT is a light that pulses over them.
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
#ifdef HIGHLIGHT
    s.glow += HIGHLIGHT * (0.6 + 0.4 * sin(Frame.time.y * 4.0));    // also while the game is paused
#endif
    s.gloss = _Gloss;
    o_Color = Finish(ApplyFog(LightSurface(s, v_Lights), s.position, v_Haze), color.a);
}
#endif
