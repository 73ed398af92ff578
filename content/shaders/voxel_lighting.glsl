// How materials read the voxel lighting. Previews stand outside the world and get none of it.
#pragma color_keywords _Zt_SKYOCCLUSION_ON _Zt_LIGHTSMAP_ON LIGHT_VOLUME_LIT DN_SHADER_QUALITY_HIGH _PREVIEW
#include "voxel/volume.glsl"

#if defined(_Zt_SKYOCCLUSION_ON) && !defined(_PREVIEW)
#define HAS_SKY_OCCLUSION
uniform VOLUME_SAMPLER OCCLUSION_ATLAS;
uniform mat4 MATRIX_Occlusion_Cascades;
uniform vec4 occlusionSettings;         // the ranges that sky and sun are stretched from

/// xy: the cascade's values; z: their weight, which falls to 0 at its border.
vec3 SampleCascade(vec4 pick, vec3 position, vec3 normal) {
    vec4 cascade = pick * MATRIX_Occlusion_Cascades;
    vec3 reach = abs(position - cascade.xyz);
    float weight = clamp(3.6 - 4.0 * max(reach.x, max(reach.y, reach.z)) / max(cascade.w, 1e-3), 0.0, 1.0);
    position += normal * (cascade.w / CascadeEdge);
    return vec3(SampleVolume(OCCLUSION_ATLAS, AtlasCoordinates(pick, cascade, position), CascadeEdge).rg, weight);
}

/// x: how much of the sky a surface sees, y: how much of the sun; 0..1.
vec2 SkyAndSun(vec3 position, vec3 normal) {
    vec4 pick = PickCascade(MATRIX_Occlusion_Cascades, position, vec4(1));
    vec3 fine = SampleCascade(pick, position, normal);
#ifdef DN_SHADER_QUALITY_HIGH
    vec3 coarse = SampleCascade(vec4(0, pick.xyz), position, normal);
    vec2 seen = mix(mix(vec2(1), coarse.xy, coarse.z), fine.xy, fine.z);
#else
    vec2 seen = mix(vec2(1), fine.xy, max(fine.z, pick.x + pick.y + pick.z));
#endif
    return clamp((seen - occlusionSettings.xz) / max(occlusionSettings.yw - occlusionSettings.xz, 1e-3), 0.0, 1.0);
}

/// Of the cascade that reaches as far as near shadows do, for vertices: where a point lies in it, 0..1.
vec3 OcclusionPlace(vec3 position, vec3 normal) {
    vec4 cascade = vec4(0, 1, 0, 0) * MATRIX_Occlusion_Cascades;
    return (position + normal * (cascade.w / CascadeEdge) - cascade.xyz) * (0.5 / max(cascade.w, 1e-3)) + 0.5;
}

/// From there to another point, so many metres away.
vec3 OcclusionStep(vec3 way) { return way * (0.5 / max((vec4(0, 1, 0, 0) * MATRIX_Occlusion_Cascades).w, 1e-3)); }

/// What the stored values are stretched by: the least, and one divided by their range.
vec2 OcclusionStretch() { return vec2(occlusionSettings.x, 1.0 / (occlusionSettings.y - occlusionSettings.x)); }

/// How much of the sky is seen from such a place, 0..1.
float SkyAt(vec3 place, vec2 stretch) {
    vec3 reach = abs(place - 0.5);
    float weight = clamp(3.6 - 8.0 * max(reach.x, max(reach.y, reach.z)), 0.0, 1.0);
    place = clamp(place, 0.5 / CascadeEdge, 1.0 - 0.5 / CascadeEdge);
    float seen = SampleVolume(OCCLUSION_ATLAS, vec3(place.x * 0.5 + 0.5, place.y * 0.5, place.z), CascadeEdge).r;
    return mix(1.0, clamp((seen - stretch.x) * stretch.y, 0.0, 1.0), weight);
}
#endif

#if defined(_Zt_LIGHTSMAP_ON) && defined(LIGHT_VOLUME_LIT) && !defined(_PREVIEW)
#define HAS_LIGHT_VOLUME
uniform VOLUME_SAMPLER LIGHT_VOLUME, LIGHT_DIRECTION_VOLUME;
uniform mat4 MATRIX_VoxelLights_viewMatrix, MATRIX_VoxelLights_projectionMatrix;
uniform vec4 voxelLights_dimensions;
uniform float _lights_near, _lights_far;

/// Where a surface lies in the volume's view; x and y at its edges are as large as z. Vertices can find it for their pixels.
vec3 LampPlace(vec3 position, vec3 normal) {
    vec3 view = (MATRIX_VoxelLights_viewMatrix * vec4(position + normal * 0.4, 1)).xyz;
    return vec3(view.xy * vec2(MATRIX_VoxelLights_projectionMatrix[0].x, MATRIX_VoxelLights_projectionMatrix[1].y), view.z);
}

/// From there to another point, so many metres away.
vec3 LampStep(vec3 way) {
    vec3 view = mat3(MATRIX_VoxelLights_viewMatrix) * way;
    return vec3(view.xy * vec2(MATRIX_VoxelLights_projectionMatrix[0].x, MATRIX_VoxelLights_projectionMatrix[1].y), view.z);
}

/// The part of it that reaches such a surface: most lamps hang above.
float LampFacing(vec3 normal) { return BrightestLight * (0.55 + 0.3 * normal.y); }

/// Pale pavement right below a lamp keeps its colour: the brightest light is compressed.
const float LampShoulder = 1.0;
vec3 StoredLight(vec3 place, out vec3 uvw) {
    vec2 device = place.xy / max(place.z, 0.1);
    uvw = vec3(device * 0.5 + 0.5, sqrt(max(place.z - _lights_near, 0.0) / (_lights_far - _lights_near)));
    float inside = clamp(min(5.0 - 4.0 * max(abs(device.x), abs(device.y)), 8.0 - 8.0 * uvw.z), 0.0, 1.0);
    vec3 stored = SampleVolume(LIGHT_VOLUME, uvw, voxelLights_dimensions.z).rgb;
    vec3 light = stored * stored;
    return light * (inside / (1.0 + LampShoulder * max(light.r, max(light.g, light.b))));
}

/// The light of all voxel lights on a surface in such a place.
vec3 VolumeLight(vec3 place, vec3 normal) {
    vec3 uvw, stored = StoredLight(place, uvw);
#ifdef DN_SHADER_QUALITY_HIGH
    vec3 direction = SampleVolume(LIGHT_DIRECTION_VOLUME, uvw, voxelLights_dimensions.z).xyz * 2.0 - 1.0;
    return stored * (BrightestLight * clamp(dot(normal, direction) * 0.6 + 0.45, 0.0, 1.0));
#else
    return stored * LampFacing(normal);
#endif
}
#endif
