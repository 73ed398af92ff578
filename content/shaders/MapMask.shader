// Cuts a map's texture to a rounded rectangle.
uniform vec4 SCREEN_TRI[3];
uniform float _Corner; // radius; the texture spans -1..1

VARYING vec2 v_Position;

#pragma pass Main
#pragma state cull=none depth=always depthwrite=off
#ifdef VERTEX
void main() {
    gl_Position = SCREEN_TRI[gl_VertexID];
    v_Position = gl_Position.xy;
}
#else
out vec4 o_Color;
void main() {
    if (length(max(abs(v_Position) - (1.0 - _Corner), 0.0)) <= _Corner) discard;
    o_Color = vec4(0);
}
#endif
