/*
 * Finds sphere hits by solving a quadratic equation along the line, and the overlap of two
 * segments by sorting their four end points along a common direction.
 */
#include "foundation/util/time/MathHelper.h"
#include "engine/math/Random.h"

using engine::Vector3;

namespace App {

bool MathHelper::HitProbabilityPerMinute(float hitPerMinute, float deltaTime) {
    // At 30 hits a minute and frames of 0.02 s the chance is 0.01, one frame in a hundred.
    return engine::Random::Value() <= hitPerMinute / 60 * deltaTime;
}

engine::List<Vector3> MathHelper::LineCircleIntersection(Vector3 center, float radius, Vector3 rayStart,
                                                         Vector3 rayEnd) {
    const Vector3 d = rayEnd - rayStart, f = rayStart - center;
    const float a = Dot(d, d), b = 2 * Dot(f, d), c = Dot(f, f) - radius * radius;
    const float discriminant = b * b - 4 * a * c;
    // The negated test also catches NaN. `a` is 0 when both points coincide, which gives no
    // direction and would divide by zero below.
    if (!(discriminant >= 0) || a == 0) return {};
    const float root = std::sqrt(discriminant);
    const float t1 = (-b - root) / (2 * a), t2 = (root - b) / (2 * a);
    if (t1 == t2) return {rayStart + d * t1};
    return {rayStart + d * t1, rayStart + d * t2};
}

bool MathHelper::GetParallelIntersection(Vector3 begin1, Vector3 end1, Vector3 begin2, Vector3 end2, Vector3& begin,
                                         Vector3& end) {
    const std::array points{begin1, end1, begin2, end2};
    // Along the line, away from the world's origin. The distance from there would fold where the line passes it.
    Vector3 way = Distance(begin1, end1) > Distance(begin2, end2) ? end1 - begin1 : end2 - begin2;
    if (Dot(way, begin1 + end1) < 0) way = -way;
    std::array<int, 4> order{0, 1, 2, 3};
    std::ranges::sort(order, {}, [&](int i) { return std::pair(Dot(points[i], way), i); });
    // When they overlap, the middle two points bound the shared part: 0 to 4 and 3 to 6 sort as 0,
    // 3, 4, 6 and share 3 to 4.
    const bool isShared = order[0] / 2 != order[1] / 2; // else both ends of one segment come first
    begin = isShared ? points[order[1]] : Vector3::Zero;
    end = isShared ? points[order[2]] : Vector3::Zero;
    return isShared;
}

}
