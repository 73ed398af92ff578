// Generated buildings: every instance is one chunk, a whole wall or a floor tile of it. Windows are painted the same on
// both, so the switch between them only adds depth. Of a chunk type it reads:
//   textureID          the pattern, see below
//   depths             rgb: the wall, as on the screen; a: the share of windows that are lit at night
//   depthsRemap        rgb: the glass
//   tilingAndOffset    the window inside a floor tile: left, bottom, right, top; empty for none
//   dimensions         x: the part of a floor tile above which a band runs; y: the band's brightness
#include "building_chunks.glsl"

const int Ribbed = 1, RoofTiles = 2, Goods = 3; // patterns; 0 is plain, 3 as well, with shelves behind its windows

#pragma pass Main
#include "lighting.glsl"
uniform vec4 _Glow;                         // of the lamps inside
uniform sampler2D _Pattern;                 // green: the grain of the plaster
VARYING vec4 v_Tile;                        // xy: in floor tiles; z: 0 on the wall, 1 at the back of a recess; w: 0..1 as it blurs
VARYING vec4 v_Mirror;                      // the sky in the glass; w: how much of it
flat VARYING float v_Seed;                  // for the windows of this wall
flat VARYING vec4 v_Wall;                   // w: share of lit windows
flat VARYING vec4 v_Glass;                  // w: pattern
flat VARYING vec4 v_Window;
flat VARYING vec2 v_Band;
#ifndef DISTANT
VARYING vec3 v_Way;                         // from the eye: floor tiles across and up, metres into the house
#endif
#ifdef VERTEX
void main() {
    Chunk c = PlaceInChunk();
    int type = clamp(InstanceWord(c.first + 26), 0, 63) * 17;
    ivec2 offset = ivec2(InstanceWord(c.first + 24), InstanceWord(c.first + 25));
    vec2 floorSize = max(TypePair(type).yx, vec2(0.01));
    vec3 across = c.p1 - c.p0, up = c.p2 - c.p0, normal = cross(up, across);
    vec2 tiles = max(roundEven(vec2(length(across), length(normal) / max(length(across), 1e-4)) / floorSize), vec2(1));
    normal *= inversesqrt(max(dot(normal, normal), 1e-12));

    LightVertex(c.position, normal, vec3(1), vec3(0), uvec2(0xffffffffu));
    v_Mirror = GlassMirror(c.position, normal);
    float tilesPerPixel = distance(c.position, Frame.eye.xyz) * Frame.screen.w / floorSize.y;
    v_Tile = vec4(offset.x < 0 ? a_Position.xy * tiles : a_Position.xy + vec2(offset), step(0.001, a_Position.z), tilesPerPixel * 4.0 - 0.3);
    v_Seed = floor(dot(c.p0, c.normal) * 0.37 + 0.123);
    v_Wall = vec4(ToLight(TypeColor(type + 9)), intBitsToFloat(TypeWord(type + 12)));
    v_Glass = vec4(ToLight(1.0 / TypeColor(type + 13)), float(TypeWord(type + 2) >> 20));
    v_Window = vec4(TypePair(type + 5), TypePair(type + 7));
    v_Band = TypePair(type + 3);
#ifndef DISTANT
    vec3 way = c.position - Frame.eye.xyz;
    v_Way = vec3(dot(way, across) / dot(across, across) * tiles.x, dot(way, up) / dot(up, up) * tiles.y, abs(dot(way, normal)));
#endif
    gl_Position = Frame.viewProjection * vec4(c.position, 1);
}
#else
out vec4 o_Color;

#ifndef DISTANT
/// A hall on the ground floor: panelled walls with pictures and lamps, and curtains or a blind at the glass.
vec3 Hall(vec2 back, vec2 pane, float seed) {
    float taste = fract(seed * 0.618), panel = floor(back.x * 2.0), aside = abs(back.x * 2.0 - panel - 0.5);
    vec3 cloth = vec3(0.62, 0.50, 0.46) + vec3(0.26, 0.16, 0.16) * cos(6.28 * (taste + vec3(0.0, 0.2, 0.45)));
    if (taste < 0.6 && abs(pane.x - 0.5) > 0.3) return cloth * (0.88 + 0.12 * cos(pane.x * 200.0));     // curtains
    if (taste >= 0.6 && pane.y > 0.5) return vec3(0.86) - 0.16 * step(0.7, fract(pane.y * 34.0));        // a blind
    if (back.y < 0.27) return vec3(0.60, 0.46, 0.36) * (aside > 0.46 || back.y > 0.25 ? 0.75 : 1.0);
    vec2 lamp = vec2(aside, (back.y - 0.5) * 1.8);
    if (mod(panel, 2.0) > 0.5) return vec3(0.88, 0.82, 0.74) * (0.8 + 0.45 * exp(-30.0 * dot(lamp, lamp)));
    return aside < 0.24 && abs(back.y - 0.47) < 0.09 ? cloth * (aside < 0.2 && abs(back.y - 0.47) < 0.07 ? 0.9 : 0.45) : vec3(0.70, 0.66, 0.59);
}

/// What stands along the back wall of a room, as it dims or colours its light: goods on shelves, or furniture.
vec3 Inside(vec2 tile, float seed) {
    const float Depth = 2.4;                // metres
    vec2 back = tile + v_Way.xy * (Depth / max(v_Way.z, 0.3));
    bool isShop = v_Glass.w == float(Goods);
    if (v_Window.y < 0.1 && !isShop) return Hall(vec2(back.x, back.y - floor(tile.y)), fract(tile), seed);
    vec2 cells = back * (isShop ? vec2(7.0, 6.0) : vec2(2.3, 1.7)), box = floor(cells), part = cells - box;
    float pick = fract(dot(box, vec2(0.7549, 0.5698)) * (box.x + 2.1) + seed * 0.37), aside = abs(part.x - 0.5);
    vec3 color = vec3(0.42, 0.34, 0.27) + vec3(0.26, 0.2, 0.2) * cos(6.28 * (pick + vec3(0.0, 0.15, 0.4)));
    bool isThing = part.y > 0.1 && part.y < 0.35 + 0.5 * pick && aside < 0.2 + 0.2 * pick;
    return isThing ? color : vec3(part.y < 0.1 && isShop ? 0.3 : 0.85 - 0.15 * part.y);
}
#endif

void main() {
    vec2 cell = floor(v_Tile.xy), part = v_Tile.xy - cell;
    float blur = clamp(v_Tile.w, 0.0, 1.0);
    vec2 size = v_Window.zw - v_Window.xy, fromMiddle = abs(part - v_Window.xy - size * 0.5), edge = size * 0.5 - fromMiddle;
    float inside = min(edge.x, edge.y);
    vec2 pixel = fwidth(v_Tile.xy);         // frames thinner than one would come and go
    vec2 pane = clamp((edge - 0.025) / pixel + 0.5, vec2(0), clamp((size - 0.05) / pixel, 0.0, 1.0));
    float bar = clamp((0.012 - fromMiddle.x) / pixel.x + 0.5, 0.0, min(0.024 / pixel.x, 1.0));
    float glass = mix(pane.x * pane.y * (1.0 - bar), size.x * size.y, blur);
    float chance = fract(dot(cell + v_Seed, vec2(0.7549, 0.5698)) * (cell.x + cell.y * 1.37 + 3.1));

    float pattern = v_Glass.w == float(Ribbed) ? step(0.5, fract(part.x * 6.0)) : v_Glass.w == float(RoofTiles) ? part.y : 0.5;
    float shade = 1.0 + (pattern - 0.5) * 0.24 * (1.0 - blur);
    shade += (0.4 * texture(_Pattern, v_Tile.xy * 1.1).g + 0.36 * texture(_Pattern, v_Tile.xy * 0.13).g - 0.38) * (1.0 - blur);
    shade *= part.y > v_Band.x ? mix(v_Band.y, 1.0, blur) : 1.0;
    vec3 wall = inside > 0.0 || v_Tile.z > 0.0 ? mix(vec3(0.62 - 0.3 * v_Tile.z), v_Wall.rgb, 0.35 + 0.65 * blur) : v_Wall.rgb * shade;

    float isHome = step(chance, v_Wall.w) * (0.7 + 0.9 * chance / max(v_Wall.w, 0.01));
#ifdef DISTANT
    const vec3 room = vec3(0.75);
#else
    vec3 room = mix(Inside(v_Tile.xy, v_Seed), vec3(0.75), clamp(v_Tile.w * 5.0 + 1.1, 0.0, 1.0));  // finer than the windows
#endif
    vec3 color = LitColor(mix(wall, v_Glass.rgb * room * ((0.7 + 0.5 * chance) * (0.75 + 0.45 * part.y)), glass), _Glow.rgb * room * (glass * isHome * (0.6 + 0.7 * part.y)));
    o_Color = FinishLit(mix(color, v_Mirror.rgb, v_Mirror.w * glass), 1.0);
}
#endif

#pragma pass Shadow
#pragma state colorwrite=off offset=2
#ifdef VERTEX
void main() { gl_Position = Frame.viewProjection * vec4(PlaceInChunk().position, 1); }
#else
void main() {}
#endif
