// Where the sun's shadows fall. The vertex shader calls PlaceInShadows, the fragment shader SunLight.
#pragma color_keywords SHADOWS SOFT_SHADOWS DISTANT
#ifdef SHADOWS
VARYING vec4 v_Far;             // places in the far layer of the shadow map, with its number, and in the near one
#ifndef DISTANT
VARYING vec3 v_Near;
#endif

#ifdef VERTEX
void PlaceInShadows(vec3 position, vec3 normal) {
    // Aside along the normal: surfaces must not shade themselves.
    float aside = 1.8 - 1.5 * clamp(dot(normal, Frame.sunDirection.xyz), 0.0, 1.0);
    v_Far = vec4((Frame.shadowFar * vec4(position + normal * (aside * Frame.shadowTexels.y), 1)).xyz, Frame.shadowTexels.z).xywz;
#ifndef DISTANT
    v_Near = (Frame.shadowNear * vec4(position + normal * (aside * Frame.shadowTexels.x), 1)).xyz;
#endif
}
#else
uniform highp sampler2DArrayShadow _ShadowMap;

/// 1 in the sun, 0 in shadow. `depth`: 1 where near shadows end; `texel`: the size of one in the map.
float SunLight(float depth, float texel) {
#ifdef DISTANT
    return texture(_ShadowMap, v_Far);
#else
    vec4 place = depth < 1.0 ? vec4(v_Near.xy, 0.0, v_Near.z) : v_Far;
#ifdef SOFT_SHADOWS
    // Nine texels, softly weighted, with four reads between them.
    vec2 at = place.xy / texel + 0.5, corner = floor(at), part = at - corner;
    vec2 w0 = 3.0 - 2.0 * part, w1 = 1.0 + 2.0 * part;
    vec2 p0 = (corner + (2.0 - part) / w0 - 1.5) * texel, p1 = (corner + part / w1 + 0.5) * texel;
    return (w0.x * w0.y * texture(_ShadowMap, vec4(p0, place.zw)) + w1.x * w0.y * texture(_ShadowMap, vec4(p1.x, p0.y, place.zw))
          + w0.x * w1.y * texture(_ShadowMap, vec4(p0.x, p1.y, place.zw)) + w1.x * w1.y * texture(_ShadowMap, vec4(p1, place.zw))) / 16.0;
#else
    return texture(_ShadowMap, place);
#endif
#endif
}
#endif
#endif
