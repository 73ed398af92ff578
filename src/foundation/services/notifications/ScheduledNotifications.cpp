#include "foundation/services/notifications/ScheduledNotifications.h"
#include "engine/core/Describe.h"
#include "engine/core/Text.h"

ENGINE_DESCRIBE_ENUM(App::BannerType) {
    type.values = {{"None", 0},  {"CharacterPrimary", 1}, {"CharacterSecondary", 2}, {"Common", 3}, {"Farmer", 4},
                   {"Miner", 5}, {"Investor", 6}};
}
ENGINE_DESCRIBE(App::BaseScheduledNotificationsPostprocessor) {}
ENGINE_DESCRIBE(App::GroupUnificationPostprocessor) {}
ENGINE_DESCRIBE(App::TimeWindowsPostprocessor) { ENGINE_FIELD(_countOfTimeWindowsInOneDay); }

namespace App {

std::string_view BannerTypeExt::GetFileName(BannerType banner) {
    switch (banner) {
    case BannerType::CharacterPrimary: return "banner_character_primary";
    case BannerType::CharacterSecondary: return "banner_character_secondary";
    case BannerType::Common: return "banner_common";
    case BannerType::Farmer: return "banner_farmer";
    case BannerType::Miner: return "banner_miner";
    case BannerType::Investor: return "banner_investor";
    default: return {};
    }
}

int ScheduledNotificationData::NextID() {
    static int next = 0;
    return next++;
}

std::string ScheduledNotificationData::ToString() const {
    return engine::Format("ID={0} NotifyAt={1} \nTitle={2} \nText={3} \nBanner={4} \nGroup={5}", ID, FireTime.ToText(),
                          Title, Text, engine::EnumText(Banner), Group);
}

void GroupUnificationPostprocessor::Postprocess(ScheduledNotifications& notifications) {
    std::map<std::pair<int, int64_t>, std::pair<int, int>> survivors; // priority and id, by group and time
    for (const ScheduledNotificationData& each : notifications) {
        if (each.IgnorePostprocess) continue;
        auto& best = survivors.try_emplace({each.Group, each.FireTime.ticks}, each.Priority, each.ID).first->second;
        if (each.Priority >= best.first) best = {each.Priority, each.ID};
    }
    notifications.RemoveAll([&](const ScheduledNotificationData& each) {
        return !each.IgnorePostprocess && survivors[{each.Group, each.FireTime.ticks}].second != each.ID;
    });
}

void TimeWindowsPostprocessor::Postprocess(ScheduledNotifications& notifications) {
    constexpr int64_t Minute = 60 * 10'000'000LL, Day = 1440 * Minute; // ticks
    const int64_t limit = engine::DateTime::Now().ticks + 30 * Minute, window = _timeWindowLenghtInMinutes * Minute;
    for (ScheduledNotificationData& each : notifications) {
        int64_t& ticks = each.FireTime.ticks;
        if (!each.IgnorePostprocess) ticks = ticks < limit ? limit : ticks - ticks % Day % window + window;
    }
}

}
