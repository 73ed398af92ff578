// The chunks of generated buildings, for vertex shaders: from buffers, or from textures where those cannot be read.
#pragma keywords VELMO_TEXTURE_INDIRECT_DRAW_ARGS
#include "world.glsl"

#ifdef VERTEX
invariant gl_Position;                      // the depth pre-pass and the main pass must agree
#ifdef VELMO_TEXTURE_INDIRECT_DRAW_ARGS
uniform highp isampler2D zt_InstancesArgsTexture;
uniform highp isampler2D zt_TypesArgsTexture;
int InstanceWord(int i) { return texelFetch(zt_InstancesArgsTexture, ivec2(i % 2187, i / 2187), 0).x; }
int TypeWord(int i) { return texelFetch(zt_TypesArgsTexture, ivec2(i, 0), 0).x; }
#else
BUFFER(zt_InstancesArgs) { readonly int instanceWords[]; };
BUFFER(zt_TypesArgs) { readonly int typeWords[]; };
int InstanceWord(int i) { return instanceWords[i]; }
int TypeWord(int i) { return typeWords[i]; }
#endif

vec3 InstanceVector(int i) { return intBitsToFloat(ivec3(InstanceWord(i), InstanceWord(i + 1), InstanceWord(i + 2))); }
vec2 TypePair(int i) { return intBitsToFloat(ivec2(TypeWord(i), TypeWord(i + 1))); }
vec3 TypeColor(int i) { return vec3(TypePair(i), intBitsToFloat(TypeWord(i + 2))); }

struct Chunk {
    int first;                              // its first word
    vec3 p0, p1, p2, p3, normal;            // the generator gives all corners one normal
    vec3 position;                          // of this vertex
};

Chunk PlaceInChunk() {
    Chunk c;
    c.first = (InstanceId() + int(a_Object.w) * int(a_Uv.x)) * 27;
    c.p0 = InstanceVector(c.first), c.p1 = InstanceVector(c.first + 3);
    c.p2 = InstanceVector(c.first + 6), c.p3 = InstanceVector(c.first + 9);
    c.normal = InstanceVector(c.first + 12);
    c.position = mix(mix(c.p0, c.p1, a_Position.x), mix(c.p2, c.p3, a_Position.x), a_Position.y) - c.normal * (5.0 * a_Position.z);
    return c;
}
#endif
