// What the surfaces of the world have: vertex colours, an optional picture, gloss and glow.
#pragma keywords CUTOUT CLEAR_AT_EYE
#include "world.glsl"

uniform sampler2D _MainTex;
uniform vec4 _MainTex_ST;      // scale and offset; zero when unset
uniform vec4 _Glow;
#ifdef CLEAR_AT_EYE
uniform float _ClearAtEye;     // metres
#endif

VARYING float v_Alpha;
#ifdef TEXTURED
VARYING vec2 v_Uv;
#endif
