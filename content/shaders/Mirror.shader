// A mirror on a wall. The view is followed back to the floor, to the wall or the houses opposite, which have the colour of
// the mesh, or to what lies above them. Two bands of light wander over the glass with the eye.
#include "world.glsl"
#include "sky.glsl"
uniform vec4 _Opposite;         // metres to what stands there, its height; z: 1 for a ceiling above it, 0 for the sky

VARYING vec3 v_Place;           // metres along the wall, from the mesh's foot and from the wall
VARYING vec3 v_View;            // from the eye along the same axes
VARYING vec3 v_Paint;

#pragma pass Main
#ifdef VERTEX
void main() {
    Placed placed = PlacePoint();
    vec3 across = normalize(cross(placed.normal, vec3(0, 1, 0))), way = placed.position - Frame.eye.xyz;
    v_Place = vec3(dot(placed.position, across), a_Position.y, 0);
    v_View = vec3(dot(way, across), way.y, max(-dot(way, placed.normal), 1e-3));
    v_Paint = PointColor().rgb;
    gl_Position = Frame.viewProjection * vec4(placed.position, 1);
}
#else
out vec4 o_Color;

/// Soft edges, as glass of this kind has them.
float Within(float at, float from, float to, float soft) { return smoothstep(from - soft, from + soft, at) * smoothstep(to + soft, to - soft, at); }

void main() {
    vec3 way = normalize(v_View);
    vec3 hit = v_Place + way * (_Opposite.x / way.z);
    vec3 light = Frame.ambientSide.rgb + Frame.sunColor.rgb * 0.12;
    float wide = mix(4.6, 2.2, _Opposite.z), house = floor(hit.x / wide), at = hit.x - house * wide, chance = fract(house * 0.618);
    float top = _Opposite.y * mix(0.75 + 0.4 * chance, 1.0, _Opposite.z);

    vec3 wall = v_Paint * (0.85 + 0.45 * chance) * light;
    float window = Within(at, wide * 0.25, wide * 0.75, 0.25) * Within(mod(hit.y, 3.2), 0.9, 2.5, 0.25);
    wall *= 1.0 - 0.5 * window;
    vec3 above = mix(SkyColor(way), vec3(0.8) * light, _Opposite.z);
    vec3 floorLight = vec3(0.42, 0.40, 0.38) * light * (0.75 + 0.25 * clamp(-hit.y * 0.2, 0.0, 1.0));
    vec3 color = mix(mix(floorLight, wall, smoothstep(-0.15, 0.15, hit.y)), above, smoothstep(top - 0.2, top + 0.2, hit.y));

    float slant = v_Place.x + v_Place.y * 0.7 - way.x * 1.5;
    float band = fract(slant * 0.42);
    float glint = Within(band, 0.12, 0.34, 0.015) + 0.7 * Within(band, 0.42, 0.48, 0.015);
    color = mix(color, vec3(0.85, 0.95, 1.0) * (Frame.ambientTop.rgb + 0.1), 0.1 + 0.22 * glint);
    o_Color = Finish(color, 1.0);
}
#endif

#pragma pass Shadow
#include "solid_shadow.glsl"
