// Behind everything: a gradient, the sun and soft clouds.
#pragma keywords STARS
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
#ifdef STARS
    float night = clamp(1.2 - 12.0 * Frame.skyTop.g, 0.0, 1.0);
    if (direction.y > 0.0) {                                        // one star in a few cells of a grid around the eye
        vec3 at = direction * 70.0, cell = floor(at);
        vec3 chance = fract(sin(vec3(dot(cell, vec3(12.9, 78.2, 37.7)), dot(cell, vec3(39.3, 11.1, 83.1)), dot(cell, vec3(73.2, 52.2, 9.1)))) * 43758.5);
        float near = length(at - cell - 0.25 - 0.5 * chance);
        color += vec3(0.75, 0.85, 1.0) * (night * step(0.82, chance.x) * smoothstep(0.10 + 0.06 * chance.y, 0.02, near) * (0.3 + chance.z) * smoothstep(0.0, 0.35, direction.y));
    }
#endif
    if (Frame.sky.z > 0.0 && direction.y > 0.02) {
        vec2 place = direction.xz / (direction.y + 0.12) * 0.17 + Frame.time.x * 0.0006;
        float shape = texture(_Clouds, place).r, sunward = texture(_Clouds, place + Frame.sunDirection.xz * 0.022).r;
        float edge = 1.125 - 0.75 * Frame.sky.z, blur = (0.125 + 0.25 * Frame.sky.z) * (0.2 + 0.8 * Frame.sky.z * Frame.sky.z);
        float amount = smoothstep(edge - blur, edge + blur, shape) * smoothstep(0.02, 0.2, direction.y);
        // The side towards the sun is bright, thick parts are darker below.
        float shade = clamp((sunward - shape) * 2.0 + smoothstep(0.75, 1.0, shape) * 0.6, -0.25, 1.0);
        vec3 lit = Frame.sunColor.rgb * (0.68 - 0.5 * shade) + Frame.ambientTop.rgb * 0.9;
        color = mix(color, lit, amount * 0.9);
    }
    // Where the clip plane opens a house, it leaves out the ground below it, too: pavement in the shade or by lamplight.
    if (Frame.grading2.z > 0.0) {
        vec3 light = Frame.ambientTop.rgb + vec3(0.42, 0.34, 0.26) * clamp(1.2 - 12.0 * Frame.skyTop.g, 0.0, 1.0);
        color = mix(color, ToLight(vec3(0.58, 0.59, 0.60)) * light, smoothstep(0.03, 0.12, -direction.y));
    }
    o_Color = Finish(color, 1.0);
}
#endif
