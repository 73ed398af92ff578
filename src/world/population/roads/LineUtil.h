/*
 * Plane geometry: a cross product and a tolerant comparison, and the segment intersection built on
 * them.
 */
#pragma once
#include "engine/math/Vector.h"

namespace App {

struct LineUtil {
    static float CrossProduct2D(engine::Vector2 a, engine::Vector2 b) { return a.x * b.y - a.y * b.x; }
    static bool Approximately(float a, float b, float tolerance = 1e-5f) { return std::abs(a - b) <= tolerance; }
    template <class T>
    static void Swap(T& a, T& b) {
        std::swap(a, b);
    }

    /// Overlapping collinear segments meet in the middle of the overlap. `intersection` is zero when they do not meet.
    static bool IntersectLineSegments2D(engine::Vector2 p1start, engine::Vector2 p1end, engine::Vector2 p2start,
                                        engine::Vector2 p2end, engine::Vector2& intersection) {
        const engine::Vector2 r = p1end - p1start, s = p2end - p2start, q = p2start - p1start;
        const float d = CrossProduct2D(r, s), c = CrossProduct2D(q, r);
        intersection = {};
        if (Approximately(d, 0)) {
            // Parallel but apart, or a first segment without length, by which the next line would
            // divide.
            if (!Approximately(c, 0) || r.LengthSquared() == 0) return false;
            // The second segment's ends as fractions of the first: (0,0)-(10,0) and (4,0)-(14,0)
            // give 0.4 and 1.4, cut to 0.4 and 1, so they meet at (7,0).
            float t0 = Dot(q, r) / r.LengthSquared(), t1 = t0 + Dot(s, r) / r.LengthSquared();
            if (Dot(s, r) < 0) Swap(t0, t1);
            if (t0 > 1 || t1 < 0) return false;
            intersection = p1start + r * ((std::max(t0, 0.0f) + std::min(t1, 1.0f)) / 2);
            return true;
        }
        // Fractions along the second and the first segment; touching at an end counts.
        const float u = c / d, t = CrossProduct2D(q, s) / d;
        if (u < 0 || u > 1 || t < 0 || t > 1) return false;
        intersection = p1start + r * t;
        return true;
    }
};

}
