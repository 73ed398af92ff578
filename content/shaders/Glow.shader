// Translucent or additive meshes: shields, energy, water, and overlays on other meshes. See tools/content/fx.py.
#include "world.glsl"
#include "sky.glsl"
#include "noise.glsl"

uniform float _Alpha;          // 0..1
uniform float _Cutoff;         // 0..1: how much has dissolved
uniform float _Additive;       // 0: covers what is behind, 1: adds to it
uniform float _Brightness;
uniform float _Rim;            // 0: even, 1: only the silhouette shows, -1.6: it fades out
uniform float _Noise;          // 0..1: how blotchy it is
uniform float _NoiseScale;     // blotches a metre
uniform vec4 _Flow;            // metres a second that the blotches move, in the world
uniform float _Near;           // metres from the eye within which it fades; 0: none
uniform float _Inflate;        // metres along the normal
uniform float _VertexColor;    // 0: the material's colour alone, 1: times that of the mesh
uniform mat4 _DecalMatr;       // when set, it shows only around this point of the mesh, as many metres as its scale

VARYING vec3 v_Position;
VARYING vec3 v_Normal;
VARYING vec4 v_Color;
VARYING vec4 v_Spot;           // xyz: where _DecalMatr is in the world, w: its scale, or 0 without one

#pragma queue 3000
#pragma pass Main
#pragma state blend=premultiplied depthwrite=off
#ifdef VERTEX
void main() {
    Placed placed = PlacePoint();
    v_Position = placed.position + placed.normal * _Inflate;
    v_Normal = placed.normal;
    v_Color = mix(a_Tint, PointColor(), _VertexColor);
    vec4 spot = _DecalMatr[3];
    v_Spot = vec4(dot(a_Row0, spot), dot(a_Row1, spot), dot(a_Row2, spot), spot.w * length(_DecalMatr[0].xyz));
    gl_Position = Frame.viewProjection * vec4(v_Position, 1);
}
#else
out vec4 o_Color;
void main() {
    float noise = Noise((v_Position - _Flow.xyz * Frame.time.x) * _NoiseScale);
    if (noise < _Cutoff) discard;
    float shown = v_Spot.w > 0.0 ? clamp(1.5 - distance(v_Position, v_Spot.xyz) / v_Spot.w, 0.0, 1.0) : 1.0;
    float grazing = 1.0 - abs(dot(normalize(v_Normal), ViewDirection(v_Position)));
    float alpha = v_Color.a * shown * _Alpha * mix(1.0, grazing * grazing * 1.6, _Rim) * mix(1.0, smoothstep(0.25, 0.7, noise) * 1.4, _Noise);
    if (_Near > 0.0) alpha *= smoothstep(0.2, 1.0, distance(v_Position, Frame.eye.xyz) / _Near);
    vec3 color = v_Color.rgb * _Brightness * (1.0 + grazing * 0.6 + (noise - 0.5) * _Noise);
    color = ApplyFog(color, v_Position) - _Additive * ApplyFog(vec3(0), v_Position);
    vec4 finished = Finish(max(color, vec3(0)), clamp(alpha, 0.0, 1.0));
    o_Color = vec4(finished.rgb * finished.a, finished.a * (1.0 - _Additive));
}
#endif
