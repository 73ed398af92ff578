// Crops with meshes of their own: they rise as they grow, turn brown as they spoil, and sink in picked patches.
#include "surface.glsl"

#ifdef VERTEX
uniform float _Growth;
uniform float _Spoil;
uniform int _PickedCount;
uniform vec4 _MinPositions[128];
uniform vec4 _MaxPositions[128];

Placed PlaceVegetable() {
    Placed placed = PlacePoint(a_Position * vec3(1, max(_Growth, 0.5 * _Spoil), 1), a_Normal.xyz);
    for (int i = 0; i < _PickedCount; ++i) {
        vec2 inside = clamp(placed.position.xz, _MinPositions[i].xz - 0.01, _MaxPositions[i].xz + 0.01);
        if (inside == placed.position.xz) placed.position.y = a_Row1.w - 1.0;
    }
    return placed;
}
vec4 VegetableColor() { return mix(PointColor(), vec4(0.1, 0.06, 0.03, 1), _Spoil); }
#define PlacePoint PlaceVegetable
#define PointColor VegetableColor
#endif

#pragma pass Main
#include "surface_main.glsl"
