#include "finish.glsl"

/// The colour of the sky in a direction, without the sun's disc.
vec3 SkyColor(vec3 direction) {
    float up = direction.y;
    vec3 color = up > 0.0 ? mix(Frame.skyHorizon.rgb, Frame.skyTop.rgb, sqrt(up)) : mix(Frame.skyHorizon.rgb, Frame.skyBottom.rgb, min(-up * 4.0, 1.0));
    float near = max(dot(direction, Frame.sunDirection.xyz), 0.0);
    near *= near;
    near *= near;
    return color + Frame.sunColor.rgb * (Frame.sky.y * 1.4 * near * near);
}

/// 0 up to five sixths of the way to the far plane, 1 there.
float FarFade(float away) { return clamp(away * Frame.fog.w * 6.0 - 5.0, 0.0, 1.0); }

/// What lies far away fades into the sky behind it. `haze` is that sky's colour, found for each point of a mesh.
vec3 HazeColor(vec3 position) {
    vec3 way = position - Frame.eye.xyz;
    way.y = mix(abs(way.y) * 0.3, way.y, FarFade(length(way)));
    // By night the sky is brighter than what stands before it, or towers would be windows without walls.
    float shade = clamp(0.75 - 3.0 * Frame.skyHorizon.g, 0.0, 0.5) * (1.0 - FarFade(length(position - Frame.eye.xyz)));
    return SkyColor(way * inversesqrt(dot(way, way) + 1e-4)) * (1.0 - shade);
}

/// The part of a light that the fog lets through, so many metres away.
float FogThrough(float away) {
    float thick = max(away - Frame.fog.y, 0.0) * Frame.fog.x;
    return (1.0 - Frame.fog.z + Frame.fog.z / (1.0 + thick * (1.0 + thick))) * (1.0 - FarFade(away));
}

vec3 ApplyFog(vec3 color, vec3 position, vec3 haze) { return mix(haze, color, FogThrough(distance(position, Frame.eye.xyz))); }
vec3 ApplyFog(vec3 color, vec3 position) { return ApplyFog(color, position, HazeColor(position)); }

/// The sky as glass mirrors it, behind the fog. w: how much of it covers what lies behind the glass.
vec4 GlassMirror(vec3 position, vec3 normal) {
    vec3 view = ViewDirection(position), way = reflect(view, normal);
    float grazing = 1.0 - clamp(-dot(normal, view), 0.0, 1.0);
    grazing *= grazing;
    // Opposite houses hide it near the horizon.
    vec3 sky = mix(Frame.skyHorizon.rgb * vec3(0.34, 0.40, 0.46), SkyColor(way), smoothstep(0.02, 0.3, way.y));
    return vec4(ApplyFog(sky, position), 0.24 + 0.7 * grazing * grazing);
}
