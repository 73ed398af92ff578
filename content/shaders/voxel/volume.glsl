// The volume textures of the voxel lighting: 3D textures, or 2D arrays on devices that cannot write those.
#pragma keywords _Zt_LIGHTSMAP_ATLAS
#ifdef _Zt_LIGHTSMAP_ATLAS
#define VOLUME_SAMPLER sampler2DArray
/// Arrays do not filter between their layers.
vec4 SampleVolume(sampler2DArray volume, vec3 uvw, float layers) {
    float layer = uvw.z * layers - 0.5, below = floor(layer);
    return mix(textureLod(volume, vec3(uvw.xy, below), 0.0), textureLod(volume, vec3(uvw.xy, below + 1.0), 0.0), layer - below);
}
#define SDF_ATLAS SDF_Cascades2DArray
#define OCCLUSION_ATLAS Occlusion_CascadesRT2DArray
#define LIGHT_VOLUME view_lightsGpuVolumeRT2DArray
#define LIGHT_DIRECTION_VOLUME view_lightsDirGpuVolumeRT2DArray
#else
#define VOLUME_SAMPLER sampler3D
vec4 SampleVolume(sampler3D volume, vec3 uvw, float layers) { return textureLod(volume, uvw, 0.0); }
#define SDF_ATLAS SDF_Cascades3D
#define OCCLUSION_ATLAS Occlusion_CascadesRT3D
#define LIGHT_VOLUME view_lightsGpuVolumeRT3D
#define LIGHT_DIRECTION_VOLUME view_lightsDirGpuVolumeRT3D
#endif

const float CascadeEdge = 32.0;         // cells
const float BrightestLight = 4.0;       // the light volume stores the square root of its fraction of this

/// The finest of the allowed cascades that holds a point, as a one among zeros; all zeros outside them.
/// Row c of `cascades` is the centre and half edge of cascade c.
vec4 PickCascade(mat4 cascades, vec3 position, vec4 allowed) {
    vec4 reach = max(max(abs(cascades[0] - position.x), abs(cascades[1] - position.y)), abs(cascades[2] - position.z));
    vec4 inside = vec4(lessThan(reach, cascades[3] * 0.9)) * allowed, outside = 1.0 - inside;
    return inside * vec4(1.0, outside.x, outside.x * outside.y, outside.x * outside.y * outside.z);
}

/// Where a point lies in an atlas of two by two cascades.
vec3 AtlasCoordinates(vec4 pick, vec4 cascade, vec3 position) {
    vec3 local = clamp((position - cascade.xyz) * (0.5 / max(cascade.w, 1e-3)) + 0.5, 0.5 / CascadeEdge, 1.0 - 0.5 / CascadeEdge);
    return vec3((local.xy + vec2(pick.y, pick.z) + pick.w) * 0.5, local.z);
}

/// The cell with this index, x running fastest.
ivec3 CellOf(int index, ivec3 size) { return ivec3(index % size.x, index / size.x % size.y, index / (size.x * size.y)); }
