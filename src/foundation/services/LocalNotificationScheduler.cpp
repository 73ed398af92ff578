/*
 * Turns the reminders of the game's modules into device notifications for the time the game is in
 * the background. Pausing collects them from the modules, drops those already due, lets the
 * postprocessors work on the whole set and hands the rest to the handler; resuming cancels them,
 * so the next pause starts from a clean slate. The handler classes decide what reaches the
 * platform: nothing, notifications without pictures, or notifications with them. `Initialize` must
 * have succeeded first, as scheduling and cancelling do nothing until then.
 */
#include "foundation/services/LocalNotificationScheduler.h"
#include "engine/core/Describe.h"
#include "engine/platform/Notifications.h"
#include "engine/platform/Platform.h"
#include "foundation/app/scene/DontDestroyOnLoadManager.h"
#include "foundation/app/scene/GameData.h"
#include "foundation/services/notifications/ScheduledNotifications.h"
#include "foundation/settings/IGameConfig.h"
#include "foundation/settings/ResourcesSettingsManager.h"
#include "foundation/settings/catalogues/GameEventSettings.h"

namespace App {

class BaseNotificationsHandler : public engine::Component {
    ENGINE_TYPE(BaseNotificationsHandler)
public:
    // The empty bodies make a handler that ignores every call, so a subclass overrides just what
    // it supports.
    virtual void Initialize() {}
    virtual void ScheduleNotification(const ScheduledNotificationData&) {}
    virtual void CancelAllNotifications() {}
};

/// Drops everything.
class DebugNotificationHandler final : public BaseNotificationsHandler {
    ENGINE_TYPE(DebugNotificationHandler)
};

/// Schedules with the platform, without pictures.
class TessanEditorNotificationHandler : public BaseNotificationsHandler {
    ENGINE_TYPE(TessanEditorNotificationHandler)
public:
    // The answer to the permission request comes through a callback. Until it is `Allowed`,
    // reminders are dropped and not queued.
    bool IsAvailable() const { return m_Initialized && m_NotificationPermissionStatus == Permission::Allowed; }
    void Initialize() final {
        // Lets the permission be requested once, however often this is called.
        if (std::exchange(m_Initialized, true)) return;
        // The handler may be gone when the player answers, so the reference is tested before the
        // status is stored.
        engine::Notifications::RequestPermission([self = engine::Ref(this)](Permission status) {
            if (self) self->m_NotificationPermissionStatus = status;
        });
    }
    void ScheduleNotification(const ScheduledNotificationData& data) final {
        if (!IsAvailable()) return;
        // The platform is given a delay, not a clock time. Fractions are cut off: 90.7 seconds
        // become 90, and less than one second becomes 0.
        const auto seconds = int64_t((data.FireTime - engine::DateTime::Now()).TotalSeconds());
        engine::Notifications::Schedule(
            {std::to_string(data.ID), data.Title, data.Text, Picture(data.Banner), seconds});
    }
    // Not tied to the permission, so notifications scheduled earlier can be withdrawn even when
    // new ones are not allowed.
    void CancelAllNotifications() final { engine::Notifications::CancelAll(); }

private:
    using Permission = engine::Notifications::Permission;
    virtual std::string Picture(BannerType) const { return {}; }

    bool m_Initialized = false;
    Permission m_NotificationPermissionStatus = Permission::NotAsked;
};

class TessanNotificationHandler final : public TessanEditorNotificationHandler {
    ENGINE_TYPE(TessanNotificationHandler)
private:
    // The banner's file name is the key into the mapping. The result is empty, meaning no picture,
    // without a mapping, for `None`, for a banner that is not listed and for an entry with no file
    // name.
    std::string Picture(BannerType banner) const override {
        const auto mapping = ResourcesSettingsManager::MappingNotificationsSettings();
        const auto* file =
            mapping && banner != BannerType::None ? (*mapping)[BannerTypeExt::GetFileName(banner)] : nullptr;
        return file && !file->FileName().empty() ? "Notifications/" + file->FileName() : "";
    }
};

void LocalNotificationScheduler::Initialize(const engine::Ref<GameData>& gameData) {
    // A refused call leaves `_initialized` false, so it may be repeated later. After a successful
    // one, further calls stop here and the platform events are not subscribed to twice.
    if (!gameData || _initialized || !gameData->GameConfig()->LocalNotificationsSettings().UseNotifications) return;
    _gameData = gameData;
    DontDestroyOnLoadManager::DontDestroyOnLoad(this);
    if (_tessanNotificationsHandler) _tessanNotificationsHandler->Initialize();
    for (const auto& postprocessor : _postprocessors) postprocessor->Initialize();
    Sceneling()->FindAllInChildren(_modules);
    engine::Platform::Paused().Add(this, &LocalNotificationScheduler::ScheduleNotifications);
    engine::Platform::Resumed().Add(this, &LocalNotificationScheduler::CancelAllNotifications);
    // Has to be set before the cancelling below, which checks `IsValid` and would otherwise do
    // nothing.
    _initialized = true;
    CancelAllNotifications(); // what an earlier run left
}

// `Initialize` also succeeds without a handler, so both conditions are needed before the handler
// is used.
bool LocalNotificationScheduler::IsValid() const { return _initialized && _tessanNotificationsHandler; }

void LocalNotificationScheduler::ScheduleNotifications() {
    if (!IsValid()) return;
    ScheduledNotifications notifications;
    for (const auto& module : _modules)
        for (const ScheduledNotificationData& each : module->GetSheduledNotifications(*_gameData))
            if (each.FireTime.ticks > engine::DateTime::Now().ticks) notifications.Add(each);
    // Runs after all modules have been asked, so a postprocessor sees the reminders of every
    // module together.
    for (const auto& postprocessor : _postprocessors) postprocessor->Postprocess(notifications);
    for (const ScheduledNotificationData& each : notifications) _tessanNotificationsHandler->ScheduleNotification(each);
}

void LocalNotificationScheduler::CancelAllNotifications() {
    if (IsValid()) _tessanNotificationsHandler->CancelAllNotifications();
}

void LocalNotificationScheduler::RegisterModule(const engine::Ref<INotificationSchedulerModule>& module) {
    _modules.AddUnique(module);
}
void LocalNotificationScheduler::UnregisterModule(const engine::Ref<INotificationSchedulerModule>& module) {
    _modules.Remove(module);
}

}

ENGINE_DESCRIBE(App::BaseNotificationsHandler) {}
ENGINE_DESCRIBE(App::DebugNotificationHandler) {}
ENGINE_DESCRIBE(App::TessanEditorNotificationHandler) {}
ENGINE_DESCRIBE(App::TessanNotificationHandler) {}
ENGINE_DESCRIBE(App::LocalNotificationScheduler) {
    ENGINE_FIELD(_tessanNotificationsHandler);
    ENGINE_FIELD(_postprocessors);
}
