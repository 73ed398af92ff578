#pragma once
#include "engine/core/DateTime.h"
#include "engine/scene/Component.h"

namespace App {

class GameData;

enum class BannerType : int32_t { None, CharacterPrimary, CharacterSecondary, Common, Farmer, Miner, Investor };

struct BannerTypeExt {
    /// The id of its picture; empty when it has none.
    static std::string_view GetFileName(BannerType banner);
};

/// Only notifications of one group are merged.
struct NotificationGroups {
    static constexpr int None = 0, Retention = 1, Resources = 2, TimedRewards = 3;
};

struct ScheduledNotificationData {
    std::string Title, Text;
    BannerType Banner = BannerType::None;
    engine::DateTime FireTime; ///< local
    int Priority = 0;          ///< the higher one survives a merge
    int Group = NotificationGroups::None;
    bool IgnorePostprocess = false;
    int ID = NextID(); ///< unique within the run

    std::string ToString() const;
    static int NextID();
};
using ScheduledNotifications = engine::List<ScheduledNotificationData>;

/// Tells what one activity wants to remind the player of.
class INotificationSchedulerModule {
public:
    virtual ~INotificationSchedulerModule() = default;
    virtual ScheduledNotifications GetSheduledNotifications(const GameData& gameData) = 0;
};

class BaseScheduledNotificationsPostprocessor : public engine::Component {
    ENGINE_TYPE(BaseScheduledNotificationsPostprocessor)
public:
    virtual void Initialize() {}
    virtual void Postprocess(ScheduledNotifications& notifications) = 0;
};

/// Keeps one notification for each group and time: that of the highest priority, and of equals the last.
class GroupUnificationPostprocessor final : public BaseScheduledNotificationsPostprocessor {
    ENGINE_TYPE(GroupUnificationPostprocessor)
public:
    void Postprocess(ScheduledNotifications& notifications) override;
};

/// Lets notifications fire only a few times a day, or half an hour from now.
class TimeWindowsPostprocessor final : public BaseScheduledNotificationsPostprocessor {
    ENGINE_TYPE(TimeWindowsPostprocessor)
public:
    void Initialize() override { _timeWindowLenghtInMinutes = 1440 / std::clamp(_countOfTimeWindowsInOneDay, 1, 1440); }
    void Postprocess(ScheduledNotifications& notifications) override;

private:
    int _countOfTimeWindowsInOneDay = 4;
    int _timeWindowLenghtInMinutes = 360;
};

}
