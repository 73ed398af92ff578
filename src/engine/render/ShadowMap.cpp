#include "engine/render/ShadowMap.h"

#include "engine/render/Device.h"

namespace engine {

void ShadowMap::Reserve(int cascades, int resolution) {
    if (m_Map && m_Resolution == resolution && m_Cascades == cascades) return;
    m_Map = NewAsset<Texture>(
        "Shadows", TextureInfo{.width = resolution * cascades, .height = resolution, .format = TextureFormat::Shadow});
    m_Resolution = resolution;
    m_Cascades = cascades;
    Forget();
}

void ShadowMap::Fit(const View& eye, Quaternion sun, float distance) {
    constexpr float Above = 150; // metres towards the sun from where things still cast shadows
    constexpr std::array<int, MaxCascades> Lasts{1, 2, 4}; ///< frames
    // A sun that creeps along would make all edges crawl: shadows follow it in small steps.
    if (Angle(m_Sun, sun) > 0.2f) {
        m_Sun = sun;
        Forget();
    }
    sun = m_Sun;
    const int cascades = m_Cascades, resolution = m_Resolution;
    const Matrix4 back = eye.viewProjection.Inverse();
    const Vector3 forward = eye.rotation * Vector3::Forward;
    std::array<Ray, 4> edges;   // of what the camera sees
    std::array<float, 4> steps; // along an edge for one metre forward
    float near = 0;
    for (int i = 0; i < 4; ++i) {
        const float x = i & 1 ? 1 : -1, y = i & 2 ? 1 : -1;
        const Vector3 from = back.Project({x, y, -1}), to = back.Project({x, y, 1});
        edges[i] = {from, (to - from).Unit()};
        steps[i] = 1 / std::max(Dot(edges[i].direction, forward), 1e-3f);
        near = Dot(from - eye.position, forward);
    }
    m_Ends.w = distance;
    float start = near;
    for (int i = 0; i < cascades; ++i) {
        const float part = float(i + 1) / float(cascades);
        const float end = distance * (0.35f * part + 0.65f * part * part * part);
        // A ball around the slice: its size does not change when the camera turns.
        Vector3 center;
        std::array<Vector3, 8> corners;
        for (int k = 0; k < 8; ++k)
            center += (corners[k] = edges[k & 3].At(((k < 4 ? start : end) - near) * steps[k & 3])) / 8;
        if (i == 0) FindCasterPlanes(corners, sun * Vector3::Forward);
        center = eye.position + forward * Dot(center - eye.position, forward);
        float radius = 0;
        for (const Vector3 corner : corners) radius = std::max(radius, Distance(center, corner));
        radius = std::ceil(radius * 8) / 8;

        if (i > 0) radius *= 1.1f; // the camera moves on meanwhile
        const bool isLost = Distance(center, m_Centers[i]) > radius * 0.08f;
        start = end;
        (&m_Ends.x)[i] = i + 1 < cascades ? end : 1e9f;
        if (++m_Age[i] < Lasts[i] && !isLost) continue;
        if (i == 2 && m_Age[1] == 0 && m_Age[2] < 2 * Lasts[2] && !isLost) continue; // never both in one frame
        m_Age[i] = 0;
        m_Centers[i] = center;

        const float texel = 2 * radius / float(resolution - 4);
        Vector3 place = sun.Inverse() * center;
        place.x = std::floor(place.x / texel) * texel;
        place.y = std::floor(place.y / texel) * texel;
        View& view = m_Views[i];
        view.rotation = sun;
        view.position = sun * (place - Vector3{0, 0, radius + Above});
        view.view = Matrix4::View(view.position, sun);
        const float half = texel * float(resolution) / 2;
        view.projection = Matrix4::Orthographic(-half, half, -half, half, 0, 2 * radius + Above);
        view.viewProjection = view.projection * view.view;
        view.isOrthographic = view.isShadow = true;
        view.layers = eye.layers;
        view.layerDistances = {};
        view.camera = eye.camera;
        view.detailFactor = eye.detailFactor;
        view.leastSize = 3 * texel;
        view.leastHeight = eye.leastHeight;
        view.FindPlanes();
        view.detailPosition = eye.position;
        (&m_Texels.x)[i] = texel;
    }
}

// The slice, swept towards the sun: its faces that look away from the sun, and a plane along each silhouette edge.
void ShadowMap::FindCasterPlanes(const std::array<Vector3, 8>& corners, Vector3 lightDirection) {
    constexpr float Margin = 0.5f; // metres, for the filter and the offset along the normal
    Vector3 center;
    for (const Vector3 corner : corners) center += corner / 8;
    const auto inward = [&](Vector3 point, Vector3 normal) {
        Plane plane = Plane::Through(point, normal.Unit() * (Dot(normal, center - point) < 0 ? -1.0f : 1.0f));
        plane.distance += Margin;
        return plane;
    };
    m_CasterPlanes.clear();
    bool isKept[3][2];
    for (int axis = 0; axis < 3; ++axis)
        for (const int side : {0, 1}) {
            const int first = side << axis, u = 1 << (axis + 1) % 3, v = 1 << (axis + 2) % 3;
            const Plane face = inward(corners[first], Cross(corners[first + u + v] - corners[first],
                                                            corners[first + u] - corners[first + v]));
            isKept[axis][side] = Dot(face.normal, lightDirection) <= 0;
            if (isKept[axis][side]) m_CasterPlanes.push_back(face);
        }
    for (int axis = 0; axis < 3; ++axis) {
        const int b = (axis + 1) % 3, c = (axis + 2) % 3;
        for (const int sideB : {0, 1})
            for (const int sideC : {0, 1}) {
                if (isKept[b][sideB] == isKept[c][sideC]) continue;
                const int from = sideB << b | sideC << c;
                const Vector3 normal = Cross((corners[from | 1 << axis] - corners[from]).Unit(), lightDirection);
                if (normal.Length() > 0.01f) m_CasterPlanes.push_back(inward(corners[from], normal));
            }
    }
}

void ShadowMap::Use(int cascade) {
    const float size = float(m_Resolution);
    const Rect part{size * float(cascade), 0, size, size};
    if (Device::CurrentTarget().depth != m_Map.Get()) Device::SetTarget({.depth = m_Map.Get()});
    Device::SetViewport(part);
    Device::SetScissor(part);
    Device::Clear({});
}

void ShadowMap::Fill(FrameBlock& f) const {
    // All cascades look the same way: they differ by a scale and an offset.
    const float part = 1 / float(m_Cascades);
    f.sunView = Matrix4::View({}, m_Views[0].rotation);
    for (int i = 0; i < m_Cascades; ++i) {
        const View& view = m_Views[i];
        const Vector4* p = view.projection.columns;
        const Vector3 scale{p[0].x, p[1].y, p[2].z}, offset = p[3].XYZ() + scale * view.view.Translation();
        f.shadowScale[i] = {scale * 0.5f * Vector3{part, 1, 1}, (&m_Texels.x)[i]};
        f.shadowOffset[i] = {
            Vector3{(offset.x * 0.5f + 0.5f + float(i)) * part, offset.y * 0.5f + 0.5f, offset.z * 0.5f + 0.5f}, 0};
    }
    f.shadowEnds = m_Ends;
}

}
