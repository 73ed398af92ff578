#pragma once
#include "foundation/services/notifications/ScheduledNotifications.h"

namespace App {

class FarmingSchedulerModule final : public engine::Component, public INotificationSchedulerModule {
    ENGINE_TYPE(FarmingSchedulerModule)
public:
    /// The saved times of the farm, as local "yyyyMMddHHmmss".
    struct Times {
        using Texts = engine::List<std::string>;
        Texts growingEnds;  ///< of growing fields
        Texts deaths;       ///< of growing and grown fields
        Texts resetEnds;    ///< of resetting fields
        Texts foodRunsOut;  ///< of enclosures
        Texts animalDeaths; ///< of the animals in them
    };

    ScheduledNotifications GetSheduledNotifications(const GameData& gameData) override;
    /// A time that cannot be read gives no notification.
    ScheduledNotifications Build(Times times) const;

private:
    int _title = 0, _firstFieldIsReadyToHarvest = 0, _allFieldsAreReadyToHarvest = 0, _fieldsAreStartingToDie = 0;
    int _allFieldsAreReadyToCultivate = 0, _firstEnclosureFoodRunsOut = 0, _allEnclosureFoodsRunsOut = 0;
    int _animalsAreStartingToDie = 0;
};

class MiningSchedulerModule final : public engine::Component, public INotificationSchedulerModule {
    ENGINE_TYPE(MiningSchedulerModule)
public:
    ScheduledNotifications GetSheduledNotifications(const GameData& gameData) override;
    /// From when each deposit is mined out, in local time; nothing for one that never is.
    ScheduledNotifications Build(const engine::List<std::optional<engine::DateTime>>& expiries) const;

private:
    int _title = 0, _firstDepositExpired = 0, _lastDepositExpired = 0;
};

}
