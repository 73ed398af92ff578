/*
 * Checks DurationTimer on a loop that is stepped by hand, 0.02 seconds a frame, so elapsed time
 * can be worked out from the number of steps. One test takes a timer through its whole life, the
 * other compares timers on different clocks. The fixture steps once before a test, and afterwards
 * resets the time scale and shuts the loop down.
 */
#include "engine/loop/Loop.h"
#include "util/time/DurationTimer.h"
#include "util/time/TimeScaleManager.h"

using namespace App;

class Timers : public testing::Test {
protected:
    Timers() { Step(); }
    ~Timers() override { TimeScaleManager::SetTimeScale(false); engine::Loop::ShutDown(); }
    static void Step(int frames = 1) { while (frames--) engine::Loop::Step(0.02); }
};

TEST_F(Timers, RunsToItsEndAndStaysThere) {
    DurationTimer timer;
    EXPECT_FALSE(timer.Running() || timer.Done() || timer.InProgress() || timer.Done(0));
    EXPECT_EQ(timer.GetProgress(), 0);
    timer.Run(1);
    EXPECT_TRUE(timer.InProgress() && !timer.Done() && timer.Done(0));
    Step(25);
    EXPECT_NEAR(timer.GetProgress(), 0.5f, 0.001f);
    EXPECT_TRUE(timer.Done(0.4f) && !timer.Done(0.6f));
    // 75 frames make 1.5 seconds in all: progress stops at 1, but the remaining time runs on to
    // -0.5.
    Step(50);
    EXPECT_TRUE(timer.Done() && timer.Running() && !timer.InProgress());
    EXPECT_EQ(timer.GetProgress(), 1);
    EXPECT_NEAR(timer.GetRemainingTime(), -0.5f, 0.001f);
    timer.Stop();
    EXPECT_FALSE(timer.Done() || timer.Running());
    EXPECT_NEAR(timer.GetRemainingTime(), -0.5f, 0.001f);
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
        EXPECT_TRUE(timer->Done());       // whatever its clock says
        timer->Run(1);
    }
    // Two unscaled seconds end the real timer, while the scaled clocks must advance by less than
    // one.
    Step(100);
    EXPECT_TRUE(real.Done() && game.InProgress() && physics.InProgress());
}
