// Behind everything: a gradient, the sun and soft clouds.
#pragma queue 2490
#pragma pass Main
#pragma state cull=none depthwrite=off
#include "sky.glsl"
VARYING vec3 v_Direction;
#ifdef VERTEX
void main() {
    vec2 corner = vec2(gl_VertexID == 1 ? 3 : -1, gl_VertexID == 2 ? 3 : -1);
    gl_Position = vec4(corner, 1, 1);
    vec4 far = Frame.fromClip * vec4(corner, 1, 1), near = Frame.fromClip * vec4(corner, -1, 1);
    v_Direction = Frame.eye.w > 0.5 ? far.xyz / far.w - Frame.eye.xyz : Frame.forward.xyz;
}
#else
uniform sampler2D _Clouds;
out vec4 o_Color;
void main() {
    vec3 direction = normalize(v_Direction);
    vec3 color = SkyColor(direction);
    float sun = dot(direction, Frame.sunDirection.xyz);
    color += Frame.sunColor.rgb * (smoothstep(1.0 - Frame.sky.x, 1.0 - Frame.sky.x * 0.6, sun) * 12.0);
    if (Frame.sky.z > 0.0 && direction.y > 0.02) {
        vec2 place = direction.xz / (direction.y + 0.12) * 0.17 + Frame.time.x * 0.0006;
        float shape = texture(_Clouds, place).r;
        float amount = smoothstep(1.0 - Frame.sky.z, 1.25 - Frame.sky.z * 0.5, shape) * smoothstep(0.02, 0.2, direction.y);
        // Thick parts are darker below.
        vec3 lit = Frame.sunColor.rgb * (1.15 - 0.45 * smoothstep(0.8, 1.0, shape)) + Frame.ambientTop.rgb * 0.9;
        color = mix(color, lit, amount * 0.9);
    }
    o_Color = Finish(color, 1.0);
}
#endif
