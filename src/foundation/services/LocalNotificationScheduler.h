#pragma once
#include "engine/scene/Component.h"

namespace App {

class BaseNotificationsHandler;
class BaseScheduledNotificationsPostprocessor;
class GameData;
class INotificationSchedulerModule;

/// Hands reminders to the device when the game goes to the background, and takes them back when it returns. Its modules
/// are the components on its object and below; it outlives the scenes.
class LocalNotificationScheduler final : public engine::Component {
    ENGINE_TYPE(LocalNotificationScheduler)
public:
    void Initialize(const engine::Ref<GameData>& gameData);
    bool IsValid() const;
    void ScheduleNotifications();
    void CancelAllNotifications();
    void RegisterModule(const engine::Ref<INotificationSchedulerModule>& module);
    void UnregisterModule(const engine::Ref<INotificationSchedulerModule>& module);

private:
    engine::Ref<BaseNotificationsHandler> _tessanNotificationsHandler;
    engine::List<engine::Ref<BaseScheduledNotificationsPostprocessor>> _postprocessors; ///< run in this order

    engine::List<engine::Ref<INotificationSchedulerModule>> _modules;
    engine::Ref<GameData> _gameData;
    bool _initialized = false;
};

}
