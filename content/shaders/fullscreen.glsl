// One triangle over the whole target. v_Uv is (0, 0) at the lower left, (1, 1) at the upper right.
VARYING vec2 v_Uv;

#ifdef VERTEX
void main() {
    v_Uv = vec2(gl_VertexID == 1 ? 2 : 0, gl_VertexID == 2 ? 2 : 0);
    gl_Position = vec4(v_Uv * 2.0 - 1.0, 0.0, 1.0);
}
#endif
