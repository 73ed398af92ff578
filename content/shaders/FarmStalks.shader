// The grass and wheat of a plot. Each instance carries its kind (0 wheat, 1 grass), height and spoil.
#include "world.glsl"
#include "details.glsl"

#pragma pass Main
#pragma state cull=none
#include "lighting.glsl"
#ifdef VERTEX
uniform sampler2D _TrailMap;
uniform vec4 _TrailArea; // the corner of the plot that has the trail, and one over its size; zero without one
void main() {
    ivec4 data = DetailData();
    float grown = max(intBitsToFloat(data.y), 0.0), spoil = intBitsToFloat(data.w);
    vec3 local = a_Position * vec3(step(0.01, grown), grown * (data.x == 0 ? 1.15 : 0.75), step(0.01, grown));
    mat4x3 toWorld = DetailMatrix();
    vec2 uv = (toWorld[3].xz - _TrailArea.xy) * _TrailArea.zw;
    vec3 trail = uv == clamp(uv, 0.001, 1.0) ? textureLod(_TrailMap, uv, 0.0).rgb : vec3(0.5, 0.5, 1);
    vec3 position = toWorld * vec4(local * vec3(1, mix(0.3, 1.0, trail.b), 1), 1);
    position.xz += local.y * (trail.rg * 2.0 - 1.0 + 0.08 * sin(Frame.time.x * 1.7 + position.x * 0.6 + position.z * 0.4));
    vec3 green = vec3(0.46, 0.7, 0.3), wheat = mix(green, vec3(0.98, 0.8, 0.36), grown * grown);
    // In flower, so that the last tufts stand out from the mown ground.
    vec3 grass = mix(green, vec3(0.95, 0.9, 0.72), 0.8 * a_Position.y * grown);
    vec3 color = a_Color.rgb * a_Color.rgb * ToLight(mix(data.x == 0 ? wheat : grass, vec3(0.42, 0.33, 0.25), spoil));
    LightVertex(position, vec3(0, 1, 0), color, vec3(0), uvec2(0xffffffffu));
    gl_Position = Frame.viewProjection * vec4(position, 1);
}
#else
out vec4 o_Color;
void main() { o_Color = FinishLit(LitColor(vec3(1)), 1.0); }
#endif
