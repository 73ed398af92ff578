/*
 * Checks rotations, bounded steps, scalar helpers, matrices, ray hits and random numbers, partly
 * against values worked out by hand and partly against properties that must hold over many inputs.
 * Rotations are mostly judged by what they do to a vector or by the angle between them, because
 * different angles can describe the same turn. Degenerate input such as zero vectors, zero scale
 * and zero time steps has to give finite, defined results.
 */
#include "engine/math/Math.h"
#include "engine/math/Random.h"

using namespace engine;

namespace engine {
// GoogleTest finds these two by argument-dependent lookup, so they have to stay in the namespace
// of the types they print.
void PrintTo(Vector3 v, std::ostream* out) { *out << v.x << ' ' << v.y << ' ' << v.z; }
void PrintTo(Quaternion q, std::ostream* out) { *out << q.x << ' ' << q.y << ' ' << q.z << ' ' << q.w; }
}

// The comparison is strict, so a distance of NaN fails it too.
static void ExpectNear(Vector3 a, Vector3 b, float most = 1e-4f) {
    EXPECT_LT(Distance(a, b), most) << a.x << ' ' << a.y << ' ' << a.z;
}

TEST(Rotations, PointWhereTheGameExpects) {
    ExpectNear(Quaternion::Euler(30, 0, 0) * Vector3::Forward, {0, -0.5f, 0.8660254f}); // down
    ExpectNear(Quaternion::Euler(0, 90, 0) * Vector3::Forward, Vector3::Right);
    ExpectNear(Quaternion::Euler(0, 0, 90) * Vector3::Right, Vector3::Up);
    ExpectNear(Quaternion::Euler(90, 90, 90) * Vector3::Up, Vector3::Forward); // roll, then pitch, then yaw

    // At a pitch of 90 or -90 yaw and roll turn about the same axis, and 120 lies outside what is
    // read back: it returns as 60 with yaw and roll half a turn further. So the rotations are
    // compared, not the angles.
    for (float pitch : {-90.0f, -89.9f, -30.0f, 0.0f, 45.0f, 90.0f, 120.0f})
        for (float yaw : {0.0f, 90.0f, 179.0f, 270.0f})
            for (float roll : {0.0f, 10.0f, 300.0f}) {
                const Quaternion q = Quaternion::Euler(pitch, yaw, roll);
                const Vector3 read = q.EulerAngles();
                EXPECT_LT(Angle(Quaternion::Euler(read), q), 0.01f) << pitch << ' ' << yaw << ' ' << roll;
                EXPECT_TRUE(read.x <= 90.001f || read.x >= 269.999f);
                for (int i = 0; i < 3; ++i) EXPECT_TRUE(read[i] >= 0 && read[i] < 360);
            }
    ExpectNear(Quaternion::Euler(-30, 200, 5).EulerAngles(), {330, 200, 5}, 1e-3f);
}

TEST(Rotations, StayFiniteWhereDirectionsVanish) {
    EXPECT_EQ(Quaternion::Look(Vector3::Zero), Quaternion::Identity);
    EXPECT_EQ(Quaternion::FromTo(Vector3::Zero, Vector3::Up), Quaternion::Identity);
    EXPECT_EQ(Angle(Vector3::Zero, Vector3::Up), 0);
    for (Vector3 forward : {Vector3::Up, Vector3::Down, Vector3{1e-4f, 1, 0}, Vector3{3, -2, 1}, Vector3::Back})
        ExpectNear(Quaternion::Look(forward) * Vector3::Forward, forward.Unit());
    ExpectNear(Quaternion::Look({3, 2, 1}) * Vector3::Right, Cross(Vector3::Up, {3, 2, 1}).Unit()); // no roll
    // For opposite directions many half turns would do, so only where the start direction ends up
    // is checked.
    for (Vector3 from : {Vector3::Up, Vector3::Forward, Vector3{1, 2, 3}})
        for (Vector3 to : {-from, from, Vector3::Right})
            ExpectNear(Quaternion::FromTo(from, to) * from.Unit(), to.Unit());
}

TEST(Steps, NeverOvershoot) {
    float number = 0.1f, angle = 350;
    Vector3 point{1, 2, 3}, direction = Vector3::Forward;
    Quaternion turn = Quaternion::Euler(10, 20, 30);
    const Vector3 target{-7.3f, 0.1f, 9}, aim{0, 0.6f, -0.8f};
    const Quaternion goal = Quaternion::Euler(-70, 190, 3);
    // 200 steps are enough for all five: the point has about 10.4 m to go at 0.1 a step, and a
    // turn of at most 180 degrees takes 139 steps of 1.3.
    for (int i = 0; i < 200; ++i) {
        number = MoveTowards(number, 0.7f, 0.013f);
        angle = MoveTowardsAngle(angle, 20, 0.7f);
        point = MoveTowards(point, target, 0.1f);
        direction = RotateTowards(direction, aim, 1.3f);
        turn = RotateTowards(turn, goal, 1.3f);
    }
    EXPECT_EQ(number, 0.7f);
    // The short way leads from 350 up through 360, and the result has to be 20, not 380.
    EXPECT_EQ(angle, 20);
    // Comparing bytes demands that the last step lands on the target itself and not merely close
    // to it. It would even tell a quaternion from its negative.
    EXPECT_EQ(std::memcmp(&point, &target, sizeof point), 0);
    EXPECT_EQ(std::memcmp(&direction, &aim, sizeof aim), 0);
    EXPECT_EQ(std::memcmp(&turn, &goal, sizeof goal), 0);

    float velocity = 0, value = 0, highest = 0;
    // Every seventh step, the first included, takes no time at all. A division by that time would
    // turn the value into NaN, which then stays until the check below.
    for (int i = 0; i < 300; ++i)
        highest = std::max(highest, value = SmoothDamp(value, 5, velocity, 0.3f, i % 7 ? 0.02f : 0.0f));
    EXPECT_NEAR(value, 5, 1e-3);
    EXPECT_LE(highest, 5);
}

TEST(Numbers, RoundRepeatAndWrap) {
    // Halves go to the even neighbour: 0.5 to 0, but 1.5 and 2.5 both to 2.
    for (auto [value, rounded] : {std::pair{0.5f, 0}, {1.5f, 2}, {2.5f, 2}, {-0.5f, 0}, {-1.5f, -2}, {2.51f, 3}})
        EXPECT_EQ(RoundToInt(value), rounded) << value;
    // -1e-9 + 360 rounds to 360 as a float, which is outside the range, so 0 is expected. A length
    // of 0 gives 0 as well.
    for (auto [value, length, rest] :
         {std::tuple{-1.0f, 360.0f, 359.0f}, {-1e-9f, 360.0f, 0.0f}, {725.0f, 360.0f, 5.0f}, {3.0f, 0.0f, 0.0f}})
        EXPECT_EQ(Repeat(value, length), rest);
    EXPECT_EQ(DeltaAngle(350, 10), 20);
    EXPECT_EQ(DeltaAngle(10, 350), -20);
    float low = 1, high = 0;
    for (int i = 0; i < 20000; ++i) {
        const float x = float(i) * 0.0137f - 100, noise = PerlinNoise(x, x * 0.7f);
        // Neighbouring samples have to stay close: noise that jumps at a cell border would fail
        // here.
        EXPECT_LT(std::abs(noise - PerlinNoise(x + 0.001f, x * 0.7f)), 0.01f);
        low = std::min(low, noise), high = std::max(high, noise);
    }
    EXPECT_TRUE(low >= 0 && low < 0.2f && high > 0.8f && high <= 1) << low << ' ' << high;
}

TEST(Matrices, InvertWithZeroScale) {
    const Matrix4 parent = Matrix4::Pose({1, 2, 3}, Quaternion::Euler(20, 30, 40), {2, 0.5f, 1e-4f});
    const Matrix4 child = Matrix4::Pose({-3, 0, 1}, Quaternion::Euler(45, 0, 45));
    ExpectNear(parent.Inverse().Point(parent.Point({4, 5, 6})), {4, 5, 6}, 1e-2f);
    for (Vector3 scale : {Vector3{1, 0, 2}, Vector3{0, 0, 3}, Vector3::Zero}) {
        const Matrix4 flat = Matrix4::Pose({1, 2, 3}, Quaternion::Euler(20, 30, 40), scale);
        // An axis scaled to zero loses its coordinate, and the inverse gives 0 for it: a scale of
        // {1, 0, 2} brings {4, 5, 6} back as {4, 0, 6}.
        const Vector3 shadow{scale.x != 0 ? 4.0f : 0, scale.y != 0 ? 5.0f : 0, scale.z != 0 ? 6.0f : 0};
        ExpectNear(flat.Inverse().Point(flat.Point({4, 5, 6})), shadow);
        // Once multiplied with a rotated child, the flat axis need not show up as a column of
        // zeros. No exact point is expected then, only one that has not blown up.
        const Vector3 chained = (flat * child).Inverse().Point({7, 8, 9});
        EXPECT_TRUE(chained.IsFinite() && chained.Length() < 1000) << chained.x << ' ' << chained.y << ' ' << chained.z;
    }

    const Matrix4 view = Matrix4::View({0, 1, -5}, Quaternion::Identity),
                  lens = Matrix4::Perspective(60, 1.5f, 0.5f, 100);
    // The view looks along negative z: a point 5 m ahead of the eye gets z = -5. The lens then
    // maps the near plane to -1 and the far plane to 1.
    ExpectNear(view.Point({1, 1, 0}), {1, 0, -5});
    EXPECT_NEAR(lens.Project({0, 0, -0.5f}).z, -1, 1e-5);
    EXPECT_NEAR(lens.Project({0, 0, -100}).z, 1, 1e-5);
    ExpectNear((lens * view).Inverse().Project((lens * view).Project({2, 3, 4})), {2, 3, 4}, 1e-3f);
}

TEST(Shapes, IntersectRays) {
    // The box reaches from -1 to 1 in x and z and from 0 to 2 in y. A ray that starts inside hits
    // at distance 0, one that leads away misses.
    const Bounds box = Bounds::Around({0, 1, 0}, {2, 2, 2});
    EXPECT_EQ(box.Hit({{-5, 2, 0}, Vector3::Right}), 4); // along its top
    EXPECT_EQ(box.Hit({{0, 1, 0}, Vector3::Up}), 0);
    EXPECT_FALSE(box.Hit({{5, 1, 0}, Vector3::Right}));
    EXPECT_FALSE(Bounds().Hit({{5, 1, 0}, Vector3::Right}));
    EXPECT_NEAR(box.Transformed(Matrix4::Pose({}, Quaternion::Euler(0, 45, 0))).max.x, std::numbers::sqrt2, 1e-5);
    const Plane ground = Plane::Through({0, 1, 0}, Vector3::Up);
    EXPECT_EQ(ground.Hit({{0, 5, 0}, Vector3::Down}), 4);
    EXPECT_EQ(ground.Hit({{0, -5, 0}, Vector3::Up}), 6);
    EXPECT_FALSE(ground.Hit({{0, 5, 0}, Vector3::Up}));
}

TEST(RandomNumbers, CoversItsRangeAndRepeats) {
    Random::Seed(7);
    std::set<int> forward, backward;
    for (int i = 0; i < 300; ++i) {
        // Whole numbers leave out the second bound, also when counting down: 2 to 5 gives 2, 3 and
        // 4, and 0 to -2 gives 0 and -1. With 300 draws each value is bound to turn up unless the
        // generator is badly skewed.
        forward.insert(Random::Range(2, 5));
        backward.insert(Random::Range(0, -2));
        const float f = Random::Range(3.0f, 1.0f);
        EXPECT_TRUE(f >= 1 && f <= 3);
        EXPECT_LE(Random::InsideUnitSphere().Length(), 1);
    }
    EXPECT_EQ(forward, (std::set{2, 3, 4}));
    EXPECT_EQ(backward, (std::set{0, -1}));
    EXPECT_EQ(Random::Range(4, 4), 4);
    Random::Seed(7);
    const int first = Random::Range(0, 1 << 30);
    Random::Seed(7);
    EXPECT_EQ(Random::Range(0, 1 << 30), first);
}
