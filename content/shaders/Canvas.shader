// Everything on canvases: pictures and letters, tinted. Shaders for single elements look the same, and do something of
// their own to the colour before its last step.
#include "canvas.glsl"
#pragma pass Main
#pragma state blend=premultiplied cull=none depth=always depthwrite=off

#ifdef VERTEX
void main() { CanvasVertex(); }
#else
out vec4 o_Color;
void main() { o_Color = CanvasColor(texture(_MainTexture, v_Uv) * v_Color); }
#endif
