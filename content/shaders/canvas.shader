// Everything on canvases: pictures and letters, tinted, with straight opacity. Shaders for single elements begin with
// this file's vertex part by including "canvas_vertex.glsl".
#pragma keywords MASK
#include "canvas_vertex.glsl"
#pragma pass Main
#pragma state blend=premultiplied cull=none depth=always depthwrite=off

#ifdef VERTEX
void main() { CanvasVertex(); }
#else
out vec4 o_Color;
void main() {
    vec4 color = texture(_MainTexture, v_Uv) * v_Color;
    color.a *= CanvasMask();
    o_Color = vec4(color.rgb * color.a, color.a);
}
#endif
