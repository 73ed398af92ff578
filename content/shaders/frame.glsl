// What every shader knows about the camera, the time and the light around.
// Colours are reckoned as light: the square of what the screen shows, which is near enough to be right and costs next
// to nothing.
#pragma color_keywords GRADED
layout(std140) uniform FrameBlock {
    mat4 viewProjection;
    mat4 view;
    mat4 fromClip;          // back to the world
    vec4 eye;               // w: 1 for perspective, 0 for parallel views
    vec4 forward;
    vec4 sunDirection;      // towards the sun
    vec4 sunColor;
    vec4 ambientTop, ambientSide, ambientBottom;
    vec4 bounce;            // rgb: light that the sunlit ground throws back; w: how much brighter the sky is on the sun's side
    vec4 skyTop, skyHorizon, skyBottom;
    vec4 sky;               // x: size of the sun, y: strength of its glow, z: clouds 0..1
    vec4 fog;               // x: density, y: start in metres, z: most of it 0..1, w: 1 / the distance at which all is gone
    vec4 time;              // x: seconds, y: unscaled seconds, z: frame length
    vec4 screen;            // pixels, and one divided by them
    vec4 grading;           // rgb: exposure and tint
    vec4 grading2;          // x: saturation, y: contrast, z: depth in which figures before the clip plane are drawn, 0 where it cuts them
    mat4 shadowNear, shadowFar; // from the world to a place in each layer of the shadow map
    vec4 shadow;            // x: strength, y: filter taps, z: 1 / the depth where the near layer ends, w: size of one texel
    vec4 shadowTexels;      // x: metres across one texel of the near layer, y: of the far one, z: its number
} Frame;

vec3 ToLight(vec3 screen) { return screen * screen; }

/// From the eye towards a point.
vec3 ViewDirection(vec3 position) { return Frame.eye.w > 0.5 ? normalize(position - Frame.eye.xyz) : Frame.forward.xyz; }

/// The last step of each shader of the world: light as the screen shows it. What is too bright rolls off softly.
/// `grading`: exposure and tint; w: saturation.
vec4 Finish(vec3 light, float alpha, vec4 grading, float contrast) {
    light *= grading.rgb;
    const float start = 0.62;
    float peak = max(light.r, max(light.g, light.b)), over = max(peak - start, 0.0);
    light = max(light, vec3(0)) + over * over * 0.06;     // the brightest turn white
    peak += over * over * 0.06;
    over = max(peak - start, 0.0);
    vec3 color = sqrt(light * ((min(peak, start) + over / (1.0 + over / (1.0 - start))) / max(peak, 1e-4)));
#ifdef GRADED
    color = mix(vec3(dot(color, vec3(0.3, 0.59, 0.11))), color, grading.w);
    color = (color - 0.33) * contrast + 0.33;     // bright parts gain more than dark ones lose
#endif
    return vec4(color, alpha);
}
vec4 Finish(vec3 light, float alpha) { return Finish(light, alpha, vec4(Frame.grading.rgb, Frame.grading2.x), Frame.grading2.y); }
