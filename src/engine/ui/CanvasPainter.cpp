#include "engine/ui/CanvasPainter.h"
#include "engine/render/Device.h"
#include "engine/ui/Sprite.h"

namespace engine {
namespace {

constexpr size_t MaxCorners = 40;            ///< of a shape after clipping
constexpr uint32_t MaxBatchVertices = 65000; ///< what 16-bit indices reach

const VertexLayout Layout{{{0, 3, VertexAttribute::Type::Float, 0}, {1, 2, VertexAttribute::Type::Float, 12}, {2, 4, VertexAttribute::Type::ByteUnit, 20}}, {24, 0, 0}};

struct Names {
    Name texture = "_MainTexture", matrix = "_CanvasMatrix", mask = "MASK", maskMatrix = "_MaskMatrix", maskTexture = "_MaskTexture",
         maskPart = "_MaskPart", maskBorder = "_MaskBorder", maskBorderUv = "_MaskBorderUv", maskSize = "_MaskSize";
};

}

void CanvasPainter::Begin(const View& view) {
    m_View = view;
    m_Vertices.clear();
    m_Indices.clear();
    m_Batches.clear();
    m_Clips.clear();
    m_Masks.clear();
    m_Mask = -1;
    m_Texture = nullptr;
}

void CanvasPainter::SetPlace(const Matrix4& toWorld, float opacity) {
    m_Place = toWorld;
    m_Opacity = opacity;
    const Vector3 x = toWorld.columns[0].XYZ(), y = toWorld.columns[1].XYZ();
    m_PixelsPerUnit = y.Length() * m_View.pixelsPerUnit;
    if (m_View.isPerspective) m_PixelsPerUnit /= std::max(Distance(toWorld.Translation(), m_View.eye), 0.01f);
    const float exact = m_View.canvasScale;
    m_IsAligned = m_View.isPixels && std::abs(x.x - exact) < exact * 0.001f && std::abs(y.y - exact) < exact * 0.001f
               && std::abs(x.y) < exact * 0.001f && std::abs(y.x) < exact * 0.001f;
}

uint32_t CanvasPainter::Tint(Color color) const {
    const auto byte = [](float v) { return uint32_t(Clamp01(v) * 255 + 0.5f); };
    return byte(color.r) | byte(color.g) << 8 | byte(color.b) << 16 | byte(color.a * m_Opacity) << 24;
}

void CanvasPainter::Use(const Texture& texture, const Material* material) {
    m_Texture = &texture;
    m_Material = material;
}

void CanvasPainter::Quad(const Rect& r, const Rect& uv, uint32_t tint) {
    if (!(tint >> 24)) return;
    const Vector3 origin = m_Place.Point({r.x, r.y, 0}), right = m_Place.Direction({r.width, 0, 0}), up = m_Place.Direction({0, r.height, 0});
    const Vertex corners[] = {{origin, {uv.x, uv.y}, tint}, {origin + up, {uv.x, uv.y + uv.height}, tint},
                              {origin + up + right, {uv.x + uv.width, uv.y + uv.height}, tint}, {origin + right, {uv.x + uv.width, uv.y}, tint}};
    AddClipped(corners);
}

void CanvasPainter::PixelQuad(const Rect& r, const Rect& uv, uint32_t tint) {
    const float z = m_Place.columns[3].z;
    const Vertex corners[] = {{{r.x, r.y, z}, {uv.x, uv.y}, tint}, {{r.x, r.y + r.height, z}, {uv.x, uv.y + uv.height}, tint},
                              {{r.x + r.width, r.y + r.height, z}, {uv.x + uv.width, uv.y + uv.height}, tint}, {{r.x + r.width, r.y, z}, {uv.x + uv.width, uv.y}, tint}};
    AddClipped(corners);
}

void CanvasPainter::Polygon(std::span<const Vector2> corners, std::span<const Vector2> uvs, Color color) {
    const uint32_t tint = Tint(color);
    if (!(tint >> 24)) return;
    std::array<Vertex, 8> vertices;
    const size_t count = std::min(corners.size(), vertices.size());
    for (size_t i = 0; i < count; ++i) vertices[i] = {m_Place.Point({corners[i].x, corners[i].y, 0}), uvs[i], tint};
    AddClipped({vertices.data(), count});
}

bool CanvasPainter::IsHidden(const Rect& r) const {
    const Vector3 corners[] = {m_Place.Point({r.x, r.y, 0}), m_Place.Point({r.x + r.width, r.y, 0}),
                               m_Place.Point({r.x, r.y + r.height, 0}), m_Place.Point({r.x + r.width, r.y + r.height, 0})};
    return std::ranges::any_of(m_Clips, [&](const Plane& clip) {
        return std::ranges::all_of(corners, [&](Vector3 corner) { return clip.DistanceTo(corner) <= 0; });
    });
}

void CanvasPainter::AddClipped(std::span<const Vertex> corners) {
    std::array<Vertex, MaxCorners> a, b;
    for (const Plane& clip : m_Clips) {
        size_t inside = 0;
        for (const Vertex& corner : corners) inside += clip.DistanceTo(corner.position) >= 0;
        if (inside == corners.size()) continue;
        if (inside == 0) return;
        // Cut along the mask's edge.
        auto& cut = corners.data() == a.data() ? b : a;
        size_t count = 0;
        for (size_t i = 0; i < corners.size(); ++i) {
            const Vertex &from = corners[i], &to = corners[(i + 1) % corners.size()];
            const float before = clip.DistanceTo(from.position), after = clip.DistanceTo(to.position);
            if (before >= 0) cut[count++] = from;
            if ((before >= 0) != (after >= 0) && count < MaxCorners - 1) {
                const float t = before / (before - after);
                cut[count++] = {LerpUnclamped(from.position, to.position, t), from.uv + (to.uv - from.uv) * t, from.color};
            }
        }
        corners = {cut.data(), count};
    }
    Add(corners);
}

void CanvasPainter::Add(std::span<const Vertex> corners) {
    if (corners.size() < 3 || !m_Texture) return;
    const uint32_t first = uint32_t(m_Vertices.size());
    if (m_Batches.empty() || m_Batches.back().texture != m_Texture || m_Batches.back().material != m_Material || m_Batches.back().mask != m_Mask
        || first - m_Batches.back().firstVertex > MaxBatchVertices)
        m_Batches.push_back({m_Texture, m_Material, m_Mask, first, uint32_t(m_Indices.size())});
    const uint32_t from = first - m_Batches.back().firstVertex;
    m_Vertices.insert(m_Vertices.end(), corners.begin(), corners.end());
    for (size_t i = 2; i < corners.size(); ++i)
        for (const size_t corner : {size_t(0), i - 1, i}) m_Indices.push_back(uint16_t(from + corner));
}

void CanvasPainter::PushClip(const Rect& r) {
    const Vector3 low = m_Place.Point({r.x, r.y, 0}), high = m_Place.Point({r.x + r.width, r.y + r.height, 0});
    const Vector3 right = m_Place.Direction(Vector3::Right).Unit(), up = m_Place.Direction(Vector3::Up).Unit();
    m_Clips.insert(m_Clips.end(), {Plane::Through(low, right), Plane::Through(low, up), Plane::Through(high, -right), Plane::Through(high, -up)});
}

void CanvasPainter::PopClip() { m_Clips.resize(m_Clips.size() - 4); }

void CanvasPainter::PushMask(const Rect& rect, const Sprite* sprite, bool isInverted) {
    m_Masks.push_back({m_Place.Inverse(), rect, sprite, isInverted, m_Mask});
    m_Mask = int(m_Masks.size()) - 1;
}

void CanvasPainter::PopMask() { m_Mask = m_Masks[m_Mask].outer; }

void CanvasPainter::End() {
    static const Names names;
    static const Held<Material> own(new Material(Shader::Find("canvas")));
    static ShaderValues values;
    values.SetMatrix(names.matrix, m_View.toScreen);
    for (size_t i = 0; i < m_Batches.size(); ++i) {
        const Batch& batch = m_Batches[i];
        const bool isLast = i + 1 == m_Batches.size();
        const uint32_t endVertex = isLast ? uint32_t(m_Vertices.size()) : m_Batches[i + 1].firstVertex;
        const uint32_t endIndex = isLast ? uint32_t(m_Indices.size()) : m_Batches[i + 1].firstIndex;

        Draw draw;
        draw.material = batch.material ? batch.material : own.Get();
        draw.block = &values;
        draw.layout = &Layout;
        draw.count = int(endIndex - batch.firstIndex);
        values.SetTexture(names.texture, const_cast<Texture*>(batch.texture));
        if (batch.mask >= 0) {
            const Mask& mask = m_Masks[batch.mask];
            Matrix4 toCorner;
            toCorner.columns[3] = {-mask.rect.x, -mask.rect.y, 0, 1};
            values.SetMatrix(names.maskMatrix, toCorner * mask.fromWorld);
            Vector4 border, borderUv;
            if (mask.sprite) {
                const Sprite::Source source = mask.sprite->SourceFor(1);
                values.SetTexture(names.maskTexture, source.texture);
                values.SetVector(names.maskPart, {source.uv.x, source.uv.y, source.uv.width, source.uv.height});
                const Vector4 pixels = mask.sprite->Border();
                const Rect part = mask.sprite->Part();
                border = pixels * (1 / mask.sprite->PixelsPerUnit());
                borderUv = {pixels.x / part.width, pixels.y / part.height, pixels.z / part.width, pixels.w / part.height};
            } else values.SetTexture(names.maskTexture, {});
            values.SetVector(names.maskBorder, border);
            values.SetVector(names.maskBorderUv, borderUv);
            values.SetVector(names.maskSize, {mask.rect.width, mask.rect.height, mask.isInverted ? 1.0f : 0.0f, 0});
            draw.moreKeywords = draw.material->Shader()->KeywordBit(names.mask);
        }
        const std::span<const Vertex> vertices{&m_Vertices[batch.firstVertex], endVertex - batch.firstVertex};
        Device::SubmitTransient(draw, std::as_bytes(vertices), {&m_Indices[batch.firstIndex], endIndex - batch.firstIndex});
    }
}

}
