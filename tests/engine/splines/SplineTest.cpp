/*
 * Measures splines by distance and checks the events of a follower that travels along one. The
 * fixture makes a fresh active scene for each test and shuts the loop down afterwards; drawing is
 * off because only numbers are compared. Frames pass only where a test steps them itself.
 */
#include "engine/scene/Scene.h"
#include "engine/splines/SplineFollower.h"
#include "support/Steps.h"

using namespace engine;

namespace {

struct Splines : testing::Test {
    Splines() {
        Loop::SetDrawing(false);
        Scenes::SetActive(Scenes::Create("splines"));
    }
    ~Splines() override { Loop::ShutDown(); }

    static Ref<Spline> Through(std::initializer_list<Vector3> points, SplineInterpolation interpolation) {
        const auto spline = Sceneling::Create("spline")->AddComponent<Spline>();
        spline->SetInterpolation(interpolation);
        for (const Vector3 point : points) spline->Append(point);
        return spline;
    }
};

}

TEST_F(Splines, FourPointsMakeACircleThatIsMeasuredInMetres) {
    const auto circle = Through({{10, 0, 0}, {0, 0, 10}, {-10, 0, 0}, {0, 0, -10}}, SplineInterpolation::Bezier);
    circle->SetClosed(true);
    EXPECT_NEAR(circle->Length(), 62.83f, 0.2f);
    // The last sample is taken at 61.2, below the length of 2π · 10 = 62.83, so none has to wrap.
    // The chord of a 1 m arc at this radius is 0.9996 m, well within the tolerance.
    for (float distance = 1; distance < 61; distance += 3.7f) {
        const Vector3 position = circle->PositionAt(distance);
        EXPECT_NEAR(position.Length(), 10, 0.05f);
        EXPECT_NEAR(Distance(position, circle->PositionAt(distance + 1)), 1, 0.02f);
        EXPECT_NEAR(Dot(circle->TangentAt(distance), position.Unit()), 0, 0.02f);
    }
}

TEST_F(Splines, NoticesMovedPointsAndClampsDistances) {
    const auto line = Through({{0, 0, 0}, {0, 0, 10}}, SplineInterpolation::Linear);
    EXPECT_NEAR(line->Length(), 10, 0.001f);
    line->Points().Last()->Sceneling()->SetPosition({0, 0, 20});
    // Nobody tells the spline of the move, so it gets frames in which to notice. Its length is
    // then 20, to which 99 is clamped.
    support::StepFrames(2);
    EXPECT_NEAR(line->PositionAt(99).z, 20, 0.001f);
    EXPECT_NEAR(line->PositionAt(-5).z, 0, 0.001f);
    EXPECT_EQ(Through({}, SplineInterpolation::Bezier)->Length(), 0);
}

TEST_F(Splines, AFollowerReportsEveryPointOnceAtAnyFrameRate) {
    for (const int rate : support::FrameRates) {
        const support::FrameRate frames(rate);
        const auto follower = Sceneling::Create("follower")->AddComponent<SplineFollower>();
        // The path is 9.5 long and takes 0.475 s at speed 20. A frame longer than 0.025 s can pass
        // the points at 5 and 5.5 together, and both must still be reported.
        follower->SetSpline(Through({{0, 0, 0}, {0, 0, 5}, {0, 0, 5.5f}, {4, 0, 5.5f}}, SplineInterpolation::Linear));
        follower->SetSpeed(20);
        int points = 0, ends = 0;
        follower->PointReached().Add(follower.Get(), [&](Ref<SplinePoint>) { ++points; });
        follower->EndReached().Add(follower.Get(), [&] { ++ends; });
        support::StepSeconds(1);
        // Three of four, because the point it starts from does not count.
        EXPECT_EQ(points, 3) << rate;
        EXPECT_EQ(ends, 1) << rate;
        EXPECT_NEAR(Distance(follower->Sceneling()->Position(), {4, 0, 5.5f}), 0, 0.01f);
        follower->Sceneling()->Destroy();
    }
}
