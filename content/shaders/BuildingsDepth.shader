// The depth of generated buildings, before all else. Their chunks come in no order, so without it hidden walls are shaded too.
#pragma queue 1900
#include "building_chunks.glsl"

#pragma pass Main
#pragma state colorwrite=off
#ifdef VERTEX
void main() { gl_Position = Frame.viewProjection * vec4(PlaceInChunk().position, 1); }
#else
void main() {}
#endif
