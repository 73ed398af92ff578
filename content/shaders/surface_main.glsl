// How they are drawn. HIGHLIGHT is a light that pulses over them.
#include "lighting.glsl"
#ifdef VERTEX
bool IsFigure() {
#ifdef SKINNED
    return true;
#else
    return a_Object.x != 0u;        // where the processor has skinned it
#endif
}

/// Squeezes what the clip plane would cut away into the nearest depth, in order.
void KeepWhole() {
    float depth = gl_Position.z + gl_Position.w, least = Frame.grading2.z;
    if (least > 0.0 && depth < least) gl_Position.z = least * least / (2.0 * least - depth) - gl_Position.w;
}

/// The sky's light along the outline of people and animals, which sets them off from the street behind them. It keeps
/// most of their colour: an arm that points at the eye is all outline, and dark skin would turn pale.
vec3 RimLight(Placed placed, vec3 color) {
    if (!IsFigure()) return vec3(0);
    float rim = 1.0 - clamp(-dot(placed.normal, ViewDirection(placed.position)), 0.0, 1.0);
    vec3 light = Frame.skyHorizon.rgb * 0.35 + Frame.ambientTop.rgb * 0.35 + Frame.sunColor.rgb * (0.5 * max(dot(placed.normal, Frame.sunDirection.xyz), 0.0));
    light *= mix(vec3(1), min(color * 1.5, vec3(1)), 0.85);
    return light * (rim * rim * rim * (0.6 + 0.4 * placed.normal.y));
}

void main() {
    Placed placed = PlacePoint();
    vec4 color = PointColor();
    vec3 glow = _Glow.rgb + RimLight(placed, color.rgb);
#ifdef HIGHLIGHT
    glow += HIGHLIGHT * (0.6 + 0.4 * sin(Frame.time.y * 4.0));    // also while the game is paused
#endif
    LightVertex(placed.position, placed.normal, color.rgb, glow, a_Object.yz);
    v_Alpha = color.a;
#ifdef WINDOW
    v_BelowCrown = _WindowLeft.w - placed.position.y;
#endif
#ifdef TEXTURED
    v_Uv = _MainTex_ST.x == 0.0 ? a_Uv : a_Uv * _MainTex_ST.xy + _MainTex_ST.zw;
#endif
    gl_Position = Frame.viewProjection * vec4(placed.position, 1);
    if (IsFigure()) KeepWhole();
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
#ifdef WINDOW
    float pane = 1.0 - smoothstep(1.0, 1.6, length((gl_FragCoord.xy * Frame.screen.zw - _Window.xy) / _Window.zw));
    float away = 1.0 / gl_FragCoord.w, trunk = clamp(v_BelowCrown, 0.0, 1.0) * smoothstep(1.5, 2.5, away);
    alpha *= mix(max(_WindowLeft.z, trunk), _WindowLeft.y, away < _WindowLeft.x ? pane : 0.0);
#endif
    o_Color = FinishLit(LitColor(albedo), alpha);
}
#endif
