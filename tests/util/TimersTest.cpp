/*
 * Tests timers, the coroutine runner, calendar ends, the interval counter and some line geometry.
 * Where time matters it comes from Step, at 0.02 seconds a frame, so expected values follow from
 * the number of frames. The fixture steps once before each test, then resets the time scale and
 * shuts the loop down so that the next one starts afresh.
 */
#include "engine/loop/Loop.h"
#include "engine/scene/Scene.h"
#include "foundation/util/time/DateTimeService.h"
#include "foundation/util/time/DurationTimer.h"
#include "foundation/util/time/FrameCounter.h"
#include "foundation/util/time/MathHelper.h"
#include "foundation/util/time/Runlets.h"
#include "foundation/util/time/TimeScaleManager.h"

using namespace App;

class Timers : public testing::Test {
protected:
    Timers() { Step(); }
    ~Timers() override {
        TimeScaleManager::SetTimeScale(false);
        engine::Loop::ShutDown();
    }
    static void Step(int frames = 1) {
        while (frames--) engine::Loop::Step(0.02);
    }
};

TEST_F(Timers, RunsToItsEndAndStaysThere) {
    DurationTimer timer;
    // Before its first run a timer is not even done to a fraction of 0, though its progress reads
    // 0; once run, Done(0) holds at once.
    EXPECT_FALSE(timer.Running() || timer.Done() || timer.InProgress() || timer.Done(0));
    EXPECT_EQ(timer.GetProgress(), 0);
    timer.Run(1);
    EXPECT_TRUE(timer.InProgress() && !timer.Done() && timer.Done(0));
    // 25 frames of 0.02 are half of the one second.
    Step(25);
    EXPECT_NEAR(timer.GetProgress(), 0.5f, 0.001f);
    EXPECT_TRUE(timer.Done(0.4f) && !timer.Done(0.6f));
    Step(50);
    EXPECT_TRUE(timer.Done() && timer.Running() && !timer.InProgress());
    EXPECT_EQ(timer.GetProgress(), 1);
    EXPECT_NEAR(timer.GetRemainingTime(), -0.5f, 0.001f);
    // Stopping clears the states but freezes the remaining time at -0.5.
    timer.Stop();
    EXPECT_FALSE(timer.Done() || timer.Running());
    EXPECT_NEAR(timer.GetRemainingTime(), -0.5f, 0.001f);
    // A length of 0 is done at once, with progress 1 rather than a division by zero.
    timer.Run(0);
    EXPECT_TRUE(timer.Done() && !timer.InProgress());
    EXPECT_EQ(timer.GetProgress(), 1);
}

TEST_F(Timers, EachReadsItsOwnClock) {
    TimeScaleManager::SetTimeScale(true);
    Step(100);
    DurationTimer game(TimeType::Default), physics(true), real(TimeType::Unscaled);
    for (DurationTimer* timer : {&game, &physics, &real}) {
        timer->FakeDone(3);
        EXPECT_TRUE(timer->Done()); // whatever its clock says
        timer->Run(1);
    }
    Step(100);
    EXPECT_TRUE(real.Done() && game.InProgress() && physics.InProgress());
}

TEST_F(Timers, CoroutinesOutliveTheirStarter) {
    // Static because a local struct cannot use the automatic variables around it; set to 0 by hand
    // in case the test runs more than once in a process.
    static int s_Steps;
    s_Steps = 0;
    struct Work {
        static engine::Runlet Go() {
            for (;; co_await engine::NextFrame()) ++s_Steps;
        }
    };
    const engine::RunletHandle handle = Runlets::Start(Work::Go());
    const auto runner = Runlets::GetOrCreateInstance();
    // While a runner exists, a second component is refused and the reference comes back empty.
    const auto second = engine::Sceneling::Create("Second")->AddComponent<Runlets>();
    EXPECT_FALSE(second);
    EXPECT_EQ(Runlets::GetOrCreateInstance(), runner);
    Step(3);
    // One count comes from Start, as the body runs up to its first wait, and three from the
    // frames.
    EXPECT_EQ(s_Steps, 4);
    Runlets::Stop(handle);
    Step(3);
    EXPECT_EQ(s_Steps, 4);

    // One that a scene brings outlives what it stood on.
    runner->Sceneling()->DestroyNow();
    const auto city = engine::Sceneling::Create("City");
    const auto brought = engine::Sceneling::Create("Runner", city)->AddComponent<Runlets>();
    // Destroying a parent takes its children along, so the runner must have moved out from under
    // the city by now.
    city->DestroyNow();
    EXPECT_EQ(Runlets::GetOrCreateInstance(), brought);
}

TEST_F(Timers, CalendarBoundaries) {
    using engine::DateTime;
    // 2024 is a leap year, hence the 29th. The end of a month is given in whole seconds, the end
    // of a day with 999 milliseconds.
    EXPECT_EQ(EndOfMonth(DateTime::Of(2024, 2, 3, 4)), DateTime::Of(2024, 2, 29, 23, 59, 59));
    EXPECT_EQ(EndOfMonth(DateTime::Of(2025, 12, 31, 23)), DateTime::Of(2025, 12, 31, 23, 59, 59));
    EXPECT_EQ(GetEndOfDay(DateTime::Of(2025, 3, 4, 5)), DateTime::Of(2025, 3, 4, 23, 59, 59, 999));
}

TEST_F(Timers, CounterFiresOncePerInterval) {
    FrameCounter counter(1, 0);
    std::string answers;
    for (int i = 0; i < 10; ++i) answers += counter.Fetch(0.25f) ? 'Y' : '-';
    // Four quarters make exactly 1, which is not yet enough; the fifth call fires. The surplus is
    // dropped, or the second Y would come one call sooner.
    EXPECT_EQ(answers, "----Y----Y");
    counter.PrepareToTrueFetch();
    EXPECT_TRUE(counter.Fetch(0.25f));
}

TEST_F(Timers, LinesAndSegments) {
    using engine::Vector3;
    // The last two points give a direction, not a segment: the hits at 5 - 2 = 3 and 5 + 2 = 7
    // both lie beyond them.
    const auto hits = MathHelper::LineCircleIntersection({0, 1, 5}, 2, {0, 1, 0}, {0, 1, 1});
    EXPECT_EQ(hits, (engine::List<Vector3>{{0, 1, 3}, {0, 1, 7}}));
    EXPECT_EQ(MathHelper::LineCircleIntersection({2, 0, 5}, 2, {}, {0, 0, 1}).Count(), 1);
    EXPECT_TRUE(MathHelper::LineCircleIntersection({3, 0, 5}, 2, {}, {0, 0, 1}).IsEmpty());
    // Two equal points give no direction, so there is no hit.
    EXPECT_TRUE(MathHelper::LineCircleIntersection({}, 2, {}, {}).IsEmpty());

    // Segments a-b and c-d lie on the x axis. Touching at an end, as in 1-2 and 2-3, does not
    // count as shared, but the reversed 3-2 and 2-1 do, with both ends at 2. Where nothing is
    // shared, begin and end are 0.
    struct {
        float a, b, c, d;
        bool isShared;
        float begin, end;
    } cases[] = {{1, 3, 2, 5, true, 2, 3},  {1, 9, 3, 4, true, 3, 4},  {5, 6, 2, 3, false, 0, 0},
                 {1, 2, 2, 3, false, 0, 0}, {1, 2, -9, 8, true, 1, 2}, {1, 2, -3, -1.5f, false, 0, 0},
                 {3, 2, 2, 1, true, 2, 2}};
    for (const auto& c : cases) {
        Vector3 begin, end;
        EXPECT_EQ(MathHelper::GetParallelIntersection({c.a, 0, 0}, {c.b, 0, 0}, {c.c, 0, 0}, {c.d, 0, 0}, begin, end),
                  c.isShared)
            << c.a;
        EXPECT_EQ(begin.x, c.begin) << c.a;
        EXPECT_EQ(end.x, c.end) << c.a;
    }
}
