/*
 * Rasterises boxes that block sight into a coarse grid of 1 / depth, then tests other boxes
 * against it. Draw has to run first for a view: it derives the rays through the cells and hands
 * each occluder worth drawing to DrawBox. That turns the box into linear functions of the cell
 * coordinates, some for its outline and some for its depth, which Fill evaluates row by row. Hides
 * projects a box with the matrix that Draw kept and compares it with the cells it touches.
 */
#include "engine/render/OcclusionBuffer.h"

#include "engine/render/Camera.h"
#include "engine/render/Occluder.h"
#include "engine/render/RendererRegistry.h"
#include "engine/scene/Sceneling.h"

namespace engine {
namespace {

using Lanes = float __attribute__((vector_size(16)));

constexpr float SmallestOccluder = 0.04f; ///< size over distance
constexpr float NearestDepth = 0.05f;     ///< metres; boxes that come nearer count as visible
constexpr float WallThickness = 0.22f;    ///< metres by which an occluder may lie inside what it stands for

}

void OcclusionBuffer::Draw(const View& view) {
    // Hides answers false while this is set, so each early return below leaves everything visible.
    m_IsEmpty = true;
    if (view.isOrthographic || Occluder::All().empty() ||
        (view.camera && view.camera->Clipped(view.viewProjection) != view.viewProjection))
        return;
    const Vector4* p = view.projection.columns;
    m_RayX = view.rotation * Vector3{2 / (p[0].x * Width), 0, 0};
    m_RayY = view.rotation * Vector3{0, 2 / (p[1].y * Height), 0};
    // The ray through x = 0 meets the left border, where the clip coordinate is -1, and x = 128 of
    // 256 meets the middle. With z = 1 the distance along a ray is counted in depth, not in
    // length.
    m_RayOrigin = view.rotation * Vector3{(p[2].x - 1) / p[0].x, (p[2].y - 1) / p[1].y, 1};
    const Vector3 half{Width / 2.0f, Height / 2.0f, 1};
    m_ToCells = Matrix4::Pose(half, {}, half) * view.viewProjection;
    m_Cells.assign(Width * Height, 0);

    // A wall that the near plane cuts open hides nothing.
    const float nearReach = WallThickness - view.planes[4].DistanceTo(view.position) * m_RayOrigin.Length();
    for (const Occluder* occluder : Occluder::All()) {
        const Sceneling& object = *occluder->Sceneling();
        if (!occluder->IsEnabled() || !(view.layers >> object.Layer() & 1)) continue;
        const Matrix4 toWorld = object.ToWorld();
        const Bounds local = occluder->LocalBounds(), world = local.Transformed(toWorld);
        const float distance = Distance(world.ClosestPoint(view.position), view.position);
        // The world box encloses the turned one, so its distance is never too large, and the
        // dearer test in the object's space is needed only here. nearReach is the wall's thickness
        // plus the way to a corner of the near plane: at 0.1 m and a corner ray of length 1.5 that
        // is 0.22 + 0.15 = 0.37 m.
        if (distance <= nearReach) {
            const Vector3 nearest = toWorld.Point(local.ClosestPoint(toWorld.Inverse().Point(view.position)));
            const float gap = Distance(nearest, view.position);
            if (gap <= WallThickness) { // a building's walls, also those around its other boxes, are open from within
                // Boxes drawn earlier in this loop may have cleared the flag; setting it again
                // discards them too.
                m_IsEmpty = true;
                return;
            }
            if (gap <= nearReach) continue;
        }
        // A box with a diagonal of 2 m is left out beyond 50 m, as 50 * 0.04 = 2.
        if (world.Size().Length() < distance * SmallestOccluder || !view.Sees(world)) continue;
        if (!RendererRegistry::IsGrown(view, local, object)) continue; // beside the smaller house one sees farther
        DrawBox(toWorld, local, view.position);
    }
}

// Each silhouette edge spans a plane with the eye, and a ray hits the box when it lies inside all of them. That needs
// no clipping for boxes that reach behind the camera.
void OcclusionBuffer::DrawBox(const Matrix4& toWorld, const Bounds& box, Vector3 eye) {
    const Matrix4 toLocal = toWorld.Inverse();
    // Directions are not normalised after the change of space, so a ray's parameter remains its
    // depth in metres.
    const Vector3 rayX = toLocal.Direction(m_RayX), rayY = toLocal.Direction(m_RayY),
                  rayOrigin = toLocal.Direction(m_RayOrigin);
    eye = toLocal.Point(eye);
    const Vector3 ends[] = {box.min - eye, box.max - eye}, center = box.Center() - eye;
    // An axis has at most one side that faces the eye, and none when the eye lies between its two
    // planes.
    const auto isFacing = [&](int axis, int side) { return side ? ends[1][axis] < 0 : ends[0][axis] > 0; };
    // Of a ray's part along the normal, the least value within the cell that starts at (x, y).
    const auto along = [&](Vector3 normal) {
        const float x = Dot(normal, rayX), y = Dot(normal, rayY);
        // A linear function is least at a corner of the cell: with x = -0.5 and y = 0.2 that is
        // the corner at (1, 0), hence -0.5 is added. If this is positive, the whole cell is inside
        // the edge.
        return Gradient{x, y, Dot(normal, rayOrigin) + std::min(x, 0.0f) + std::min(y, 0.0f)};
    };

    std::array<Gradient, 3> depths;
    std::array<Gradient, 6> edges;
    size_t edgeCount = 0;
    for (int a = 0; a < 3; ++a) {
        // An axis without a facing side must not limit the minimum that Fill takes.
        depths[a] = {0, 0, INFINITY};
        for (const int side : {0, 1}) {
            if (!isFacing(a, side)) continue;
            Vector3 normal;
            // A ray meets the plane at t = end / ray[a], so 1 / t = ray[a] / end, which is linear
            // over the cells. The end is not zero here, as the side faces the eye.
            normal[a] = 1 / ends[side][a];
            depths[a] = along(normal);
        }
        const int b = (a + 1) % 3, c = (a + 2) % 3;
        for (const int sideB : {0, 1})
            for (const int sideC : {0, 1}) {
                // An edge belongs to the outline when just one of its two faces is seen. That
                // makes 4 edges for one visible face and 6 for two or three, so `edges` has room.
                if (isFacing(b, sideB) == isFacing(c, sideC)) continue;
                Vector3 normal;
                // This normal is at right angles to axis a and to the way from the eye to the
                // edge; below it is turned towards the box's centre.
                normal[b] = ends[sideC][c];
                normal[c] = -ends[sideB][b];
                edges[edgeCount++] = along(Dot(normal, center) < 0 ? -normal : normal);
            }
    }
    if (edgeCount > 0) Fill(std::span(edges).first(edgeCount), depths);
}

void OcclusionBuffer::Fill(std::span<const Gradient> edges, const std::array<Gradient, 3>& depths) {
    for (int y = 0; y < Height; ++y) {
        float first = 0, last = Width - 1;
        for (const Gradient& edge : edges) {
            const float start = edge.y * float(y) + edge.constant;
            if (edge.x > 0)
                first = std::max(first, -start / edge.x);
            else if (edge.x < 0)
                last = std::min(last, -start / edge.x);
            else if (start < 0)
                last = -1;
        }
        // Written so that a NaN skips the row as well.
        if (!(first <= last)) continue;
        m_IsEmpty = false;
        const Vector3 starts = Vector3{depths[0].y, depths[1].y, depths[2].y} * float(y) +
                               Vector3{depths[0].constant, depths[1].constant, depths[2].constant},
                      slopes{depths[0].x, depths[1].x, depths[2].x};
        float* row = &m_Cells[size_t(y) * Width];
        // Rounds inwards: from 3.2 to 6.7 the cells 4, 5 and 6 are filled.
        for (int x = int(std::ceil(first)), end = int(last) + 1; x < end; ++x) {
            const Vector3 each = starts + slopes * float(x);
            // A ray enters a convex box through the last facing plane it crosses, the one with the
            // least 1 / depth. Among several occluders the cell then keeps the greatest, hence the
            // nearest.
            const float xy = each.x < each.y ? each.x : each.y, depth = xy < each.z ? xy : each.z;
            row[x] = row[x] > depth ? row[x] : depth;
        }
    }
}

bool OcclusionBuffer::Hides(const Bounds& box) const {
    // Has to come first: before the first full Draw the cells have no storage.
    if (m_IsEmpty) return false;
    const auto lanes = [](Vector4 v) { return Lanes{v.x, v.y, v.z, v.w}; };
    const Vector3 size = box.Size();
    // The projection is linear before the division by w, so one corner and three edge vectors give
    // all eight corners.
    const Lanes origin = lanes(m_ToCells * Vector4(box.min, 1)), dx = lanes(m_ToCells.columns[0]) * size.x,
                dy = lanes(m_ToCells.columns[1]) * size.y, dz = lanes(m_ToCells.columns[2]) * size.z;
    float left = INFINITY, right = -INFINITY, bottom = INFINITY, top = -INFINITY, nearest = 0;
    for (const Lanes corner : {origin, origin + dx, origin + dy, origin + dx + dy, origin + dz, origin + dx + dz,
                               origin + dy + dz, origin + dx + dy + dz}) {
        // Too near or behind the eye, the division below would give no usable rectangle.
        if (!(corner[3] > NearestDepth)) return false;
        const float inverse = 1 / corner[3];
        left = std::min(left, corner[0] * inverse);
        right = std::max(right, corner[0] * inverse);
        bottom = std::min(bottom, corner[1] * inverse);
        top = std::max(top, corner[1] * inverse);
        nearest = std::max(nearest, inverse);
    }
    // The clamped ends keep the indices within the grid, and the last cell is included even when
    // only touched.
    const int x0 = int(Clamp(left, 0, Width - 1)), x1 = int(Clamp(right, 0, Width - 1));
    // From the top, where the sky usually shows first.
    for (int y = int(Clamp(top, 0, Height - 1)), end = int(Clamp(bottom, 0, Height - 1)); y >= end; --y) {
        const float* row = &m_Cells[size_t(y) * Width];
        int open = 0;
        // With its nearest corner at 10 m the box has 0.1: a cell at 8 m holds 0.125 and hides it,
        // one at 12 m holds 0.083 and does not. An empty cell holds 0 and is always open.
        for (int x = x0; x <= x1; ++x) open |= row[x] <= nearest;
        if (open) return false;
    }
    return true;
}

}
