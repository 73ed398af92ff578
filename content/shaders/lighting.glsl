// One lighting for all materials of the world. Most of it is found at the vertices: on flat-shaded surfaces no difference
// can be seen, and pixels are what most devices have too little time for. A vertex shader calls LightVertex, the fragment
// shader LitColor. Whatever is not needed is left out by keywords, not by conditions: many devices reckon both sides.
// DISTANT is set beyond the reach of near shadows and fine occlusion. Shaders of the ground define HAS_PUDDLES.
#pragma color_keywords GLOSS LAMPS
#include "sky.glsl"
#include "sun_shadows.glsl"
#include "voxel_lighting.glsl"
#include "weather.glsl"

#if defined(HAS_LIGHT_VOLUME) && defined(SHADOWS) && !(defined(DN_SHADER_QUALITY_HIGH) || defined(GLOSS) || defined(LAMPS) || defined(IS_WET))
#define LAMPS_BY_VERTEX
VARYING vec3 v_LampTint;        // the surface's colour in its brightest light
#endif

#ifdef HAS_LIGHT_VOLUME
VARYING vec3 v_LampPlace;       // in the light volume's view
#if defined(IS_WET) && defined(HAS_PUDDLES)
VARYING vec3 v_LampAhead;       // from there along the mirrored view
#endif
#endif

// What else the pixels of some variants need
#if defined(GLOSS) || defined(LAMPS) || defined(IS_WET) || (defined(HAS_LIGHT_VOLUME) && !defined(LAMPS_BY_VERTEX)) || defined(_PREVIEW) || (defined(HAS_SKY_OCCLUSION) && !defined(SHADOWS))
#define PIXEL_SURFACE
VARYING vec3 v_Position;
VARYING vec3 v_Normal;
VARYING vec3 v_Tint;
#endif
#if defined(IS_WET) && defined(HAS_PUDDLES)
VARYING vec4 v_Weather;         // places in the maps of rain and of puddles
#elif defined(IS_WET)
VARYING vec2 v_Weather;
#endif
#ifdef LAMPS
flat VARYING uvec2 v_Lamps;     // up to eight numbers into LightBlock, a byte each, 255 for none
#endif
#if defined(HAS_SKY_OCCLUSION) && defined(SHADOWS) && !defined(DISTANT)
#define HAS_OPEN_PLACE
VARYING vec3 v_Open;            // in the occlusion cascade around the camera, 0..1
#endif
VARYING vec4 v_Sun;             // the surface's colour in full sunlight, as far as the fog lets it through; w: depth, 1 where near shadows end
VARYING vec4 v_Sky;             // the same in the light of the whole sky; w: what the fog lets through
VARYING vec3 v_Air;             // the fog's own light and the surface's
#define GRADING vec4(Frame.grading.rgb, Frame.grading2.x)   // what Finish needs
#ifdef HAS_OPEN_PLACE   // x: contrast, y: size of the shadow map's texels, zw: stretch of the sky occlusion
#define FIXED vec4(Frame.grading2.y, Frame.shadow.w, OcclusionStretch())
#else
#define FIXED vec4(Frame.grading2.y, Frame.shadow.w, 0, 1)
#endif
// A software rasteriser reads a uniform for each pixel apart, which takes longer than a dozen multiplications. A GPU does
// not, but may have room for 15 varyings only, and houses need them all.
#ifdef SLOW_UNIFORMS
flat VARYING vec4 v_Grading, v_Fixed;
#else
#define v_Grading GRADING
#define v_Fixed FIXED
#endif

#ifdef VERTEX
/// `color` is linear. What only pixels know, such as a texture, is left to LitColor.
void LightVertex(vec3 position, vec3 normal, vec3 color, vec3 glow, uvec2 lamps) {
    vec3 way = position - Frame.eye.xyz, sunDirection = Frame.sunDirection.xyz;
    float through = FogThrough(length(way)), slope = dot(normal, sunDirection), up = normal.y;
    // The sky is brighter on the sun's side, and the sunlit ground throws light back up.
    vec3 sky = mix(Frame.ambientSide.rgb, up > 0.0 ? Frame.ambientTop.rgb : Frame.ambientBottom.rgb, abs(up));
    sky = sky * (1.0 + Frame.bounce.w * dot(normal.xz, sunDirection.xz)) + Frame.bounce.rgb * (0.5 - 0.5 * up);
    // The shadow's edge lies where the sun grazes, so the soft turn into the dark starts a little before.
    vec3 sun = Frame.sunColor.rgb * clamp(slope * 0.92 + 0.08, 0.0, 1.0);
#ifdef SHADOWS
    sky += sun * (1.0 - Frame.shadow.x);
    sun *= Frame.shadow.x;
    PlaceInShadows(position, normal);
#endif
    v_Sun = vec4(color * sun * through, dot(way, Frame.forward.xyz) * Frame.shadow.z);
    v_Sky = vec4(color * sky * through, through);
    v_Air = mix(HazeColor(position), glow, through);
#ifdef SLOW_UNIFORMS
    v_Grading = GRADING;
    v_Fixed = FIXED;
#endif
#ifdef HAS_OPEN_PLACE
    v_Open = OcclusionPlace(position, normal);
#endif
#ifdef HAS_LIGHT_VOLUME
    v_LampPlace = LampPlace(position, normal);
#if defined(IS_WET) && defined(HAS_PUDDLES)
    v_LampAhead = LampStep(way * vec3(1, -1, 1));
#endif
#endif
#ifdef LAMPS_BY_VERTEX
    v_LampTint = color * (LampFacing(normal) * through);
#endif
#if defined(IS_WET) && defined(HAS_PUDDLES)
    v_Weather = vec4(WeatherUv(position, Zt_WEATHER_SYSTEM_MAP_OFFSET), WeatherUv(position, Zt_WEATHER_SYSTEM_MASK_OFFSET));
#elif defined(IS_WET)
    v_Weather = WeatherUv(position, Zt_WEATHER_SYSTEM_MAP_OFFSET);
#endif
#ifdef PIXEL_SURFACE
    v_Position = position;
    v_Normal = normal;
    v_Tint = color;
#endif
#ifdef LAMPS
    v_Lamps = lamps;
#endif
}
#else

#ifdef LAMPS
layout(std140) uniform LightBlock {
    vec4 place[128];        // w: range
    vec4 color[128];        // w: cosine of the outer edge of a spot, -2 for points
    vec4 direction[128];    // w: cosine of the inner edge
} Lights;

vec3 LampLight(vec3 normal, int index) {
    vec4 place = Lights.place[index], color = Lights.color[index], to = Lights.direction[index];
    vec3 way = place.xyz - v_Position;
    float distance2 = dot(way, way), range2 = place.w * place.w;
    float edge = clamp(1.0 - distance2 / range2, 0.0, 1.0);
    vec3 direction = way * inversesqrt(distance2 + 1e-4);
    float strength = edge * edge / (1.0 + distance2 * 4.0 / range2) * clamp(dot(normal, direction) * 0.8 + 0.2, 0.0, 1.0);
    if (color.w > -1.5) strength *= smoothstep(color.w, to.w, dot(-direction, to.xyz));
    return color.rgb * strength;
}
#endif

#ifdef GLOSS
uniform float _Gloss;           // 0..1
#endif

#ifdef _PREVIEW
uniform vec4 _AmbientColor, _LightColorX, _LightDirX, _IBLIntensity;

/// Studio lighting, whatever the time of day: a key light from the camera's upper left, and a little of the sun's tint.
vec3 LitColor(vec3 albedo, vec3 glow) {
    vec3 own = normalize(v_Normal), normal = mat3(Frame.view) * own, key = vec3(-0.4, 0.6, 0.69);
    vec3 light = ToLight(_AmbientColor.rgb) * (_IBLIntensity.x * (0.5 + 0.12 * own.y)) + 0.85 * max(dot(normal, key), 0.0)
               + ToLight(_LightColorX.rgb) * (0.15 * max(dot(own, _LightDirX.xyz), 0.0));
    vec3 color = v_Tint * albedo * light + glow;
#ifdef GLOSS
    float shine = pow(max(dot(normal, normalize(key + vec3(0, 0, 1))), 0.0), exp2(3.0 + 5.0 * _Gloss));
    color += shine * _Gloss * _IBLIntensity.y;
#endif
    return color * v_Sky.w + v_Air;
}
#else
const float DarkestOcclusion = 0.42;    // light that bounces into even the deepest corner

/// The surface as it is seen, with what only its pixels know: a factor for its colour, and light of its own.
vec3 LitColor(vec3 albedo, vec3 glow) {
#ifdef PIXEL_SURFACE
    vec3 normal = normalize(v_Normal);
#endif
    float sun = 1.0, open = 1.0;
#ifdef SHADOWS
    sun = SunLight(v_Sun.w, v_Fixed.y);
#ifdef HAS_OPEN_PLACE
    open = SkyAt(v_Open, v_Fixed.zw);
#endif
#elif defined(HAS_SKY_OCCLUSION)
    vec2 seen = SkyAndSun(v_Position, normal);
    open = seen.x, sun = seen.y;
#endif
    vec3 light = v_Sun.rgb * sun + v_Sky.rgb * mix(DarkestOcclusion, 1.0, open), color = light * albedo;
#ifdef LAMPS_BY_VERTEX
    vec3 uvw;
    color += v_LampTint * albedo * StoredLight(v_LampPlace, uvw);
#elif defined(LAMPS) || defined(HAS_LIGHT_VOLUME)
#ifdef HAS_LIGHT_VOLUME
    vec3 lamps = VolumeLight(v_LampPlace, normal);
#else
    vec3 lamps = vec3(0);
#endif
#ifdef LAMPS
    for (uint rest = v_Lamps.x; rest != 0xffffffffu; rest = rest >> 8 | 0xff000000u) lamps += LampLight(normal, int(rest & 255u));
    for (uint rest = v_Lamps.y; rest != 0xffffffffu; rest = rest >> 8 | 0xff000000u) lamps += LampLight(normal, int(rest & 255u));
#endif
    color += v_Tint * albedo * lamps * v_Sky.w;
#else
    const vec3 lamps = vec3(0);
#endif
#if defined(GLOSS) || defined(IS_WET)
    vec3 view = ViewDirection(v_Position);
    float grazing = 1.0 - clamp(-dot(normal, view), 0.0, 1.0);
    grazing *= grazing;
    grazing *= grazing;
#endif
#ifdef GLOSS
    float shine = max(dot(normal, normalize(Frame.sunDirection.xyz - view)), 0.0);
    shine = pow(shine, exp2(3.0 + 7.0 * _Gloss)) * (0.2 + 1.5 * _Gloss);
    color += v_Sky.w * (Frame.sunColor.rgb * (sun * shine) + SkyColor(reflect(view, normal)) * (_Gloss * (0.06 + 0.6 * grazing)));
#endif
#if defined(IS_WET) && !defined(HAS_PUDDLES)
    float damp = DampnessAt(WaterLevel(v_Weather), normal);
    color *= mix(vec3(1), Zt_WEATHER_SYSTEM_WATER_COLOR.rgb, 0.5 * damp);
    color = mix(color, Frame.skyTop.rgb * Zt_WEATHER_SYSTEM_WATER_SPECULAR.rgb * (2.0 * v_Sky.w * open), 0.12 * damp * max(normal.y, 0.0));
#elif defined(IS_WET)
    vec2 wet = Wetness(v_Weather, normal);
    // Grass stands out of its puddles, sand and soil drink them, and far ones would only sparkle.
    float grass = clamp((v_Tint.g - v_Tint.r) * 12.0, 0.0, 1.0), sand = clamp((v_Tint.r - v_Tint.b) * 12.0 - 0.6, 0.0, 1.0);
    wet.y *= (1.0 - max(0.75 * grass, sand)) * clamp(1.6 - distance(v_Position, Frame.eye.xyz) / 60.0, 0.0, 1.0);
    color *= mix(vec3(1), Zt_WEATHER_SYSTEM_WATER_COLOR.rgb, 0.5 * wet.x + 0.5 * wet.y);
    vec3 lampsAhead = lamps * 0.6, ahead = reflect(view, vec3(0, 1, 0)), sky;
#ifdef DISTANT
    const float ripples = 0.0;
#else
    float ripples = Ripples(v_Position);
#endif
#ifdef HAS_LIGHT_VOLUME
    lampsAhead = VolumeLight(v_LampPlace + v_LampAhead * (5.0 / distance(v_Position, Frame.eye.xyz)), normal) * 0.5;   // what hangs over the far side
#endif
    ahead.xz *= 1.0 + 0.5 * ripples;    // the rings of the drops bend what is mirrored
#if defined(HAS_OPEN_PLACE) && defined(DN_SHADER_QUALITY_HIGH)
    // Houses and trees on the far side are dark shapes.
    float seen = min(SkyAt(v_Open + OcclusionStep(ahead * 6.0), v_Fixed.zw), SkyAt(v_Open + OcclusionStep(ahead * 13.0), v_Fixed.zw));
    sky = mix(Frame.skyHorizon.rgb * vec3(0.20, 0.24, 0.28), SkyColor(ahead), smoothstep(0.1, 0.75, seen));
#else
    sky = SkyColor(ahead) * open;
#endif
    vec3 mirrored = (sky + lampsAhead) * (Zt_WEATHER_SYSTEM_WATER_SPECULAR.rgb * (2.0 * v_Sky.w));
    color = mix(color, mirrored, min((0.05 + 1.25 * grazing + 0.3 * ripples) * wet.y + 0.12 * wet.x * max(normal.y, 0.0), 0.9));
#endif
    return color + v_Air + glow * v_Sky.w;
}
#endif
vec3 LitColor(vec3 albedo) { return LitColor(albedo, vec3(0)); }
vec4 FinishLit(vec3 light, float alpha) { return Finish(light, alpha, v_Grading, v_Fixed.x); }
#endif
