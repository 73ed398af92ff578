// One lighting for all materials of the world. Whatever is not needed is left out by keywords, not by conditions: many
// devices reckon both sides of those.
#pragma keywords GLOSS LAMPS SHADOWS SOFT_SHADOWS
#include "sky.glsl"
#include "voxel_lighting.glsl"
#include "weather.glsl"

struct Surface {
    vec3 position;
    vec3 normal;
    vec3 color;
    vec3 glow;              // light of its own
    float gloss;            // 0..1, with the keyword GLOSS
};

#ifdef SHADOWS
uniform highp sampler2DShadow _ShadowMap;

/// 1 in the sun, 0 in shadow. `beyond` takes over where the shadow map ends.
float SunLight(vec3 position, vec3 normal, float slope, float beyond) {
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
    return mix(beyond, 1.0 - (1.0 - lit) * Frame.shadow.x, fade);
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

#ifdef _PREVIEW
uniform vec4 _AmbientColor, _LightColorX, _LightDirX, _IBLIntensity;

/// Studio lighting, whatever the time of day: a key light from the camera's upper left, and a little of the sun's tint.
vec3 LightSurface(Surface s, uvec2 lights) {
    vec3 normal = mat3(Frame.view) * s.normal, key = vec3(-0.4, 0.6, 0.69);
    vec3 light = ToLight(_AmbientColor.rgb) * (_IBLIntensity.x * (0.5 + 0.12 * s.normal.y)) + 0.85 * max(dot(normal, key), 0.0)
               + ToLight(_LightColorX.rgb) * (0.15 * max(dot(s.normal, _LightDirX.xyz), 0.0));
    float shine = pow(max(dot(normal, normalize(key + vec3(0, 0, 1))), 0.0), exp2(3.0 + 5.0 * s.gloss));
    return s.color * light + s.glow + shine * s.gloss * _IBLIntensity.y;
}
#else
const float DarkestOcclusion = 0.42;    // light that bounces into even the deepest corner

/// `lights`: up to eight numbers into LightBlock, a byte each, 255 for none.
vec3 LightSurface(Surface s, uvec2 lights) {
    vec2 open = SkyAndSun(s.position, s.normal);
    vec3 view = ViewDirection(s.position);
    float slope = dot(s.normal, Frame.sunDirection.xyz);
    // The shadow's edge lies where the sun grazes, so the soft turn into the dark starts a little before.
    float sun = clamp(slope * 0.92 + 0.08, 0.0, 1.0);
#ifdef SHADOWS
    sun *= SunLight(s.position, s.normal, clamp(slope, 0.0, 1.0), open.y);
#else
    sun *= open.y;
#endif
    float up = s.normal.y;
    vec3 ambient = mix(Frame.ambientSide.rgb, up > 0.0 ? Frame.ambientTop.rgb : Frame.ambientBottom.rgb, abs(up));
    ambient *= mix(DarkestOcclusion, 1.0, open.x);
    vec3 lamps = VolumeLight(s.position, s.normal), light = Frame.sunColor.rgb * sun + ambient + lamps;
#ifdef LAMPS
    for (uint rest = lights.x; rest != 0xffffffffu; rest = rest >> 8 | 0xff000000u) light += AddLamp(s, int(rest & 255u));
    for (uint rest = lights.y; rest != 0xffffffffu; rest = rest >> 8 | 0xff000000u) light += AddLamp(s, int(rest & 255u));
#endif
#ifdef IS_WET
    vec2 wet = Wetness(s.position, s.normal);
    // Grass stands out of its puddles, and far ones would only sparkle.
    float grass = clamp((s.color.g - s.color.r) * 12.0, 0.0, 1.0);
    wet.y *= (1.0 - 0.75 * grass) * clamp(1.6 - distance(s.position, Frame.eye.xyz) / 60.0, 0.0, 1.0);
    s.color *= mix(vec3(1), Zt_WEATHER_SYSTEM_WATER_COLOR.rgb, 0.5 * wet.x + 0.4 * wet.y);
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
#ifdef IS_WET
    vec3 mirrored = (Frame.skyHorizon.rgb * open.x + lamps * 0.6) * (Zt_WEATHER_SYSTEM_WATER_SPECULAR.rgb * 2.0);
    color = mix(color, mirrored, (0.12 + 0.6 * grazing + 0.35 * Ripples(s.position)) * (wet.y + 0.12 * wet.x * max(up, 0.0)));
#endif
    return color;
}
#endif
