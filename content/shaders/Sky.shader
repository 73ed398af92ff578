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
        float shape = texture(_Clouds, place).r, sunward = texture(_Clouds, place + Frame.sunDirection.xz * 0.022).r;
        float edge = 1.125 - 0.75 * Frame.sky.z, blur = (0.125 + 0.25 * Frame.sky.z) * (0.45 + 0.55 * Frame.sky.z);
        float amount = smoothstep(edge - blur, edge + blur, shape) * smoothstep(0.02, 0.2, direction.y);
        // The side towards the sun is bright, thick parts are darker below.
        float shade = clamp((sunward - shape) * 2.0 + smoothstep(0.75, 1.0, shape) * 0.6, -0.25, 1.0);
        vec3 lit = Frame.sunColor.rgb * (0.68 - 0.5 * shade) + Frame.ambientTop.rgb * 0.9;
        color = mix(color, lit, amount * 0.9);
    }
    o_Color = Finish(color, 1.0);
}
#endif
