// The points of meshes, placed, skinned and coloured. Every shader that draws meshes starts with this.
#pragma keywords SKINNED TEXTURED
#include "finish.glsl"
#include "instance.glsl"

#ifdef VERTEX
layout(location = 0) in vec3 a_Position;
layout(location = 1) in vec4 a_Normal;
layout(location = 2) in vec4 a_Color;       // as on the screen
layout(location = 3) in vec2 a_Uv;
#ifdef SKINNED
layout(location = 4) in uvec4 a_Bones;
layout(location = 5) in vec4 a_Weights;
uniform highp sampler2D _Bones;             // three rows of a matrix for each bone
#endif
layout(location = 8) in vec4 a_Row0;        // of the object's matrix
layout(location = 9) in vec4 a_Row1;
layout(location = 10) in vec4 a_Row2;
layout(location = 11) in vec4 a_Tint;       // the material's colour, linear
layout(location = 12) in uvec4 a_Object;    // x: first bone, or whether it is a figure, y and z: its lights, w: the renderer's own number

struct Placed {
    vec3 position;
    vec3 normal;
};

Placed PlacePoint(vec3 position, vec3 normal) {
    Placed placed;
#ifdef SKINNED
    vec4 r0 = vec4(0), r1 = vec4(0), r2 = vec4(0);
    for (int i = 0; i < 4; ++i) {
        if (a_Weights[i] == 0.0) continue;
        int bone = int(a_Object.x) + int(a_Bones[i]);
        ivec2 texel = ivec2((bone & 255) * 3, bone >> 8);
        r0 += a_Weights[i] * texelFetch(_Bones, texel, 0);
        r1 += a_Weights[i] * texelFetch(_Bones, texel + ivec2(1, 0), 0);
        r2 += a_Weights[i] * texelFetch(_Bones, texel + ivec2(2, 0), 0);
    }
#else
    vec4 r0 = a_Row0, r1 = a_Row1, r2 = a_Row2;
#endif
    vec4 p = vec4(position, 1);
    placed.position = vec3(dot(r0, p), dot(r1, p), dot(r2, p));
    // Right for uneven scales too: the cofactors turn normals as the inverse would.
    placed.normal = vec3(dot(cross(r1.xyz, r2.xyz), normal), dot(cross(r2.xyz, r0.xyz), normal), dot(cross(r0.xyz, r1.xyz), normal));
    float side = dot(r0.xyz, cross(r1.xyz, r2.xyz)) < 0.0 ? -1.0 : 1.0;    // mirrored ones turn inside out
    placed.normal *= side * inversesqrt(max(dot(placed.normal, placed.normal), 1e-30));
    return placed;
}

Placed PlacePoint() { return PlacePoint(a_Position, a_Normal.xyz); }
vec4 PointColor() { return vec4(a_Color.rgb * a_Color.rgb, a_Color.a) * a_Tint; }
#endif
