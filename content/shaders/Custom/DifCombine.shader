// Paints one layer over a diffuse texture. The order of the passes is that of `RenderChannelDiffuse`.
#include "fullscreen.glsl"
uniform sampler2D _MainTex, _CombaineTex, _MaskTex, _SpecularTex;
uniform vec4 _mask_color;
uniform float _specular_ratio, _x_offset, _y_offset, _u_div, _v_div;

#ifdef FRAGMENT
out vec4 o_Color;
vec4 Over(vec4 layer) {
    vec4 below = texture(_MainTex, v_Uv);
    return vec4(mix(below.rgb, layer.rgb, layer.a), below.a);
}
#endif

#pragma pass Base
#pragma state cull=none depth=always depthwrite=off
#ifdef FRAGMENT
void main() { o_Color = Over(texture(_CombaineTex, v_Uv)); }
#endif

#pragma pass ColorMask
#pragma state cull=none depth=always depthwrite=off
#ifdef FRAGMENT
void main() { o_Color = Over(vec4(texture(_MainTex, v_Uv).rgb * _mask_color.rgb, texture(_MaskTex, v_Uv).r)); }
#endif

#pragma pass Specular
#pragma state cull=none depth=always depthwrite=off
#ifdef FRAGMENT
void main() { o_Color = texture(_MainTex, v_Uv) + vec4(texture(_SpecularTex, v_Uv).rgb * _specular_ratio, 0); }
#endif

#pragma pass BaseEx
#pragma state cull=none depth=always depthwrite=off
#ifdef FRAGMENT
void main() {
    vec2 uv = (v_Uv - vec2(_x_offset, _y_offset)) * vec2(_u_div, _v_div);
    o_Color = Over(uv == clamp(uv, 0.0, 1.0) ? textureLod(_CombaineTex, uv, 0.0) : vec4(0));
}
#endif
