// Smoke, dust, fire, sparks, trails, lines and marks: everything thin that lies over the world.
#pragma keywords TINTED
#include "world.glsl"
#include "sky.glsl"

uniform sampler2D _MainTex;
uniform vec4 _MainTex_ST;      // scale and offset; zero when unset
uniform vec4 _TintColor;       // with TINTED: a second colour, for scripts to animate
uniform float _Additive;       // 0: covers what is behind, 1: shines over it
uniform float _Brightness;     // beyond what colours can say; 0 counts as 1
uniform float _Lit;            // 0: light of its own, 1: as bright as the world around
uniform float _Near;           // metres from the eye within which it fades; 0: none
uniform float _Shape;          // without a picture. 0: all of it, 1: soft ball, 2: disc, 3: ring, 4: star

VARYING vec3 v_Position;
VARYING vec4 v_Color;
VARYING vec2 v_Uv;
VARYING vec2 v_Place;          // within the whole thing

#pragma queue 3000
#pragma pass Main
#pragma state blend=premultiplied cull=none depthwrite=off
#ifdef VERTEX
void main() {
    v_Position = PlacePoint().position;
    v_Color = PointColor();
#ifdef TINTED
    v_Color *= vec4(ToLight(_TintColor.rgb), _TintColor.a);
#endif
    v_Place = a_Uv;
    v_Uv = _MainTex_ST.x == 0.0 ? a_Uv : a_Uv * _MainTex_ST.xy + _MainTex_ST.zw;
    gl_Position = Frame.viewProjection * vec4(v_Position, 1);
}
#else
out vec4 o_Color;

float Shape(vec2 place) {
    float r = length(place), edge = fwidth(r) * 1.5;
    if (_Shape < 0.5) return 1.0;
    if (_Shape < 1.5) { float rest = clamp(1.0 - r * r, 0.0, 1.0); return rest * rest; }
    if (_Shape < 2.5) return 1.0 - smoothstep(1.0 - edge, 1.0, r);
    if (_Shape < 3.5) return smoothstep(0.7 - edge, 0.7, r) * (1.0 - smoothstep(1.0 - edge, 1.0, r));
    vec2 arms = 1.0 - abs(place);
    return clamp(max(arms.x, arms.y) - r * 0.6, 0.0, 1.0) * max(0.0, 1.0 - r) * 3.0;
}

// 0 for what would fill the picture: smoke around the eye, a raindrop right before it.
float Room() {
    if (_Shape < 0.5) return _Lit > 0.0 ? smoothstep(1.0, 3.5, distance(v_Position, Frame.eye.xyz)) : 1.0;
    vec2 x = dFdx(v_Place), y = dFdy(v_Place);
    float shown = max(length(vec2(x.x, y.x)), length(vec2(x.y, y.y))) * Frame.screen.y;
    return smoothstep(0.35, 0.8, shown);
}

void main() {
    vec4 color = v_Color;
    color.a *= Room();
    if (_Near > 0.0) color.a *= smoothstep(0.2, 1.0, distance(v_Position, Frame.eye.xyz) / _Near);
#ifdef TEXTURED
    vec4 picture = texture(_MainTex, v_Uv);
    color *= vec4(ToLight(picture.rgb), picture.a);
#else
    color.a *= Shape(v_Uv * 2.0 - 1.0);
#endif
    if (color.a < 0.003) discard;
    vec3 around = Frame.ambientTop.rgb * 0.7 + Frame.ambientSide.rgb * 0.3 + Frame.sunColor.rgb * 0.45;
    color.rgb *= mix(vec3(1), around, _Lit) * (_Brightness > 0.0 ? _Brightness : 1.0);
    color.rgb = ApplyFog(color.rgb, v_Position) - _Additive * ApplyFog(vec3(0), v_Position);
    vec4 finished = Finish(max(color.rgb, vec3(0)), color.a);
    o_Color = vec4(finished.rgb * finished.a, finished.a * (1.0 - _Additive));
}
#endif
