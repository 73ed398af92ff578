// Wet surfaces and puddles. The water level follows WeatherSampling.cpp, so that splashes appear where puddles are seen.
#pragma color_keywords _Zt_WEATHER_SYSTEM_ON WET_WEATHER
#if defined(_Zt_WEATHER_SYSTEM_ON) && defined(WET_WEATHER) && !defined(_PREVIEW)
#define IS_WET
uniform sampler2D Zt_WEATHER_SYSTEM_MAP, Zt_WEATHER_SYSTEM_MASK;
uniform sampler2DArray Zt_WEATHER_SYSTEM_RIPPLES;
uniform vec4 Zt_WEATHER_SYSTEM_MAP_OFFSET, Zt_WEATHER_SYSTEM_MASK_OFFSET, Zt_WEATHER_SYSTEM_RIPPLES_OFFSET;
uniform vec4 Zt_WEATHER_SYSTEM_WEATHER_CONTROLS;        // x: rain
uniform vec4 Zt_WEATHER_SYSTEM_WATER_CONTROLS;          // puddles, the map's weight, widths of puddle and wetness edges
uniform vec4 Zt_WEATHER_SYSTEM_WATER_COLOR, Zt_WEATHER_SYSTEM_WATER_SPECULAR;

vec2 WeatherUv(vec3 position, vec4 tiling) { return (position.xz - tiling.zw) * tiling.xy; }

float WaterLevel(vec2 place) {
    vec4 water = Zt_WEATHER_SYSTEM_WATER_CONTROLS;
    float map = textureLod(Zt_WEATHER_SYSTEM_MAP, place, 0.0).r;
    return max(2.0 * map - 1.0, min(water.x, 0.8) * min(map * water.y, 1.0));
}

/// How wet a surface is that holds no puddles, 0..1.
float DampnessAt(float level, vec3 normal) {
    return clamp(level / max(Zt_WEATHER_SYSTEM_WATER_CONTROLS.w, 1e-3), 0.0, 1.0) * clamp(normal.y * 0.6 + 0.4, 0.0, 1.0);
}

/// x: how wet a surface is, y: how much it lies under a puddle; 0..1. `place`: in the map and in the mask.
vec2 Wetness(vec4 place, vec3 normal) {
    vec4 water = Zt_WEATHER_SYSTEM_WATER_CONTROLS;
    float mask = textureLod(Zt_WEATHER_SYSTEM_MASK, place.zw, 0.0).r;
    float height = min(mask + 5.0 - 5.0 * normal.y, 0.5);
    float level = WaterLevel(place.xy);
    float puddle = 1.0 - smoothstep(level - water.z, level * (1.0 + water.z) + 1e-4, height);
    return vec2(DampnessAt(level, normal), puddle);
}

/// The brightness of the rings that drops make, 0..1.
float Ripples(vec3 position) {
    float frames = float(textureSize(Zt_WEATHER_SYSTEM_RIPPLES, 0).z);
    vec3 uv = vec3(WeatherUv(position, Zt_WEATHER_SYSTEM_RIPPLES_OFFSET), floor(fract(Frame.time.x * 1.3) * frames));
    float near = clamp(1.5 - distance(position, Frame.eye.xyz) / 12.0, 0.0, 1.0);
    return textureLod(Zt_WEATHER_SYSTEM_RIPPLES, uv, 0.0).r * Zt_WEATHER_SYSTEM_WEATHER_CONTROLS.x * near;
}
#endif
