// The walls and roofs of houses: a texture, laid along them, breaks up their colours, and walls are darker towards the ground.
#include "world.glsl"

#pragma pass Main
#include "lighting.glsl"
uniform sampler2D _Pattern;
uniform float _PatternSize;     // metres
VARYING vec4 v_Place;           // in the texture; z: how much it shows; w: metres above the house's foot
#ifdef VERTEX
void main() {
    Placed placed = PlacePoint();
    vec3 normal = placed.normal;
    LightVertex(placed.position, normal, PointColor().rgb, vec3(0), a_Object.yz);
    bool isRoof = abs(normal.y) > 0.3;
    vec2 place = isRoof ? placed.position.xz : vec2(dot(placed.position.xz, vec2(-normal.z, normal.x)), placed.position.y);
    v_Place = vec4(place / _PatternSize, isRoof ? 0.7 : 1.0, a_Position.y);
    gl_Position = Frame.viewProjection * vec4(placed.position, 1);
}
#else
out vec4 o_Color;
void main() {
#ifdef DISTANT
    o_Color = FinishLit(LitColor(vec3(0.89)), 1.0);
#else
    float foot = clamp(1.0 - v_Place.w * 0.6, 0.0, 1.0);
    float pattern = (texture(_Pattern, v_Place.xy).r - 0.5) * v_Place.z;
    // From near one sees the plaster itself, and that no wall is quite clean.
    float grain = (0.36 * texture(_Pattern, v_Place.xy * 4.0).g + 0.32 * texture(_Pattern, v_Place.xy * 0.3).g - 0.34) * v_Place.z * clamp(1.3 - 1.6 * v_Sun.w, 0.0, 1.0);
    o_Color = FinishLit(LitColor(vec3((0.89 + 1.3 * pattern + grain) * (1.0 - 0.25 * foot * foot))), 1.0);
#endif
}
#endif

#pragma pass Shadow
#include "solid_shadow.glsl"
