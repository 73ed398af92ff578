/*
 * Gathers quads in one point buffer and hands them to the draw list in batches that share a single
 * index table. Loose quads and ribbons both end up in that buffer, which is drained when full and
 * again on destruction. The buffer is static and the constructor empties it, so a second Quads
 * started before the first is destroyed would discard its pending points.
 */
#include "engine/effects/Quads.h"

namespace engine {

std::vector<Quads::Point> Quads::s_Points;

namespace {

// At four points a quad this gives 64000, so the highest index is 63999; above 16384 quads a
// uint16_t would wrap.
constexpr size_t Most = 16000; ///< in one draw

const std::vector<uint16_t>& Indices() {
    static const auto indices = [] {
        std::vector<uint16_t> made;
        for (size_t quad = 0; quad < Most; ++quad)
            for (const int corner : {0, 3, 2, 0, 2, 1}) made.push_back(uint16_t(quad * 4 + corner));
        return made;
    }();
    return indices;
}

}

Quads::Quads(DrawList& list, const Material& material, Vector3 center, const ShaderValues* values, int order)
    : m_List(list),
      m_Material(material),
      m_Center(center),
      m_Values(values && !values->IsEmpty() ? values : nullptr),
      m_Order(order) {
    s_Points.clear();
}

std::array<uint8_t, 4> Quads::Pack(Color color) {
    const auto channel = [](float c) { return uint8_t(Clamp01(c) * 255 + 0.5f); };
    return {channel(color.r), channel(color.g), channel(color.b), uint8_t(Clamp01(color.a) * 255 + 0.5f)};
}

void Quads::Add(const std::array<Vector3, 4>& c, std::array<uint8_t, 4> color, Rect uv) {
    Add({At(c[0], color, {uv.x, uv.y}), At(c[1], color, {uv.x + uv.width, uv.y}),
         At(c[2], color, {uv.x + uv.width, uv.y + uv.height}), At(c[3], color, {uv.x, uv.y + uv.height})});
}

void Quads::Add(const std::array<Point, 4>& points) {
    s_Points.insert(s_Points.end(), points.begin(), points.end());
    if (s_Points.size() >= Most * 4) Flush();
}

void Quads::AddRibbon(std::span<const Knot> knots, const View& view) {
    Vector3 side;
    std::array<Point, 2> before;
    for (size_t i = 0; i < knots.size(); ++i) {
        const Vector3 at = knots[i].position,
                      way = knots[std::min(i + 1, knots.size() - 1)].position - knots[i > 0 ? i - 1 : 0].position;
        const Vector3 sight = view.isOrthographic ? view.rotation * Vector3::Forward : at - view.position;
        // A knot whose way runs along the line of sight, or has no length, gives no direction and
        // keeps the last side. A side turned mostly against the last one is negated, or the ribbon
        // would cross over itself between the two knots.
        if (const Vector3 across = Cross(way, sight).Unit(); across != Vector3::Zero)
            side = Dot(across, side) < -0.7f ? -across : across;
        const Vector3 half = (knots[i].side == Vector3::Zero ? side : knots[i].side) * (knots[i].width / 2);
        const std::array<Point, 2> now{At(at + half, knots[i].color, {knots[i].along, 0}),
                                       At(at - half, knots[i].color, {knots[i].along, 1})};
        if (i > 0) Add({before[0], now[0], now[1], before[1]});
        before = now;
    }
}

void Quads::Flush() {
    // Six indices for every four points: 12 points use the first 18.
    if (!s_Points.empty())
        m_List.AddTriangles(m_Material, s_Points, std::span(Indices()).first(s_Points.size() / 4 * 6), m_Center,
                            m_Values, m_Order);
    s_Points.clear();
}

}
