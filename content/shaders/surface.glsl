// What the surfaces of the world have: vertex colours, an optional picture, gloss and glow.
#pragma keywords CUTOUT
#include "world.glsl"

uniform sampler2D _MainTex;
uniform vec4 _MainTex_ST;      // scale and offset; zero when unset
uniform vec4 _Glow;
uniform float _Gloss;

VARYING vec3 v_Position;
VARYING vec3 v_Normal;
VARYING vec4 v_Color;
VARYING vec3 v_Haze;
#ifdef TEXTURED
VARYING vec2 v_Uv;
#endif
flat VARYING uvec2 v_Lights;
