// What every shader knows about the camera, the time and the light around.
// Colours are reckoned as light: the square of what the screen shows, which is near enough to be right and costs next
// to nothing.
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
