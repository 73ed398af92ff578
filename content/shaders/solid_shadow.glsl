// The shadow pass of a surface without cut-outs.
#pragma state colorwrite=off offset=2
#ifdef VERTEX
void main() { gl_Position = Frame.viewProjection * vec4(PlacePoint().position, 1); }
#else
void main() {}
#endif
