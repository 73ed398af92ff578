// One lighting for all materials of the world. Whatever is not needed is left out by keywords, not by conditions: many
// devices reckon both sides of those.
#pragma keywords GLOSS LAMPS SHADOWS SOFT_SHADOWS
#include "sky.glsl"

struct Surface {
    vec3 position;
    vec3 normal;
    vec3 color;
    vec3 glow;              // light of its own
    float gloss;            // 0..1, with the keyword GLOSS
};

#ifdef SHADOWS
uniform highp sampler2DShadow _ShadowMap;

/// 1 in the sun, 0 in shadow.
float SunLight(vec3 position, vec3 normal, float slope) {
    float depth = dot(position - Frame.eye.xyz, Frame.forward.xyz);
    bool isFirst = depth < Frame.shadowEnds.x, isSecond = depth < Frame.shadowEnds.y;
    vec4 scale = isFirst ? Frame.shadowScale[0] : isSecond ? Frame.shadowScale[1] : Frame.shadowScale[2];
    vec4 offset = isFirst ? Frame.shadowOffset[0] : isSecond ? Frame.shadowOffset[1] : Frame.shadowOffset[2];
    // Aside along the normal: surfaces must not shade themselves.
    position += normal * ((1.8 - 1.5 * slope) * scale.w);
    vec3 place = (Frame.sunView * vec4(position, 1.0)).xyz * scale.xyz + offset.xyz;
#ifdef SOFT_SHADOWS
    // Nine texels, softly weighted, with four reads between them.
    vec2 at = place.xy / Frame.shadow.zw + 0.5, corner = floor(at), part = at - corner;
    vec2 w0 = 3.0 - 2.0 * part, w1 = 1.0 + 2.0 * part;
    vec2 p0 = (corner + (2.0 - part) / w0 - 1.5) * Frame.shadow.zw, p1 = (corner + part / w1 + 0.5) * Frame.shadow.zw;
    float lit = (w0.x * w0.y * texture(_ShadowMap, vec3(p0, place.z)) + w1.x * w0.y * texture(_ShadowMap, vec3(p1.x, p0.y, place.z))
               + w0.x * w1.y * texture(_ShadowMap, vec3(p0.x, p1.y, place.z)) + w1.x * w1.y * texture(_ShadowMap, vec3(p1, place.z))) / 16.0;
#else
    float lit = texture(_ShadowMap, place);
#endif
    float fade = clamp((Frame.shadowEnds.w - depth) / (Frame.shadowEnds.w * 0.15), 0.0, 1.0);
    return 1.0 - (1.0 - lit) * fade * Frame.shadow.x;
}
#endif

#ifdef LAMPS
layout(std140) uniform LightBlock {
    vec4 place[128];        // w: range
    vec4 color[128];        // w: cosine of the outer edge of a spot, -2 for points
    vec4 direction[128];    // w: cosine of the inner edge
} Lights;

vec3 AddLamp(Surface s, int index) {
    vec4 place = Lights.place[index], color = Lights.color[index], to = Lights.direction[index];
    vec3 way = place.xyz - s.position;
    float distance2 = dot(way, way), range2 = place.w * place.w;
    float edge = clamp(1.0 - distance2 / range2, 0.0, 1.0);
    vec3 direction = way * inversesqrt(distance2 + 1e-4);
    float strength = edge * edge / (1.0 + distance2 * 4.0 / range2) * clamp(dot(s.normal, direction) * 0.8 + 0.2, 0.0, 1.0);
    if (color.w > -1.5) strength *= smoothstep(color.w, to.w, dot(-direction, to.xyz));
    return color.rgb * strength;
}
#endif

/// `lights`: up to eight numbers into LightBlock, a byte each, 255 for none.
vec3 LightSurface(Surface s, uvec2 lights) {
    vec3 view = ViewDirection(s.position);
    float slope = dot(s.normal, Frame.sunDirection.xyz);
    // The shadow's edge lies where the sun grazes, so the soft turn into the dark starts a little before.
    float sun = clamp(slope * 0.92 + 0.08, 0.0, 1.0);
#ifdef SHADOWS
    sun *= SunLight(s.position, s.normal, clamp(slope, 0.0, 1.0));
#endif
    float up = s.normal.y;
    vec3 ambient = mix(Frame.ambientSide.rgb, up > 0.0 ? Frame.ambientTop.rgb : Frame.ambientBottom.rgb, abs(up));
    vec3 light = Frame.sunColor.rgb * sun + ambient;
#ifdef LAMPS
    for (uint rest = lights.x; rest != 0xffffffffu; rest = rest >> 8 | 0xff000000u) light += AddLamp(s, int(rest & 255u));
    for (uint rest = lights.y; rest != 0xffffffffu; rest = rest >> 8 | 0xff000000u) light += AddLamp(s, int(rest & 255u));
#endif
    vec3 color = s.color * light + s.glow;

    // The sky seen at a flat angle lifts silhouettes from what is behind them.
    float facing = 1.0 - clamp(-dot(s.normal, view), 0.0, 1.0);
    float grazing = facing * facing;
    grazing *= grazing;
    color += ambient * (grazing * 0.1 * clamp(up + 0.6, 0.0, 1.0));
#ifdef GLOSS
    float shine = max(dot(s.normal, normalize(Frame.sunDirection.xyz - view)), 0.0);
    shine = pow(shine, exp2(3.0 + 7.0 * s.gloss)) * (0.2 + 1.5 * s.gloss);
    color += Frame.sunColor.rgb * (sun * shine) + SkyColor(reflect(view, s.normal)) * (s.gloss * (0.06 + 0.6 * grazing));
#endif
    return color;
}
