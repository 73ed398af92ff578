// The hero in another suit: the three colours of his own are replaced. All colours are as on the screen.
#include "surface.glsl"
uniform vec4 _OwnCloth, _OwnSides, _OwnTrim;
uniform vec4 _Cloth, _Sides, _Trim;

#ifdef VERTEX
vec4 SuitColor() {
    const float same = 0.09;
    vec3 color = a_Color.rgb;
    if (distance(a_Color.rgb, _OwnCloth.rgb) < same) color = _Cloth.rgb;
    if (distance(a_Color.rgb, _OwnSides.rgb) < same) color = _Sides.rgb;
    if (distance(a_Color.rgb, _OwnTrim.rgb) < same) color = _Trim.rgb;
    return vec4(color * color, a_Color.a) * a_Tint;
}
#define PointColor SuitColor
#endif

#pragma pass Main
#include "surface_main.glsl"

#pragma pass Shadow
#include "solid_shadow.glsl"
