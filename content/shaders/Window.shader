// Windows with a room behind each: the view ray is followed to the first wall, floor or ceiling, and the sky is mirrored
// over it. The mesh paints each pane's corners. Red runs from 0 to 1 across the pane, or from a quarter to three quarters
// where goods stand behind it; green runs up the same way, or from a quarter to three quarters where somebody is at home in
// the evening. Blue is the pane's height and alpha its width, 1 for 8 m.
#include "world.glsl"
#include "sky.glsl"
uniform vec4 _Glow;                         // of the lamps inside

VARYING vec3 v_Place;                       // metres in the room: from its middle, from the floor and from the pane
VARYING vec4 v_View;                        // from the eye along the same axes; w: towards the mirrored sun
VARYING vec4 v_Room;                        // half the width, height, depth; w: half the pane's width
flat VARYING float v_Goods;                 // 1 in a shop
flat VARYING vec3 v_Lamp;                   // the light inside
VARYING vec4 v_Haze;                        // w: what the fog lets through
VARYING vec4 v_Chance;                      // two numbers of this room, 0..1; zw: metres above the pane's lower edge and below its upper one

#pragma pass Main
#ifdef VERTEX
void main() {
    Placed placed = PlacePoint();
    vec3 across = normalize(cross(placed.normal, vec3(0, 1, 0))), way = placed.position - Frame.eye.xyz;
    vec2 pane = vec2(a_Color.a, pow(a_Color.b * 0.948 + 0.052, 2.4)) * 8.0;    // colours are stored as sRGB
    float sill = pane.y < 1.95 ? 0.85 : 0.2;
    v_Goods = step(abs(a_Color.r - 0.5), 0.4);
    v_Lamp = _Glow.rgb * step(abs(a_Color.g - 0.5), 0.4);
    float height = step(0.5, a_Color.g) * pane.y;
    v_Place = vec3((step(0.5, a_Color.r) - 0.5) * pane.x, height + sill, 0);
    v_Room = vec4(max(pane.x * 0.5 + 0.5, 1.6), max(pane.y + sill + 0.3, 2.9), 3.4, pane.x * 0.5);
    v_View = vec4(dot(way, across), way.y, -dot(way, placed.normal), dot(reflect(way, placed.normal), Frame.sunDirection.xyz));
    v_Haze = vec4(HazeColor(placed.position), FogThrough(length(way)));
    vec3 corner = placed.position - across * v_Place.x - vec3(0, height, 0);
    v_Chance = vec4(0.5 + 0.5 * sin(vec2(dot(corner, vec3(2.3, 1.9, 2.7)), dot(corner, vec3(1.1, -3.1, 2.2)) + 1.0)), height, pane.y - height);
    gl_Position = Frame.viewProjection * vec4(placed.position, 1);
}
#else
out vec4 o_Color;

/// What a shop shows along its walls: boxes on shelves, clothes on a rail or a few things on plinths.
vec3 Goods(vec2 place, float kind) {
    bool hasShelves = kind < 0.36, hasRail = !hasShelves && kind < 0.68;
    vec2 cells = place * (hasShelves ? vec2(1.7, 1.6) : hasRail ? vec2(3.6, 0.3) : vec2(0.9, 0.3));
    vec2 box = floor(cells), part = cells - box;
    float pick = fract(dot(box, vec2(0.379, 0.613)) + kind), aside = abs(part.x - 0.5);
    vec3 color = pick < 0.3 ? vec3(0.52, 0.44, 0.32) : pick < 0.55 ? vec3(0.42, 0.16, 0.12) : pick < 0.8 ? vec3(0.13, 0.30, 0.30) : vec3(0.50, 0.33, 0.10);
    if (hasShelves) return part.y > 0.1 && part.y < 0.45 + pick * 0.4 && aside < 0.38 ? color : vec3(0.34, 0.25, 0.17) * (part.y > 0.1 ? 0.6 : 1.0);
    if (hasRail) {
        vec3 wall = abs(place.y - 2.0) < 0.03 ? vec3(0.05) : vec3(0.46, 0.42, 0.38);
        return place.y > 0.75 + pick * 0.5 && place.y < 1.97 && aside < 0.45 - max(place.y - 1.75, 0.0) * 1.6 ? color : wall;
    }
    float top = 0.75 + pick * 0.4;
    float up = place.y - top;               // vases, with a belly and a neck
    return up > 0.0 && up < 0.5 && aside < 0.05 + 0.12 * max(sin(up * 8.0), 0.0) ? color * 1.2 : aside < 0.25 && place.y < top ? vec3(0.66, 0.63, 0.58) : vec3(0.30, 0.38, 0.40);
}

void main() {
    float chance = v_Chance.x, other = v_Chance.y;
    vec3 way = v_View.xyz;
    vec3 planes = (vec3(way.x > 0.0 ? v_Room.x : -v_Room.x, way.y > 0.0 ? v_Room.y : 0.0, v_Room.z) - v_Place) / way;
    float reach = min(min(planes.x, planes.y), planes.z);
    vec3 hit = v_Place + way * reach;

    vec3 paint = mix(mix(vec3(0.62, 0.50, 0.36), vec3(0.42, 0.52, 0.50), step(0.4, chance)), vec3(0.60, 0.58, 0.54), step(0.7, chance));
    if (reach == planes.y) paint = way.y > 0.0 ? vec3(0.72) : vec3(0.30, 0.20, 0.13);
    else if (v_Goods > 0.5) paint = Goods(vec2((reach == planes.x ? hit.z : hit.x) + chance, hit.y), other);
    else if (reach == planes.x) paint *= 0.78;
    else if (abs(hit.x + other - 0.5) < 0.85 && hit.y < 0.5 + other) paint *= vec3(0.34, 0.28, 0.30);       // furniture
    // Light comes from the window by day and from the ceiling in the evening.
    vec3 light = Frame.ambientSide.rgb * (0.95 - 0.2 * hit.z + 0.5 * v_Goods) + v_Lamp * (1.35 - 0.16 * hit.z - 0.2 * abs(hit.x) + 0.12 * hit.y);
    if (abs(v_Place.x) > v_Room.w * (1.0 - 0.3 * step(0.6, other) * (1.0 - v_Goods))) {                                      // curtains
        paint = mix(vec3(0.72, 0.66, 0.56), vec3(0.50, 0.22, 0.20), step(0.9, other));
        light = Frame.ambientSide.rgb * 0.8 + v_Lamp * 0.8;
    }

    float inverse = inversesqrt(dot(way, way)), up = way.y * inverse, facing = way.z * inverse, mirror = 1.0 - facing;
    mirror *= mirror;
    // Opposite houses hide the sky near the horizon.
    vec3 sky = mix(Frame.skyHorizon.rgb, Frame.skyTop.rgb, sqrt(max(up, 0.0)));
    sky = mix(Frame.skyHorizon.rgb * vec3(0.34, 0.40, 0.46), sky, smoothstep(0.02, 0.3, up));
    float sun = max(v_View.w * inverse, 0.0);
    sun *= sun, sun *= sun, sun *= sun, sun *= sun, sun *= sun;
    vec3 color = mix(paint * light, sky, 0.24 + 0.7 * mirror * mirror) + Frame.sunColor.rgb * sun;
    // The frame, with a bar up the middle and one across; where it is thinner than a pixel it fades.
    float edge = min(min(v_Chance.z, v_Chance.w), v_Room.w - abs(v_Place.x));
    if (v_Goods < 0.5) edge = min(edge, min(abs(v_Place.x), abs(v_Chance.w - 0.55)) + 0.03);
    float pixel = fwidth(v_Place.x) + fwidth(v_Place.y);
    vec3 frame = mix(vec3(0.80, 0.77, 0.70), vec3(0.10, 0.12, 0.15), v_Goods) * (Frame.ambientSide.rgb + 0.25 * Frame.sunColor.rgb);
    color = mix(color, frame, clamp((0.07 - edge) / pixel + 0.5, 0.0, min(0.07 / pixel, 1.0)));
    o_Color = Finish(mix(v_Haze.rgb, color, v_Haze.w), 1.0);
}
#endif

#pragma pass Shadow
#include "solid_shadow.glsl"
