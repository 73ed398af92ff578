/*
 * Fits the sun's shadow views around the camera and manages the three-layer depth texture that
 * they are drawn into. Layer 0 serves the slice near the eye and is fitted anew by each Fit.
 * Layers 1 and 2 take turns for the distance: one is sampled while the other is drawn in parts,
 * and they swap when it is complete. Reserve must come before Fit, whose texel size depends on the
 * resolution; UseNear and BeginFarPart then select targets, and Fill passes matrices and texel
 * sizes to the shaders.
 */
#include "engine/render/ShadowMap.h"

#include "engine/render/Device.h"
#include "engine/render/Quality.h"
#include "engine/render/ShaderValues.h"

namespace engine {
namespace {

// The far layer reaches 150 + 330 = 480 metres ahead of the eye and 180 behind it.
constexpr float FarRadius = 330, FarAhead = 150; ///< metres
constexpr float FarDepth = 520;                  ///< metres from the far layer's middle to its ends along the light
constexpr float SmallestFarCaster = 2.5f;        ///< metres across
constexpr int OldestFar = 300;                   ///< frames: what stands about changes too

// Halves and shifts clip space from -1..1 to the 0..1 of texture coordinates and depth: -1 becomes
// 0, 1 stays 1.
Matrix4 ToTexture(const View& view) {
    return Matrix4::Pose(Vector3::One * 0.5f, {}, Vector3::One * 0.5f) * view.viewProjection;
}

}

ShadowMap& ShadowMap::Shared() {
    static ShadowMap& map = *new ShadowMap;
    return map;
}

float ShadowMap::Taps() { return Quality::Current().shadows == Quality::Shadows::All ? 4 : 1; }

void ShadowMap::Reserve() {
    constexpr int Least = 1024; // or distant shadows would be mere blots
    const int resolution = std::clamp(Quality::Current().shadowResolution, Least, 4096);
    static const Name map = "_ShadowMap";
    if (!m_Map || m_Resolution != resolution) Allocate(resolution);
    ShaderValues::Global().SetTexture(map, m_Map);
}

void ShadowMap::Allocate(int resolution) {
    m_Map = NewAsset<Texture>("Shadows", TextureInfo{.width = resolution,
                                                     .height = resolution,
                                                     .depth = 3,
                                                     .format = TextureFormat::Shadow,
                                                     .kind = TextureKind::Array});
    m_Resolution = resolution;
    // The new texture has none of the old depths, so the far layer must be drawn again.
    Forget();
}

View ShadowMap::Place(const View& eye, Quaternion sun, Vector3 center, float radius, float towardsSun,
                      float away) const {
    // Four texels are kept back, two on each side, so the ball still fits after snapping moves it
    // by up to one. Radius 330 at 1024 texels gives 660 / 1020 = 0.647 metres.
    const float texel = 2 * radius / float(m_Resolution - 4);
    Vector3 snapped = sun.Inverse() * center;
    // Moves the view in whole texels across the light, or edges would shimmer as the camera moves.
    // Depth needs no snapping.
    snapped.x = std::floor(snapped.x / texel) * texel;
    snapped.y = std::floor(snapped.y / texel) * texel;
    View view;
    view.rotation = sun;
    view.position = sun * (snapped - Vector3{0, 0, towardsSun});
    view.view = Matrix4::View(view.position, sun);
    const float half = texel * float(m_Resolution) / 2;
    view.projection = Matrix4::Orthographic(-half, half, -half, half, 0, towardsSun + away);
    view.viewProjection = view.projection * view.view;
    view.isOrthographic = view.isShadow = true;
    view.layers = eye.layers;
    view.camera = eye.camera;
    view.detailFactor = eye.detailFactor;
    view.leastSize = 3 * texel;
    view.leastHeight = eye.leastHeight;
    view.detailPosition = eye.position;
    view.FindPlanes();
    return view;
}

void ShadowMap::Fit(const View& eye, Quaternion sun, float distance, float groundHeight) {
    constexpr float Above = 150; // metres towards the sun from where things still cast shadows
    // A sun that creeps along would make all edges crawl: shadows follow it in small steps.
    if (Angle(m_NearSun, sun) > 0.2f) m_NearSun = sun;
    const Matrix4 back = eye.viewProjection.Inverse();
    const Vector3 forward = eye.rotation * Vector3::Forward;
    std::array<Vector3, 8> corners; // of the slice that the near layer serves
    Vector3 center;
    // Bit 0 of a corner's index is its x side, bit 1 its y side and bit 2 the far end.
    // FindCasterPlanes relies on this numbering.
    for (int i = 0; i < 4; ++i) {
        const float x = i & 1 ? 1 : -1, y = i & 2 ? 1 : -1;
        const Vector3 from = back.Project({x, y, -1}), direction = (back.Project({x, y, 1}) - from).Unit();
        const float near = Dot(from - eye.position, forward);
        corners[i] = from;
        // The distance counts along the view direction, so slanted rays run longer: from 0.5 to 50
        // metres at a cosine of 0.8 takes 49.5 / 0.8 = 61.9.
        corners[i + 4] = from + direction * ((distance - near) / std::max(Dot(direction, forward), 1e-3f));
        center += (corners[i] + corners[i + 4]) / 8;
    }
    FindCasterPlanes(corners, m_NearSun * Vector3::Forward);
    // A ball around the slice: its size does not change when the camera turns.
    center = eye.position + forward * Dot(center - eye.position, forward);
    float radius = 0;
    for (const Vector3 corner : corners) radius = std::max(radius, Distance(center, corner));
    // Rounded up to eighths, 41.03 to 41.125, since rounding noise in the radius would change the
    // texel size and with it the snapping grid.
    radius = std::ceil(radius * 8) / 8;
    m_Near = Place(eye, m_NearSun, center, radius, radius + Above, radius);
    m_NearEnd = distance;
    FitFar(eye, sun, groundHeight);
}

void ShadowMap::FitFar(const View& eye, Quaternion sun, float groundHeight) {
    constexpr float Moved = 80, Turned = 1; // metres, degrees
    constexpr float Lost = 250, Jump = 5;   // the same, where the old layer is of no use
    const Vector3 forward = eye.rotation * Vector3::Forward;
    Vector3 center = eye.position + Vector3{forward.x, 0, forward.z}.Unit() * FarAhead;
    center.y = groundHeight;
    const float away = Distance(center, m_FarCenter);
    if (away > Lost || Angle(m_Far.rotation, sun) > Jump) Forget();
    ++m_Age;
    m_HasDrawnPart = false;
    // A drawing under way is never moved, as all its parts must share one view. Without a usable
    // layer there is nothing to keep, so it is placed anew.
    if (m_HasFar && (m_IsDrawingFar || (away < Moved && Angle(m_Far.rotation, sun) < Turned && m_Age < m_Oldest)))
        return;
    // Kept apart from m_Far, which describes the layer still being sampled until BeginFarPart
    // swaps them.
    m_NextFar = Place(eye, sun, center, FarRadius, FarDepth, FarDepth);
    m_NextFar.leastSize = SmallestFarCaster;
    m_FarCenter = center;
    m_Part = m_Age = 0;
    // Each placement doubles the age at which the next is due, up to the limit: 100, 200, then 300
    // frames.
    m_Oldest = std::min(2 * m_Oldest, OldestFar);
    m_IsDrawingFar = true;
}

// The slice, swept towards the sun: its faces that look away from the sun, and a plane along each silhouette edge.
void ShadowMap::FindCasterPlanes(const std::array<Vector3, 8>& corners, Vector3 lightDirection) {
    constexpr float Margin = 0.5f; // metres, for the filter and the offset along the normal
    Vector3 center;
    for (const Vector3 corner : corners) center += corner / 8;
    // The slice's middle decides the sign, so the order of the corners in the cross products does
    // not matter.
    const auto inward = [&](Vector3 point, Vector3 normal) {
        Plane plane = Plane::Through(point, normal.Unit() * (Dot(normal, center - point) < 0 ? -1.0f : 1.0f));
        plane.distance += Margin;
        return plane;
    };
    m_CasterPlanes.clear();
    bool isKept[3][2];
    for (int axis = 0; axis < 3; ++axis)
        for (const int side : {0, 1}) {
            // The cross product of a face's two diagonals gives its normal. Axis 0, side 1 has
            // first = 1, u = 2, v = 4: diagonals 1 to 7 and 5 to 3.
            const int first = side << axis, u = 1 << (axis + 1) % 3, v = 1 << (axis + 2) % 3;
            const Plane face = inward(corners[first], Cross(corners[first + u + v] - corners[first],
                                                            corners[first + u] - corners[first + v]));
            // With light straight down, the bottom face's inward normal points up and is kept; the
            // top face is dropped, so that casters above the slice pass.
            isKept[axis][side] = Dot(face.normal, lightDirection) <= 0;
            if (isKept[axis][side]) m_CasterPlanes.push_back(face);
        }
    for (int axis = 0; axis < 3; ++axis) {
        const int b = (axis + 1) % 3, c = (axis + 2) % 3;
        for (const int sideB : {0, 1})
            for (const int sideC : {0, 1}) {
                // An edge lies on the silhouette when just one of its two faces is kept.
                if (isKept[b][sideB] == isKept[c][sideC]) continue;
                const int from = sideB << b | sideC << c;
                const Vector3 normal = Cross((corners[from | 1 << axis] - corners[from]).Unit(), lightDirection);
                // An edge nearly parallel to the light spans no plane with it. Leaving one out
                // only lets more casters through.
                if (normal.Length() > 0.01f) m_CasterPlanes.push_back(inward(corners[from], normal));
            }
    }
}

void ShadowMap::UseNear() const {
    Device::SetTarget({.depth = m_Map.Get(), .layer = 0});
    Device::Clear({});
}

// Returns the part to draw now, or -1 when there is none. The swap waits for the call after the
// last part, when that part has been drawn.
int ShadowMap::BeginFarPart() {
    if (m_Part == FarParts) {
        if (std::exchange(m_IsDrawingFar, false)) {
            m_Far = m_NextFar;
            // Switches between 1 and 2; layer 0 stays with the near view.
            m_FarLayer = 3 - m_FarLayer;
            m_HasFar = true;
        }
        return -1;
    }
    // One part per Fit while an older layer can stand in; without one, repeated calls go through
    // all parts at once.
    if (m_HasFar && std::exchange(m_HasDrawnPart, true)) return -1;
    Device::SetTarget({.depth = m_Map.Get(), .layer = 3 - m_FarLayer});
    // Later parts add to the same depths, so only the first may clear them.
    if (m_Part == 0) Device::Clear({});
    return m_Part++;
}

void ShadowMap::Fill(FrameBlock& f) const {
    const float texel = 1 / float(m_Resolution);
    f.shadowNear = ToTexture(m_Near);
    f.shadowFar = ToTexture(m_Far);
    f.shadow.z = 1 / m_NearEnd;
    f.shadow.w = texel;
    // Metres per texel: the projection's x scale is 1 / half, so this is the view's width over the
    // resolution. Far matrix, size and layer change together at the swap and always match.
    f.shadowTexels = {2 * texel / m_Near.projection.columns[0].x, 2 * texel / m_Far.projection.columns[0].x,
                      float(m_FarLayer), 0};
}

}
