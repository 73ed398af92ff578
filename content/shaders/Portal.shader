// The surface of a portal: the picture of its view camera, laid out as on the screen, with a glow towards the rim.
#include "world.glsl"

uniform sampler2D _MainTex;
uniform float _HasView;        // 0 until a view has been rendered

VARYING vec4 v_Clip;
VARYING vec2 v_Place;          // on the disc, -1..1
VARYING vec3 v_Color;

#pragma pass Main
#pragma state cull=none
#ifdef VERTEX
void main() {
    gl_Position = v_Clip = Frame.viewProjection * vec4(PlacePoint().position, 1);
    v_Place = a_Position.xy * 2.0;
    v_Color = a_Tint.rgb;
}
#else
out vec4 o_Color;
void main() {
    float radius = length(v_Place);
    float ripple = sin(radius * 24.0 - Frame.time.x * 5.0) * smoothstep(0.75, 1.0, radius);
    vec3 view = texture(_MainTex, v_Clip.xy / v_Clip.w * 0.5 + 0.5 + ripple * 0.002).rgb;
    vec3 rim = Finish(v_Color, 1.0).rgb;
    o_Color = vec4(mix(mix(rim * 0.25, view, _HasView), rim, smoothstep(0.78, 1.0, radius) * (0.7 + 0.2 * ripple)), 1);
}
#endif
