// The ground: a texture, laid over the world by position, breaks up its colours. The vertex colour's alpha picks a channel:
// three quarters red (slabs), half green (lawns and soil), a quarter blue (asphalt), nothing alpha (yards), all of it none.
#pragma queue 2010              // after the houses, which hide much of it
#include "world.glsl"

#pragma pass Main
#define HAS_PUDDLES
#include "lighting.glsl"
uniform sampler2D _Pattern;
uniform vec4 _PatternSizes;     // metres after which each channel repeats
VARYING vec4 v_Place;           // in the texture, near and far apart
VARYING vec4 v_Channel;
#ifdef VERTEX
void main() {
    Placed placed = PlacePoint();
    LightVertex(placed.position, placed.normal, PointColor().rgb, vec3(0), a_Object.yz);
    vec4 channel = vec4(lessThan(abs(a_Color.a - vec4(0.75, 0.5, 0.25, 0)), vec4(0.1)));
    v_Place = placed.position.xzxz * vec4(vec2(1.0 / max(dot(channel, _PatternSizes), 1.0)), vec2(0.005));
    v_Channel = channel * step(0.4, placed.normal.y);
    gl_Position = Frame.viewProjection * vec4(placed.position, 1);
}
#else
out vec4 o_Color;
void main() {
#ifdef DISTANT
    const float pattern = 0.0;                                  // too fine to be seen
#else
    float pattern = dot(texture(_Pattern, v_Place.xy) - 0.5, v_Channel);
#endif
    float field = texture(_Pattern, v_Place.zw, 3.0).g - 0.5;   // meadows of 50 m, drier or lusher, and worn concrete
    o_Color = FinishLit(LitColor(1.0 + 0.6 * pattern + field * (v_Channel.y * vec3(0.7, 0.45, 0.25) + v_Channel.w * vec3(0.6, 0.56, 0.42))), 1.0);
}
#endif

#pragma pass Shadow
#include "solid_shadow.glsl"
