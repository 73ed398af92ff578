/*
 * Derives the six clip planes of a view from its combined matrix and tests boxes against them.
 * `FindPlanes` has to run after each change of `viewProjection`, as `Sees` looks only at the
 * stored planes.
 */
#include "engine/render/View.h"

namespace engine {

void View::FindPlanes() {
    const Vector4* c = viewProjection.columns;
    const auto row = [&](int i) { return Vector4{(&c[0].x)[i], (&c[1].x)[i], (&c[2].x)[i], (&c[3].x)[i]}; };
    const Vector4 w = row(3);
    for (int i = 0; i < 6; ++i) {
        // Even and odd i give the two sides of one axis: 0 and 1 bound x, 4 and 5 bound z.
        const Vector4 p = i & 1 ? w - row(i / 2) : w + row(i / 2);
        const float length = std::max(p.XYZ().Length(), 1e-20f);
        planes[i] = {p.XYZ() / length, p.w / length};
    }
}

bool View::Sees(const Bounds& box) const {
    const Vector3 center = box.Center(), extents = box.Extents();
    for (const Plane& plane : planes) {
        const Vector3 n = plane.normal;
        // The extents projected on the normal reach the corner farthest inside. A box that
        // straddles planes passes, even if it misses the view near an edge.
        if (plane.DistanceTo(center) + std::abs(n.x) * extents.x + std::abs(n.y) * extents.y +
                std::abs(n.z) * extents.z <
            0)
            return false;
    }
    return true;
}

}
