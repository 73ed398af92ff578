#include "Screens.h"
#include "activities/startup/SchedulerModules.h"
#include "engine/platform/Notifications.h"
#include "engine/platform/Platform.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/Texture.h"
#include "foundation/services/ads/AudioAdsManager.h"
#include "foundation/services/ads/SetChannelOstrel.h"
#include "world/props/Billboards.h"
#include <fstream>

using namespace App;
using namespace support;
using engine::DateTime;

class DeviceServices : public Screens {
protected:
    // Counts hours from the midnight that begins tomorrow, so 12 is tomorrow's noon and 24 is the
    // midnight that ends the day.
    static DateTime Tomorrow(double hour) { return DateTime::Today().AddHours(24 + hour); }
};

// The windows come first, because merging compares the moved times. At 12:00 "soon" goes from
// 12:06 to 12:30, and 12 and 17.9 both become 18, where priority 5 beats priority 4 within group
// 1. The same hour in group 2 is left alone.
TEST_F(DeviceServices, RemindersMoveIntoWindowsAndMerge) {
    ScheduledNotifications list;
    const auto add = [&](const char* name, DateTime time, int priority, int group, bool isExact = false) {
        list.Add({.Title = name, .FireTime = time, .Priority = priority, .Group = group, .IgnorePostprocess = isExact});
    };
    add("soon", DateTime::Now().AddHours(0.1), 0, 1);
    add("noon", Tomorrow(12), 5, 1);
    add("lesser", Tomorrow(17.9), 4, 1);
    add("other group", Tomorrow(13), 0, 2);
    // "Earlier" and "later" mean the order in the list, not the hour: both have priority 0 and
    // share the window that ends at 24, and the one added last stays.
    add("earlier of equals", Tomorrow(22.5), 0, 1);
    add("later of equals", Tomorrow(19), 0, 1);
    // It shares hour 18 and group 1 with "noon", yet the flag keeps it out of the merge.
    add("exact", Tomorrow(18), 0, 1, true);
    engine::Scenes::Find<TimeWindowsPostprocessor>()->Postprocess(list);
    engine::Scenes::Find<GroupUnificationPostprocessor>()->Postprocess(list);

    std::map<std::string, int64_t> left;
    for (const auto& each : list) left[each.Title] = each.FireTime.ticks;
    const std::map<std::string, int64_t> expected{{"soon", DateTime::Now().AddHours(0.5).ticks},
                                                  {"noon", Tomorrow(18).ticks},
                                                  {"other group", Tomorrow(18).ticks},
                                                  {"later of equals", Tomorrow(24).ticks},
                                                  {"exact", Tomorrow(18).ticks}};
    EXPECT_EQ(left, expected);
}

TEST_F(DeviceServices, TheFarmAndTheMineRemindOfTheRightMoments) {
    const auto at = [](double hour) { return Tomorrow(hour).ToText("yyyyMMddHHmmss"); };
    // One field, one food time and five deaths give three reminders. The empty food text is
    // skipped, and the deaths yield a single reminder at hour 4.
    const auto farm = engine::Scenes::Find<FarmingSchedulerModule>()->Build(
        {.growingEnds = {at(1)}, .foodRunsOut = {at(2), ""}, .animalDeaths = {at(9), at(4), at(3), at(8), at(7)}});
    ASSERT_EQ(farm.Count(), 3);
    EXPECT_EQ(farm[0].Text, "All fields are ready to harvest.");
    EXPECT_EQ(farm[1].FireTime.ticks, Tomorrow(2).ticks);
    EXPECT_EQ(farm[2].FireTime.ticks, Tomorrow(4).ticks);

    const auto mine = engine::Scenes::Find<MiningSchedulerModule>();
    EXPECT_EQ(mine->Build({Tomorrow(1)}).Count(), 1);
    EXPECT_EQ(mine->Build({Tomorrow(1), Tomorrow(2)}).Last().Text, "A deposit is mined out.");
    // A deposit without an end time gives no reminder and does not count as still working, so the
    // one that ends is already the last.
    const auto withIdle = mine->Build({std::nullopt, Tomorrow(1)});
    ASSERT_EQ(withIdle.Count(), 1);
    EXPECT_EQ(withIdle[0].Text, "All deposits are mined out.");
}

TEST_F(DeviceServices, RemindersAreScheduledOnlyInTheBackground) {
    StepSeconds(0.5f); // for the permission
    engine::Platform::Paused().Raise();
    ASSERT_FALSE(engine::Notifications::Scheduled().empty());
    for (const auto& each : engine::Notifications::Scheduled()) EXPECT_GT(each.afterSeconds, 0) << each.text;
    engine::Platform::Resumed().Raise();
    EXPECT_TRUE(engine::Notifications::Scheduled().empty());
}

TEST_F(DeviceServices, BillboardVideosNeedQualityAndMemory) {
    const auto channels = engine::Scenes::Find<SetChannelOstrel>();
    // With 3000 the suffix is absent at quality 2 and present at quality 3; at quality 1 it is
    // present even with 8000.
    for (const auto& [quality, megabytes, name] :
         {std::tuple(1, 8000, "0.65_1_NV"), {2, 3000, "0.65_1"}, {3, 3000, "0.65_1_NV"}}) {
        Saves().settingsSave.graphicQuality = quality;
        Saves().settingsSave.memoryRam = megabytes;
        channels->SetChannel();
        EXPECT_EQ(channels->ChannelName(false), name) << quality;
    }
}

TEST_F(DeviceServices, TheFirstAudioAdvertComesAfterFiftySeconds) {
    engine::Services::Local().hasUnaskedAdverts = true;
    engine::Services::Local().advertSeconds = 5;
    const auto audio = engine::Scenes::Find<AudioAdsManager>();
    // The service is set up before this call. An advert that starts at 50 seconds is silent at 49,
    // heard at 51 and, being 5 seconds long, over by 56.
    audio->Init();
    StepSeconds(49);
    EXPECT_FALSE(audio->IsPlaying());
    StepSeconds(2);
    EXPECT_TRUE(audio->IsPlaying());
    StepSeconds(5);
    EXPECT_FALSE(audio->IsPlaying());
}

TEST_F(DeviceServices, ABillboardShowsThePictureThatTheServiceDelivers) {
    const auto folder = engine::Services::Local().billboards = engine::Platform::DataFolder() / "billboards";
    std::filesystem::create_directories(folder);
    const auto png = engine::Picture{1, 1, {255, 0, 0, 255}}.EncodePng();
    // The stream is a temporary, so the file is flushed and closed at the end of this statement,
    // before the board looks for it. The folder has to exist by now, since a stream does not
    // create one.
    std::ofstream(folder / "poster.png", std::ios::binary)
        .write(reinterpret_cast<const char*>(png.data()), std::ssize(png));
    const auto board = engine::Sceneling::Create("board");
    board->SetPosition(Origin);
    board->AddComponent<engine::MeshRenderer>();
    bool hasStarted = false;
    // The handler is added in the same statement as the component, before a frame runs, so a start
    // during the next second is not missed.
    board->AddComponent<AdvertPlacement>()->PlaybackStarted.Add(board.Get(), [&] { hasStarted = true; });
    StepSeconds(1);
    EXPECT_TRUE(hasStarted);
    EXPECT_TRUE(QuimmetInit::QuimmetOnPlacementLoaded);
}
