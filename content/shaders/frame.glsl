// What every shader knows about the camera, the time and the light around. Colours here are linear light.
layout(std140) uniform FrameBlock {
    mat4 viewProjection;
    mat4 view;
    mat4 fromClip;          // back to the world
    vec4 eye;               // w: 1 for perspective, 0 for parallel views
    vec4 forward;
    vec4 sunDirection;      // towards the sun
    vec4 sunColor;
    vec4 ambientTop, ambientSide, ambientBottom;
    vec4 skyTop, skyHorizon, skyBottom;
    vec4 sky;               // x: size of the sun, y: strength of its glow, z: clouds 0..1
    vec4 fog;               // x: density, y: start in metres, z: most of it 0..1, w: how fast it thins with height
    vec4 time;              // x: seconds, y: unscaled seconds, z: frame length
    vec4 screen;            // pixels, and one divided by them
    vec4 output_;           // x: exposure, y: 1 when colours are finished here, z: saturation, w: contrast
    vec4 tint;
    mat4 shadows[3];        // world to a place in the shadow map
    vec4 shadowEnds;        // distance where each cascade ends; w: where shadows have faded
    vec4 shadowTexels;      // metres across one texel of each cascade
    vec4 shadow;            // x: strength, y: samples, z and w: size of one texel in the map
} Frame;

/// From the eye towards a point.
vec3 ViewDirection(vec3 position) { return Frame.eye.w > 0.5 ? normalize(position - Frame.eye.xyz) : Frame.forward.xyz; }

vec3 ToLinear(vec3 c) { return c * (c * (c * 0.305306011 + 0.682171111) + 0.012522878); }
vec3 ToScreen(vec3 c) { return max(1.055 * pow(max(c, vec3(0)), vec3(0.4166667)) - 0.055, vec3(0)); }

/// Light to screen colours: whites roll off softly and keep their hue.
vec3 ToneMap(vec3 c) {
    c *= Frame.output_.x * Frame.tint.rgb;
    float peak = max(c.r, max(c.g, c.b));
    const float start = 0.72;
    if (peak > start) {
        float mapped = 1.0 - (1.0 - start) * (1.0 - start) / (peak + 1.0 - 2.0 * start);
        c = mix(c * (mapped / peak), vec3(mapped), 1.0 - 1.0 / (0.12 * (peak - mapped) + 1.0));
    }
    c = ToScreen(c);
    c = mix(vec3(dot(c, vec3(0.299, 0.587, 0.114))), c, Frame.output_.z);
    return clamp((c - 0.5) * Frame.output_.w + 0.5, 0.0, 1.0);
}

/// The last step of each shader of the world.
vec4 Finish(vec3 light, float alpha) { return vec4(Frame.output_.y > 0.5 ? ToneMap(light) : light, alpha); }
