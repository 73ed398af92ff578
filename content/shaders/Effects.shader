// What happens to the picture as a whole.
// UNDER_CANVAS: opacity tells what canvases cover, which stays as sharp as it is.
#pragma keywords SMOOTH_EDGES UNDER_CANVAS
#include "fullscreen.glsl"
#include "frame.glsl"
uniform sampler2D _Source;
uniform sampler2D _Glow;
uniform vec4 _Texel;                // one texel of the source
uniform vec4 _Strength;             // x: glow, y: blur, z: darker corners, w: underwater
uniform vec4 _WaterColor;

#ifdef FRAGMENT
out vec4 o_Color;

#ifdef SMOOTH_EDGES
float Brightness(vec3 color) { return dot(color, vec3(0.3, 0.59, 0.11)); }

/// The picture with its steps along edges blended away: each pixel takes from its neighbours along the edge through it.
vec4 Picture(vec2 uv) {
#ifdef UNDER_CANVAS                 // of the target's own size: nothing is filtered
    ivec2 at = ivec2(gl_FragCoord.xy), last = textureSize(_Source, 0) - 1;
    vec4 middle = texelFetch(_Source, at, 0);
    vec4 west = texelFetch(_Source, ivec2(max(at.x - 1, 0), at.y), 0), east = texelFetch(_Source, ivec2(min(at.x + 1, last.x), at.y), 0);
    vec4 south = texelFetch(_Source, ivec2(at.x, max(at.y - 1, 0)), 0), north = texelFetch(_Source, ivec2(at.x, min(at.y + 1, last.y)), 0);
#else
    vec4 middle = textureLod(_Source, uv, 0.0);
    vec4 west = textureLodOffset(_Source, uv, 0.0, ivec2(-1, 0)), east = textureLodOffset(_Source, uv, 0.0, ivec2(1, 0));
    vec4 south = textureLodOffset(_Source, uv, 0.0, ivec2(0, -1)), north = textureLodOffset(_Source, uv, 0.0, ivec2(0, 1));
#endif
    vec3 row = (west.rgb + east.rgb) * 0.5, column = (south.rgb + north.rgb) * 0.5;
    float acrossRow = abs(Brightness(column - middle.rgb)), acrossColumn = abs(Brightness(row - middle.rgb)), sum = acrossRow + acrossColumn + 0.001;
    float contrast = max(abs(Brightness(north.rgb - south.rgb)), abs(Brightness(east.rgb - west.rgb)));
    float amount = clamp(6.0 * contrast - 0.15, 0.0, 1.0) * (0.36 + 0.3 * abs(acrossRow - acrossColumn) / sum);
#ifdef UNDER_CANVAS
    amount *= clamp(1.0 - max(max(max(west.a, east.a), max(south.a, north.a)), middle.a), 0.0, 1.0);
    middle.a = 1.0;
#endif
    return vec4(mix(middle.rgb, (row * acrossRow + column * acrossColumn) / sum, amount), middle.a);
}
#else
vec4 Picture(vec2 uv) { return textureLod(_Source, uv, 0.0); }
#endif
#endif

#pragma pass Compose
#pragma state cull=none depth=always depthwrite=off
#ifdef FRAGMENT
void main() {
    vec2 uv = v_Uv;
    if (_Strength.w > 0.0) {
        vec2 wave = vec2(sin(uv.y * 21.0 + Frame.time.y * 1.7), cos(uv.x * 17.0 + Frame.time.y * 1.3));
        uv = clamp(uv + wave * 0.0045 * _Strength.w, vec2(0.001), vec2(0.999));
    }
    vec4 color = Picture(uv);
    if (_Strength.y > 0.0) color = mix(color, texture(_Glow, uv), min(_Strength.y * 2.0, 1.0));
    if (_Strength.w > 0.0) color.rgb = mix(color.rgb, _WaterColor.rgb * (0.45 + dot(color.rgb, vec3(0.5))), 0.62 * _Strength.w);
    vec2 corner = v_Uv - 0.5;
    color.rgb *= 1.0 - _Strength.z * smoothstep(0.1, 0.8, dot(corner, corner) * 1.6);
    o_Color = color;
}
#endif

// The same with every effect off.
#pragma pass Scale
#pragma state cull=none depth=always depthwrite=off
#ifdef FRAGMENT
void main() { o_Color = Picture(v_Uv); }
#endif

// Light that spills over the edges of what is bright, laid over the finished picture.
#pragma pass Glow
#pragma state cull=none depth=always depthwrite=off blend=add
#ifdef FRAGMENT
void main() { o_Color = vec4(texture(_Source, v_Uv).rgb, _Strength.x); }
#endif

#pragma pass Bright
#pragma state cull=none depth=always depthwrite=off
#ifdef FRAGMENT
void main() {
    vec3 sum = vec3(0);
    for (int i = 0; i < 4; ++i) {
        vec3 c = texture(_Source, v_Uv + _Texel.xy * (vec2(i & 1, i >> 1) * 2.0 - 1.0)).rgb;
        float over = clamp(max(c.r, max(c.g, c.b)) * 8.0 - 7.2, 0.0, 1.0);
        sum += c * (over * over);
    }
    o_Color = vec4(sum * 0.25, 1.0);
}
#endif

#pragma pass Shrink
#pragma state cull=none depth=always depthwrite=off
#ifdef FRAGMENT
void main() {
    vec4 sum = vec4(0);
    for (int i = 0; i < 4; ++i) sum += texture(_Source, v_Uv + _Texel.xy * (vec2(i & 1, i >> 1) * 2.0 - 1.0));
    o_Color = sum * 0.25;
}
#endif

#pragma pass Widen
#pragma state cull=none depth=always depthwrite=off blend=alpha
#ifdef FRAGMENT
void main() {
    vec3 sum = texture(_Source, v_Uv).rgb * 2.0;
    for (int i = 0; i < 4; ++i) sum += texture(_Source, v_Uv + _Texel.xy * (vec2(i & 1, i >> 1) * 2.0 - 1.0)).rgb;
    o_Color = vec4(sum / 6.0, 0.6);
}
#endif
