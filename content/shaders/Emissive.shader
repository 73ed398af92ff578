// Solid meshes that give their own light, with just enough shading to show their facets: fireballs, bolts, lava.
#include "world.glsl"
#include "sky.glsl"

uniform float _Brightness;

VARYING vec3 v_Position;
VARYING vec3 v_Color;

#pragma pass Main
#ifdef VERTEX
void main() {
    Placed placed = PlacePoint();
    v_Position = placed.position;
    float facing = abs(dot(placed.normal, ViewDirection(v_Position)));
    v_Color = PointColor().rgb * _Brightness * (0.2 + 0.8 * facing * facing + 0.15 * placed.normal.y);
    gl_Position = Frame.viewProjection * vec4(v_Position, 1);
}
#else
out vec4 o_Color;
void main() { o_Color = Finish(ApplyFog(v_Color, v_Position), 1.0); }
#endif
