#pragma once

namespace engine {

struct LocalNotification {
    std::string id, title, text;
    std::string picture; ///< name of a built-in resource, or null
    int64_t afterSeconds = 0;
};

/// Local notifications, shown while the game is not running.
class Notifications {
public:
    enum class Permission : uint8_t { NotAsked, Denied, Allowed, Provisional };

    static void RequestPermission(std::function<void(Permission)> done);
    static void Schedule(const LocalNotification& notification, std::function<void(bool isDone)> done = {});
    static void CancelAll();
    static const std::vector<LocalNotification>& Scheduled();
};

}
