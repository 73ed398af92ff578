// Lakes and the sea. The vertex colour's alpha tells how deep the water is, 1 for 12 m.
#pragma queue 2600
#include "world.glsl"
VARYING vec3 v_Position;
VARYING float v_Depth;
uniform vec4 _Shallow, _Deep;

#pragma pass Main
#pragma state blend=alpha cull=none depthwrite=off
#include "sky.glsl"
#ifdef VERTEX
void main() {
    v_Position = PlacePoint().position;
    v_Depth = a_Color.a * 12.0;
    gl_Position = Frame.viewProjection * vec4(v_Position, 1);
}
#else
out vec4 o_Color;

/// How steep the surface is along x and z: three trains of waves. Each fades out before a pixel, `footprint` metres
/// across, covers too much of it to sample it without moire.
vec2 Slope(vec2 place, float time, float footprint) {
    vec3 height = vec3(0.05, 0.045, 0.03) * (1.0 - smoothstep(0.1, 0.55, footprint * vec3(0.9, 1.9, 4.1)));
    float bend = 2.5 * sin(place.x * 0.071 + 1.7 * sin(place.y * 0.043)) + 2.0 * sin(place.y * 0.113);   // no straight crests
    vec2 a = vec2(0.8, 0.6), b = vec2(-0.35, 0.94), c = vec2(0.96, -0.28);
    return a * cos(dot(place, a) * 0.9 + time * 1.1 + bend) * height.x + b * cos(dot(place, b) * 1.9 - time * 1.6 + sin(place.x * 0.3) - bend) * height.y
         + c * cos(dot(place, c) * 4.1 + time * 2.3 + sin(place.y * 0.7)) * height.z;
}

/// The middle of the triangle of 1.7 m that a place lies in: waves are flat-shaded, like everything else.
vec2 Facet(vec2 place) {
    vec2 skewed = place / 1.7 + dot(place / 1.7, vec2(0.366)), cell = floor(skewed), part = skewed - cell;
    vec2 middle = cell + (part.x > part.y ? vec2(0.667, 0.333) : vec2(0.333, 0.667));
    return (middle - dot(middle, vec2(0.2113))) * 1.7;
}

/// The sun in the few facets that are tilted just right.
float Glitter(vec2 place, vec3 view, vec2 slope, float size) {
    vec2 facet = Facet(place / size);
    vec2 chance = fract(sin(vec2(dot(facet, vec2(12.99, 78.23)), dot(facet, vec2(39.35, 11.14)))) * 437.5) - 0.5;
    vec2 tilt = slope * 1.5 + 0.22 * chance * cos(Frame.time.x * 1.3 + chance.yx * 40.0);
    vec3 glance = reflect(view, normalize(vec3(-tilt.x, 1, -tilt.y))), stretch = vec3(1, 0.45, 1);
    return 2.5 * pow(max(dot(normalize(glance * stretch), normalize(Frame.sunDirection.xyz * stretch)), 0.0), 260.0);
}

void main() {
    vec3 view = ViewDirection(v_Position);
    float away = distance(v_Position, Frame.eye.xyz), time = Frame.time.x, footprint = length(fwidth(v_Position.xz));
    float near = 1.0 - smoothstep(2.0, 9.0, away);
    // Facets too small to be seen, and those before a swimmer's face, whose edges would run up to the horizon
    float smoothed = max(smoothstep(0.2, 0.7, footprint), 0.8 * near);
    vec2 facet = Facet(v_Position.xz), slope = Slope(mix(facet, v_Position.xz, smoothed), time, footprint) / (1.0 + away * 0.02);
    vec3 normal = normalize(vec3(-slope.x, 1, -slope.y));
    float facing = clamp(-dot(normal, view), 0.0, 1.0), mirror = 1.0 - facing;
    mirror *= mirror * mirror * mirror;
    vec3 light = Frame.sunColor.rgb * max(Frame.sunDirection.y, 0.0) + Frame.ambientTop.rgb;
    float thick = 1.0 - exp2(-v_Depth * 0.5 / max(facing, 0.1));    // along the view
    vec3 color = mix(ToLight(_Shallow.rgb), ToLight(_Deep.rgb), thick) * light * (1.0 + dot(slope, vec2(4.0, 2.4)) * thick * thick);   // else the bed would look tiled
    float alpha = 0.3 + 0.68 * thick;
    if (view.y < 0.0) {
        vec3 up = reflect(view, normal);
        up.y = abs(up.y);
        color = mix(color, SkyColor(up), 0.04 + 0.75 * mirror);
        float level = max(log2(footprint * 1.5), -2.0), coarse = exp2(floor(level));    // facets of a few pixels, near ones of 0.4 m
        if (dot(normalize(up * vec3(1, 0.45, 1)), normalize(Frame.sunDirection.xyz * vec3(1, 0.45, 1))) > 0.75) color += Frame.sunColor.rgb * (1.0 - near) * mix(Glitter(v_Position.xz, view, slope, coarse), Glitter(v_Position.xz, view, slope, coarse * 2.0), fract(level));
        // Foam where the water runs out, coming and going
        float edge = 0.22 + 0.14 * sin(time * 0.9 + v_Position.x * 0.12 + sin(v_Position.z * 0.2));
        float foam = (1.0 - smoothstep(edge * 0.5, edge, v_Depth)) * 0.8;
        color = mix(color, light * 0.9, foam);
        alpha = max(max(alpha, foam), mirror * 0.9);
    } else {
        alpha = 0.55;                                            // seen from below, with the sky behind it
        color = ToLight(_Shallow.rgb) * light * (1.1 + dot(slope, vec2(4.0, 3.0)));
    }
    o_Color = Finish(ApplyFog(color, v_Position), alpha);
}
#endif
