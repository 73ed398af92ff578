// What the surfaces of the world have: vertex colours, an optional picture, gloss and glow.
#pragma keywords CUTOUT WINDOW
#include "world.glsl"

uniform sampler2D _MainTex;
uniform vec4 _MainTex_ST;      // scale and offset; zero when unset
uniform vec4 _Glow;
#ifdef WINDOW
uniform vec4 _Window;          // an ellipse on the screen through which one sees what lies behind: its middle and its half axes, 0..1
uniform vec4 _WindowLeft;      // x: metres from the eye up to which it is cut, y: how much of the surface is left in it, z: around it, w: the height below which a tree's trunk stays
#endif

VARYING float v_Alpha;
#ifdef WINDOW
VARYING float v_BelowCrown;    // metres
#endif
#ifdef TEXTURED
VARYING vec2 v_Uv;
#endif
