// What the kernels of the signed-distance bake share. The records match SdfPrimitives.h and SDFCascadeVolume.h.
#include "distance.glsl"

struct Chunk { uvec4 dimensions, offset; };
struct Capsule { vec4 start, end; };
struct Box { vec4 center, size, rotation, up; };
struct Triangle { vec4 center, p0, p1, p2; };

BUFFER(_chunks) { readonly Chunk chunks[]; };
BUFFER(_sdfBuffer) { uint distances[]; };           // encoded, times LargestWord
BUFFER(_chunksPrimitives) { uint lists[]; };        // a count for each chunk, then the lists of the current kind
BUFFER(_spheres) { readonly vec4 spheres[]; };
BUFFER(_capsules) { readonly Capsule capsules[]; };
BUFFER(_boxes) { readonly Box boxes[]; };
BUFFER(_triangles) { readonly Triangle triangles[]; };

uniform int _chunkStart, _chunkCount, _primitivesOffset;
uniform int _spheresPerChunk, _capsulesPerChunk, _boxesPerChunk, _trianglesPerChunk;
uniform vec4 _cascadeData, _vSize, _hVSize;         // the volume's minimum corner, a voxel's size and half of that

const float LargestWord = 65535.0;

int ListStart(int chunk, int capacity) { return _primitivesOffset / 4 + chunk * capacity; }

/// This thread's voxel, counted from the volume's corner.
ivec3 VoxelOf(Chunk chunk) {
    uint i = gl_GlobalInvocationID.x;
    return ivec3(chunk.offset.xyz + uvec3(i % chunk.dimensions.x, i / chunk.dimensions.w, i / chunk.dimensions.x % chunk.dimensions.z));
}
uint WordOf(Chunk chunk) { return chunk.offset.w + gl_GlobalInvocationID.x; }

float SphereDistance(uint index, vec3 p) { return distance(p, spheres[index].xyz) - spheres[index].w; }

float SegmentDistance(vec3 p, vec3 a, vec3 b) {
    vec3 along = b - a;
    return distance(p, a + along * clamp(dot(p - a, along) / max(dot(along, along), 1e-8), 0.0, 1.0));
}

float CapsuleDistance(uint index, vec3 p) {
    Capsule capsule = capsules[index];
    return SegmentDistance(p, capsule.start.xyz, capsule.end.xyz) - capsule.start.w;
}

float BoxDistance(uint index, vec3 p) {
    vec3 angles = boxes[index].rotation.xyz, s = sin(angles), c = cos(angles);
    p -= boxes[index].center.xyz;
    p.xz = vec2(c.y * p.x - s.y * p.z, s.y * p.x + c.y * p.z);      // undo yaw, pitch and roll
    p.yz = vec2(c.x * p.y + s.x * p.z, c.x * p.z - s.x * p.y);
    p.xy = vec2(c.z * p.x + s.z * p.y, c.z * p.y - s.z * p.x);
    vec3 q = abs(p) - boxes[index].size.xyz;
    return length(max(q, 0.0)) + min(max(q.x, max(q.y, q.z)), 0.0);
}

/// Triangles have no inside: they count as a voxel thick.
float TriangleDistance(uint index, vec3 p) {
    vec3 a = triangles[index].p0.xyz, b = triangles[index].p1.xyz, c = triangles[index].p2.xyz, normal = cross(b - a, c - a);
    bool isAbove = dot(cross(b - a, p - a), normal) > 0.0 && dot(cross(c - b, p - b), normal) > 0.0 && dot(cross(a - c, p - c), normal) > 0.0;
    float toEdges = min(SegmentDistance(p, a, b), min(SegmentDistance(p, b, c), SegmentDistance(p, c, a)));
    return (isAbove ? abs(dot(p - a, normalize(normal))) : toEdges) - _hVSize.x;
}
