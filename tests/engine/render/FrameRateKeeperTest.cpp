/*
 * Feeds a keeper steady frame times and checks the relief it leaves in the shared Quality
 * settings, which are reset before and after.
 */
#include "engine/render/FrameRateKeeper.h"
#include "engine/render/Quality.h"

#include <gtest/gtest.h>

using namespace engine;

TEST(FrameRateKeeper, GivesUpLooksWhileFramesAreSlowAndTakesThemBack) {
    Quality::Current() = {};
    FrameRateKeeper keeper;
    const auto run = [&](float milliseconds, float seconds) {
        // Time advances by whole frames: run(40, 1.5f) adds 38 of them.
        for (float time = 0; time < seconds; time += milliseconds / 1000) keeper.Add(milliseconds / 1000);
        return Quality::Current().relief;
    };
    EXPECT_EQ(run(28, 20), 0);
    EXPECT_EQ(run(40, 1.5f), 1);
    EXPECT_EQ(run(40, 20), Quality::MostRelief());
    EXPECT_EQ(run(28, 20), Quality::MostRelief()) << "neither too slow nor room to spare";
    EXPECT_EQ(run(15, 60), 0);
    // One that is too slow without a step and fast with it must not flicker.
    int changes = 0;
    // Each second's frames take 20 ms if relief is in force and 36 ms if not.
    for (int second = 0, before = 0; second < 120; ++second)
        changes += std::exchange(before, run(Quality::Current().relief ? 20 : 36, 1)) != before;
    EXPECT_LT(changes, 14);
    Quality::Current() = {};
}
