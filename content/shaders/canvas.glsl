// Where the points of canvases are, and what their masks leave of them.
#pragma keywords MASK
VARYING vec2 v_Uv;
VARYING vec4 v_Color;
#ifdef MASK
VARYING vec2 v_Mask;
#endif

#ifdef VERTEX
layout(location = 0) in vec3 a_Position;
layout(location = 1) in vec2 a_Uv;
layout(location = 2) in vec4 a_Color;
uniform mat4 _CanvasMatrix;
#ifdef MASK
uniform mat4 _MaskMatrix;       // to the mask's rectangle, in its units from the lower left
#endif

void CanvasVertex() {
    gl_Position = _CanvasMatrix * vec4(a_Position, 1.0);
    v_Uv = a_Uv;
    v_Color = a_Color;
#ifdef MASK
    v_Mask = (_MaskMatrix * vec4(a_Position, 1.0)).xy;
#endif
}
#else
uniform sampler2D _MainTexture;

#ifdef MASK
uniform sampler2D _MaskTexture;
uniform vec4 _MaskPart;         // the mask's picture in its texture: x, y, width, height
uniform vec4 _MaskBorder;       // left, bottom, right, top, in the mask's units
uniform vec4 _MaskBorderUv;     // the same as parts of the picture
uniform vec4 _MaskSize;         // width, height; z is 1 for an inverted mask

// Where a place between two borders lies in the picture: borders keep their size, the middle stretches.
float Slice(float at, float size, float low, float high, float lowUv, float highUv) {
    if (at < low) return at / low * lowUv;
    if (at > size - high) return 1.0 - (size - at) / high * highUv;
    return mix(lowUv, 1.0 - highUv, (at - low) / max(size - low - high, 0.0001));
}
float CanvasMask() {
    vec2 uv = vec2(Slice(v_Mask.x, _MaskSize.x, _MaskBorder.x, _MaskBorder.z, _MaskBorderUv.x, _MaskBorderUv.z),
                   Slice(v_Mask.y, _MaskSize.y, _MaskBorder.y, _MaskBorder.w, _MaskBorderUv.y, _MaskBorderUv.w));
    float shape = textureLod(_MaskTexture, _MaskPart.xy + clamp(uv, 0.0, 1.0) * _MaskPart.zw, 0.0).a;
    vec2 inside = step(vec2(0.0), v_Mask) * step(v_Mask, _MaskSize.xy);
    shape *= inside.x * inside.y;
    return mix(shape, 1.0 - shape, _MaskSize.z);
}
#else
float CanvasMask() { return 1.0; }
#endif

/// The last step: masked, and multiplied by its opacity.
vec4 CanvasColor(vec4 color) {
    color.a *= CanvasMask();
    return vec4(color.rgb * color.a, color.a);
}
#endif
