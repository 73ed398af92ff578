// One lighting for all materials of the world.
#include "sky.glsl"

uniform highp sampler2DShadow _ShadowMap;

layout(std140) uniform LightBlock {
    vec4 place[128];        // w: range
    vec4 color[128];        // w: cosine of the outer edge of a spot, -2 for points
    vec4 direction[128];    // w: cosine of the inner edge
} Lights;

struct Surface {
    vec3 position;
    vec3 normal;
    vec3 color;
    vec3 glow;              // light of its own
    float gloss;            // 0..1
};

/// 1 in the sun, 0 in shadow.
float SunLight(vec3 position, vec3 normal, float slope) {
    if (Frame.shadow.x <= 0.0) return 1.0;
    float depth = dot(position - Frame.eye.xyz, Frame.forward.xyz);
    if (depth > Frame.shadowEnds.w) return 1.0;
    int cascade = depth < Frame.shadowEnds.x ? 0 : depth < Frame.shadowEnds.y ? 1 : 2;
    // Aside along the normal: surfaces must not shade themselves.
    vec3 place = (Frame.shadows[cascade] * vec4(position + normal * ((1.2 - slope) * 1.5 * Frame.shadowTexels[cascade]), 1.0)).xyz;
    float lit;
    if (Frame.shadow.y < 2.0) {
        lit = texture(_ShadowMap, place);
    } else {
        vec2 a = Frame.shadow.zw * vec2(0.75, 0.35), b = Frame.shadow.zw * vec2(-0.35, 0.75);
        lit = 0.25 * (texture(_ShadowMap, place + vec3(a, 0)) + texture(_ShadowMap, place + vec3(b, 0))
                    + texture(_ShadowMap, place - vec3(a, 0)) + texture(_ShadowMap, place - vec3(b, 0)));
    }
    float fade = clamp((Frame.shadowEnds.w - depth) / (Frame.shadowEnds.w * 0.15), 0.0, 1.0);
    return mix(1.0, lit, fade * Frame.shadow.x);
}

vec3 AddLight(Surface s, int index) {
    vec3 way = Lights.place[index].xyz - s.position;
    float distance2 = dot(way, way), range = Lights.place[index].w;
    float edge = clamp(1.0 - distance2 / (range * range), 0.0, 1.0);
    vec3 direction = way * inversesqrt(distance2 + 1e-4);
    float strength = edge * edge / (1.0 + distance2 * 4.0 / (range * range)) * clamp(dot(s.normal, direction) * 0.8 + 0.2, 0.0, 1.0);
    float outer = Lights.color[index].w;
    if (outer > -1.5) strength *= smoothstep(outer, Lights.direction[index].w, dot(-direction, Lights.direction[index].xyz));
    return Lights.color[index].rgb * strength;
}

/// `lights`: up to eight numbers into LightBlock, a byte each, 255 for none.
vec3 LightSurface(Surface s, uvec2 lights) {
    vec3 view = ViewDirection(s.position);
    float slope = dot(s.normal, Frame.sunDirection.xyz);
    // The shadow's edge lies where the sun grazes, so the soft turn into the dark starts a little before.
    float sun = clamp(slope * 0.92 + 0.08, 0.0, 1.0);
    if (sun > 0.0) sun *= SunLight(s.position, s.normal, clamp(slope, 0.0, 1.0));
    float up = s.normal.y;
    vec3 ambient = mix(Frame.ambientSide.rgb, up > 0.0 ? Frame.ambientTop.rgb : Frame.ambientBottom.rgb, abs(up));
    vec3 light = Frame.sunColor.rgb * sun + ambient;
    for (uint rest = lights.x; rest != 0xffffffffu; rest = rest >> 8 | 0xff000000u) light += AddLight(s, int(rest & 255u));
    for (uint rest = lights.y; rest != 0xffffffffu; rest = rest >> 8 | 0xff000000u) light += AddLight(s, int(rest & 255u));
    vec3 color = s.color * light;

    // The sky seen at a flat angle lifts silhouettes from what is behind them.
    float facing = 1.0 - clamp(-dot(s.normal, view), 0.0, 1.0);
    float grazing = facing * facing;
    grazing *= grazing;
    color += ambient * (grazing * (0.10 + 0.5 * s.gloss) * clamp(up + 0.6, 0.0, 1.0));
    if (s.gloss > 0.0) {
        vec3 halfway = normalize(Frame.sunDirection.xyz - view);
        float shine = exp2(2.0 + 8.0 * s.gloss);
        color += Frame.sunColor.rgb * (sun * s.gloss * (0.08 + 0.04 * shine / 16.0) * pow(max(dot(s.normal, halfway), 0.0), shine));
        color += SkyColor(reflect(view, s.normal)) * (s.gloss * (0.04 + 0.5 * grazing));
    }
    return color + s.glow;
}
