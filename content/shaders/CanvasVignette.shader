// A backdrop that lets more of the world through in the middle of the screen than at its edges.
#include "canvas.glsl"
#pragma pass Main
#pragma state blend=premultiplied cull=none depth=always depthwrite=off

VARYING vec2 v_Screen; // -1..1

#ifdef VERTEX
void main() {
    CanvasVertex();
    v_Screen = gl_Position.xy / gl_Position.w;
}
#else
out vec4 o_Color;
void main() {
    vec4 color = texture(_MainTexture, v_Uv) * v_Color;
    color.a = mix(color.a * 0.5, mix(color.a, 1.0, 0.7), smoothstep(0.7, 1.4, length(v_Screen)));
    o_Color = CanvasColor(color);
}
#endif
