// The ground: a texture, laid over the world by position, breaks up its colours. The vertex colour's alpha picks a channel:
// three quarters red (slabs), half green (lawns and soil), a quarter blue (asphalt), nothing alpha (yards), all of it none.
#pragma queue 2010              // after the houses, which hide much of it
#include "world.glsl"

#pragma pass Main
#define HAS_PUDDLES
#include "lighting.glsl"
uniform sampler2D _Pattern;
uniform float _PatternSize;     // metres
VARYING vec2 v_Place;           // in the texture
VARYING vec4 v_Channel;
#ifdef VERTEX
void main() {
    Placed placed = PlacePoint();
    LightVertex(placed.position, placed.normal, PointColor().rgb, vec3(0), a_Object.yz);
    v_Place = placed.position.xz / _PatternSize;
    v_Channel = vec4(lessThan(abs(a_Color.a - vec4(0.75, 0.5, 0.25, 0)), vec4(0.1))) * vec4(1, 1, 1, 2) * step(0.4, placed.normal.y);
    gl_Position = Frame.viewProjection * vec4(placed.position, 1);
}
#else
out vec4 o_Color;
void main() {
#ifdef DISTANT
    const float pattern = 0.0;                                  // too fine to be seen
#else
    float pattern = dot(texture(_Pattern, v_Place) - 0.5, v_Channel);
#endif
    float field = texture(_Pattern, v_Place * 0.131).g - 0.5;   // meadows of 50 m, drier or lusher, and worn concrete
    o_Color = FinishLit(LitColor(1.0 + 0.3 * pattern + field * (v_Channel.y * vec3(0.6, 0.2, -0.1) + v_Channel.w * vec3(0.13, 0.12, 0.09))), 1.0);
}
#endif

#pragma pass Shadow
#include "solid_shadow.glsl"
