// The instances of a details renderer, for vertex shaders. Include it after world.glsl.
#pragma keywords VELMO_TEXTURE_INDIRECT_DRAW_ARGS
#ifdef VERTEX
#ifdef VELMO_TEXTURE_INDIRECT_DRAW_ARGS
uniform highp sampler2D DRS_MATRICES_ATLAS;
uniform highp isampler2D DRS_DATAS_ATLAS;
vec4 DetailMatrixVector(int i) { return texelFetch(DRS_MATRICES_ATLAS, ivec2(i & 1023, i >> 10), 0); }
/// x: arrayID; yzw: the custom words, of which intBitsToFloat makes floats.
ivec4 DetailData() { return texelFetch(DRS_DATAS_ATLAS, ivec2(InstanceId() & 1023, InstanceId() >> 10), 0); }
#else
BUFFER(DRS_MATRICES) { readonly vec4 detailMatrices[]; };
BUFFER(DRS_DATAS) { readonly ivec4 detailDatas[]; };
vec4 DetailMatrixVector(int i) { return detailMatrices[i]; }
ivec4 DetailData() { return detailDatas[InstanceId()]; }
#endif

/// From the mesh into the world.
mat4x3 DetailMatrix() {
    int first = InstanceId() * 6;
    vec4 a = DetailMatrixVector(first), b = DetailMatrixVector(first + 1), c = DetailMatrixVector(first + 2);
    return mat4x3(a.xyz, vec3(a.w, b.xy), vec3(b.zw, c.x), c.yzw);
}
#endif
