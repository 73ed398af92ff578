#pragma once

namespace engine {

struct LocalNotification {
    std::string id, title, text;
    std::string picture; ///< name of a built-in resource, or nothing
    int64_t afterSeconds = 0;
};

/// Messages that the device shows while the game is away.
class Notifications {
public:
    enum class Permission : uint8_t { NotAsked, Denied, Allowed, Provisional };

    static void RequestPermission(std::function<void(Permission)> done);
    static void Schedule(const LocalNotification& notification, std::function<void(bool isDone)> done = {});
    static void CancelAll();
    static const std::vector<LocalNotification>& Scheduled();
};

}
