// Grass and other small things that a details renderer scatters. They are lit like the ground they stand on, sway with
// their height, and sink into the ground before their cells leave the render distance.
#include "world.glsl"
#include "details.glsl"

#pragma pass Main
#pragma state cull=none
#include "lighting.glsl"
uniform vec4 _Fade;         // metres from the eye at which they start to shrink, and at which they are gone
uniform float _Sway;        // metres at a height of one
uniform vec4 _Accent;       // replaces what is white in the mesh on instances of kind 1; on others it is left out
#ifdef VERTEX
void main() {
    mat4x3 toWorld = DetailMatrix();
    bool isAccent = min(a_Color.r, a_Color.b) > 0.95;
    float size = 1.0 - smoothstep(_Fade.x, _Fade.y, distance(toWorld[3], Frame.eye.xyz));
    vec3 local = isAccent && DetailData().x != 1 ? vec3(0) : a_Position * vec3(step(0.001, size), size, step(0.001, size));
    vec3 position = toWorld * vec4(local, 1);
    position.xz += vec2(1.0, 0.6) * (_Sway * local.y * sin(Frame.time.x * 1.7 + position.x * 0.6 + position.z * 0.4));
    LightVertex(position, vec3(0, 1, 0), isAccent ? ToLight(_Accent.rgb) : PointColor().rgb, vec3(0), uvec2(0xffffffffu));
    gl_Position = Frame.viewProjection * vec4(position, 1);
}
#else
out vec4 o_Color;
void main() { o_Color = FinishLit(LitColor(vec3(1)), 1.0); }
#endif
