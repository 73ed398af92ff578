// The world's material with a tyre that goes flat: as _Amount rises to 0.6, its bottom gives way by a fifth of its radius.
#include "surface.glsl"

#ifdef VERTEX
uniform float _Amount;

Placed PlaceTyre() {
    Placed placed = PlacePoint(a_Position, a_Normal.xyz);
    float lowest = a_Row1.w - length(a_Position.yz) * (1.0 - _Amount / 3.0);
    float pressed = _Amount > 0.0 ? max(lowest - placed.position.y, 0.0) : 0.0;
    placed.position += vec3(a_Row0.x, a_Row1.x, a_Row2.x) * sign(a_Position.x) * pressed * 0.8;
    placed.position.y += pressed;
    return placed;
}
#define PlacePoint PlaceTyre
#endif

#pragma pass Main
#include "surface_main.glsl"

#pragma pass Shadow
#pragma state colorwrite=off offset=2
#ifdef VERTEX
void main() { gl_Position = Frame.viewProjection * vec4(PlacePoint().position, 1); }
#else
void main() {}
#endif
