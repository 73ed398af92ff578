// From the light of the world to the picture on the screen.
#include "fullscreen.glsl"
#include "frame.glsl"
uniform sampler2D _Source;
uniform vec4 _Texel;                // one texel of the source

#pragma pass Finish
#pragma state cull=none depth=always depthwrite=off
#ifdef FRAGMENT
uniform sampler2D _Glow;
uniform vec4 _Strength;             // x: glow, y: blur, z: darker corners, w: underwater
uniform vec4 _WaterColor;
out vec4 o_Color;
void main() {
    vec2 uv = v_Uv;
    if (_Strength.w > 0.0) {
        vec2 wave = vec2(sin(uv.y * 21.0 + Frame.time.y * 1.7), cos(uv.x * 17.0 + Frame.time.y * 1.3));
        uv = clamp(uv + wave * 0.0045 * _Strength.w, vec2(0.001), vec2(0.999));
    }
    vec4 source = texture(_Source, uv);
    vec3 color = source.rgb;
    if (_Strength.x + _Strength.y > 0.0) {
        vec3 soft = texture(_Glow, uv).rgb;
        color = mix(color, soft, max(_Strength.y, _Strength.x * 0.22));
    }
    if (_Strength.w > 0.0) color = mix(color, _WaterColor.rgb * (0.35 + dot(color, vec3(0.45))), 0.62 * _Strength.w);
    vec2 corner = v_Uv - 0.5;
    color *= 1.0 - _Strength.z * smoothstep(0.15, 0.75, dot(corner, corner) * 1.6);
    o_Color = vec4(ToneMap(color), source.a);
}
#endif

// Half the size, four soft samples: what flickers in one pixel must not light up a quarter of the screen.
#pragma pass Shrink
#pragma state cull=none depth=always depthwrite=off
#ifdef FRAGMENT
out vec4 o_Color;
void main() {
    vec4 sum = vec4(0);
    float weights = 0.0;
    for (int i = 0; i < 4; ++i) {
        vec4 c = texture(_Source, v_Uv + _Texel.xy * vec2(i & 1, i >> 1) * 2.0 - _Texel.xy);
        float weight = 1.0 / (1.0 + max(c.r, max(c.g, c.b)) * 0.25);
        sum += c * weight;
        weights += weight;
    }
    o_Color = sum / weights;
}
#endif

#pragma pass Widen
#pragma state cull=none depth=always depthwrite=off blend=alpha
#ifdef FRAGMENT
out vec4 o_Color;
void main() {
    vec3 sum = texture(_Source, v_Uv).rgb * 2.0;
    for (int i = 0; i < 4; ++i) sum += texture(_Source, v_Uv + _Texel.xy * (vec2(i & 1, i >> 1) * 2.0 - 1.0)).rgb;
    o_Color = vec4(sum / 6.0, 0.6);
}
#endif
