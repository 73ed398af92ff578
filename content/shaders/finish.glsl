// How the shaders of the world end.
#pragma color_keywords GRADED
#include "frame.glsl"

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
