// How they are drawn. HIGHLIGHT is a light that pulses over them.
#include "lighting.glsl"
#ifdef VERTEX
void main() {
    Placed placed = PlacePoint();
    vec4 color = PointColor();
    vec3 glow = _Glow.rgb;
#ifdef HIGHLIGHT
    glow += HIGHLIGHT * (0.6 + 0.4 * sin(Frame.time.y * 4.0));    // also while the game is paused
#endif
    LightVertex(placed.position, placed.normal, color.rgb, glow, a_Object.yz);
    v_Alpha = color.a;
#ifdef TEXTURED
    v_Uv = _MainTex_ST.x == 0.0 ? a_Uv : a_Uv * _MainTex_ST.xy + _MainTex_ST.zw;
#endif
    gl_Position = Frame.viewProjection * vec4(placed.position, 1);
}
#else
out vec4 o_Color;
void main() {
    vec3 albedo = vec3(1);
    float alpha = v_Alpha;
#ifdef TEXTURED
    vec4 picture = texture(_MainTex, v_Uv);
    albedo = ToLight(picture.rgb);
    alpha *= picture.a;
#endif
#ifdef CUTOUT
    if (alpha < 0.5) discard;
    alpha = 1.0;
#endif
    o_Color = Finish(LitColor(albedo), alpha);
}
#endif
