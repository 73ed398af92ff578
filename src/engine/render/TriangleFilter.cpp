/*
 * Sorts out triangles that cannot colour a pixel before they are drawn. The constructor folds
 * view, object and viewport into one matrix, and `Keep` runs cheap tests first: beyond an edge,
 * between pixel middles, wrong side, then single middles. Doubtful cases are kept, so a survivor
 * may still colour nothing.
 */
#include "engine/render/TriangleFilter.h"

namespace engine {

TriangleFilter::TriangleFilter(const View& view, Vector2 pixels, const Matrix4& toWorld, Side side) : m_Side(side) {
    const Matrix4 matrix = view.viewProjection * toWorld;
    const float x = pixels.x / 2, y = pixels.y / 2;
    for (int i = 0; i < 4; ++i) {
        const Vector4& column = matrix.columns[i];
        // Scaled by half the viewport but not yet divided by depth, so corners behind the eye can
        // still be tested against the edges. The third lane is unused.
        m_ToPixels[i] = Lanes{column.x * x, column.y * y, 0, column.w};
    }
    m_Half = {x, y, x, y};
}

int TriangleFilter::Keep(const Vector3* point, size_t stride, std::span<uint16_t> triangles) const {
    using Bits = int __attribute__((vector_size(16)));
    constexpr float Nearest = 1e-3f;     // depth from which on a triangle is projected
    constexpr float Rounding = 1 / 64.f; // pixels by which the rasteriser may see a corner elsewhere
    constexpr float ToWhole = 12582912;  // added and taken away again, it rounds a small number
    constexpr float FewMiddles = 4;      // so many are looked at one by one
    const auto place = [&](uint16_t index) {
        const Vector3& p =
            *reinterpret_cast<const Vector3*>(reinterpret_cast<const std::byte*>(point) + index * stride);
        return m_ToPixels[0] * p.x + m_ToPixels[1] * p.y + m_ToPixels[2] * p.z + m_ToPixels[3];
    };
    const auto beyond = [&](Lanes p) { // the right, upper, left and lower edge
        return __builtin_shufflevector(p, -p, 0, 1, 4, 5) > __builtin_shufflevector(p, p, 3, 3, 3, 3) * m_Half;
    };
    uint16_t* next = triangles.data();
    // One or two indices left over at the end are ignored.
    for (size_t i = 0; i + 2 < triangles.size(); i += 3) {
        const Lanes a = place(triangles[i]), b = place(triangles[i + 1]), c = place(triangles[i + 2]);
        // Dropped only if all three corners lie beyond the same edge; corners beyond different
        // edges may span the view.
        const auto outside = std::bit_cast<std::array<uint64_t, 2>>(Bits(beyond(a) & beyond(b) & beyond(c)));
        if (outside[0] | outside[1]) continue;
        // Copied before the verdict: a triangle is dropped by not moving `next`, which never
        // overtakes `i`.
        for (size_t corner = 0; corner < 3; ++corner) next[corner] = triangles[i + corner];
        if (a[3] < Nearest || b[3] < Nearest || c[3] < Nearest) {
            next += 3;
            continue;
        }
        const Lanes inverse = 1 / Lanes{a[3], b[3], c[3], 1};
        const Lanes p = a * inverse[0] + m_Half, q = b * inverse[1] + m_Half, r = c * inverse[2] + m_Half;
        const Lanes low = p < q ? (p < r ? p : r) : (q < r ? q : r), high = p > q ? (p > r ? p : r) : (q > r ? q : r);
        // Floats of this size lie 1 apart, so adding rounds. From 2.6 to 3.4 both ends give 3: no
        // column, as the middles 2.5 and 3.5 are missed. From 2.4 to 3.4 it is 2 and 3, which
        // leaves the middle 2.5.
        const Lanes first = (low - Rounding) + ToWhole, last = (high + Rounding) + ToWhole;
        const float columns = last[0] - first[0], rows = last[1] - first[1]; // of pixel middles that it may cover
        if (columns == 0 || rows == 0) continue;
        const Lanes u = q - p, v = r - q, w = p - r, size = high - low;
        // Twice the signed area, positive for counter-clockwise; `blur` is how far rounded corners
        // may shift it.
        const float turn = u[0] * v[1] - u[1] * v[0], blur = (size[0] + size[1]) * Rounding;
        if (m_Side == Side::Clockwise ? turn > blur : m_Side == Side::CounterClockwise && turn < -blur) continue;
        if (columns * rows <= FewMiddles) {
            // Flips the edge tests of clockwise triangles, so that inside is positive for both.
            const float side = turn < 0 ? -1 : 1;
            const auto isWithin = [&](Lanes corner, Lanes edge, float x, float y) {
                return (edge[0] * (y - corner[1]) - edge[1] * (x - corner[0])) * side >= -blur;
            };
            bool isSeen = false;
            for (float y = first[1] - ToWhole + 0.5f; y < high[1] + Rounding; ++y)
                for (float x = first[0] - ToWhole + 0.5f; x < high[0] + Rounding; ++x)
                    isSeen |= isWithin(p, u, x, y) && isWithin(q, v, x, y) && isWithin(r, w, x, y);
            if (!isSeen) continue;
        }
        next += 3;
    }
    return int(next - triangles.data());
}

}
