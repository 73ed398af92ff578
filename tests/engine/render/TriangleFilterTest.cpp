/*
 * Throws 20,000 random triangles at the filter and checks against a slow count of pixel middles
 * that it drops none that would be seen and keeps less than a fifth of the others.
 */
#include "engine/render/TriangleFilter.h"

#include "engine/math/Random.h"

namespace engine {

TEST(TriangleFilter, LeavesOutSmallTrianglesBetweenPixelMiddles) {
    constexpr float Size = 64;
    const TriangleFilter filter(View(), {Size, Size}, {}, TriangleFilter::Side::Both);
    Random::Seed(5);
    int empty = 0, keptEmpty = 0;
    for (int turn = 0; turn < 20'000; ++turn) {
        const auto part = [](float reach) {
            return Vector2{Random::Range(-reach, reach), Random::Range(-reach, reach)};
        };
        const Vector2 middle = part(20) + Vector2{32, 32};
        const float reach = turn % 2 ? 0.7f : 3;
        const Vector2 corners[] = {middle + part(reach), middle + part(reach), middle + part(reach)};
        // Tells on which side of an edge p lies; a point is inside when all three edges agree,
        // whichever way round the corners run.
        const auto isRight = [&](int corner, Vector2 p) {
            const Vector2 from = corners[corner], way = corners[(corner + 1) % 3] - from;
            return way.x * (p.y - from.y) - way.y * (p.x - from.x) < 0;
        };
        bool isSeen = false;
        // Half steps are pixel middles, and the window holds the greatest reach of 3: a middle at
        // 32.2 tries 28.5 to 35.5.
        for (float y = std::floor(middle.y) - 3.5f; y < middle.y + 4; ++y)
            for (float x = std::floor(middle.x) - 3.5f; x < middle.x + 4; ++x)
                isSeen |= isRight(0, {x, y}) == isRight(1, {x, y}) && isRight(1, {x, y}) == isRight(2, {x, y});
        Vector3 points[3];
        for (int i = 0; i < 3; ++i) points[i] = {corners[i].x / Size * 2 - 1, corners[i].y / Size * 2 - 1, 0};
        uint16_t indices[] = {0, 1, 2};
        const bool isKept = filter.Keep(points, sizeof(Vector3), indices) > 0;
        ASSERT_TRUE(isKept || !isSeen) << turn;
        empty += !isSeen;
        keptEmpty += !isSeen && isKept;
    }
    EXPECT_LT(keptEmpty, empty / 5);
}

}
