#include "frame.glsl"

/// The colour of the sky in a direction, without the sun's disc.
vec3 SkyColor(vec3 direction) {
    float up = direction.y;
    vec3 color = mix(Frame.skyHorizon.rgb, Frame.skyTop.rgb, sqrt(clamp(up, 0.0, 1.0)));
    color = mix(color, Frame.skyBottom.rgb, clamp(-up * 4.0, 0.0, 1.0));
    float near = max(dot(direction, Frame.sunDirection.xyz), 0.0);
    near *= near;
    near *= near;
    return color + Frame.sunColor.rgb * (Frame.sky.y * near * near);
}

/// What lies far away fades into the sky behind it.
vec3 ApplyFog(vec3 color, vec3 position) {
    vec3 way = position - Frame.eye.xyz;
    float distance = length(way);
    float amount = 1.0 - exp2(-max(distance - Frame.fog.y, 0.0) * Frame.fog.x);
    amount *= Frame.fog.z;
    way.y = max(way.y, 0.0);
    return mix(color, SkyColor(way / max(distance, 0.001)), amount);
}
