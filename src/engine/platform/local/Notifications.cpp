/*
 * Holds scheduled notifications in a list that Scheduled() hands out. Schedule accepts one only
 * after RequestPermission has been answered with Allowed; list and permission last until quit.
 */
#include "engine/platform/Notifications.h"
#include "engine/loop/Loop.h"
#include "engine/platform/local/StandIn.h"

namespace engine {
namespace {

std::vector<LocalNotification> s_Scheduled;
Notifications::Permission s_Permission = Notifications::Permission::NotAsked;
const bool s_ClearsUp = (Loop::OnQuit("notifications",
                                      [] {
                                          s_Scheduled.clear();
                                          s_Permission = {};
                                      }),
                         true);

}

void Notifications::RequestPermission(std::function<void(Permission)> done) {
    StandIn::Answer([done = std::move(done)] {
        s_Permission = Services::Local().allowsNotifications ? Permission::Allowed : Permission::Denied;
        done(s_Permission);
    });
}

void Notifications::Schedule(const LocalNotification& notification, std::function<void(bool)> done) {
    const bool isAllowed = s_Permission == Permission::Allowed;
    if (isAllowed) { // at once: the game may be gone in the next frame
        // An id is in the list at most once: the newer notification replaces the older one and
        // goes to the end.
        std::erase_if(s_Scheduled, [&](const LocalNotification& other) { return other.id == notification.id; });
        s_Scheduled.push_back(notification);
    }
    // Reports whether it was scheduled, even if the permission has changed by the time of the
    // answer.
    if (done) StandIn::Answer([done = std::move(done), isAllowed] { done(isAllowed); });
}
void Notifications::CancelAll() { s_Scheduled.clear(); }
const std::vector<LocalNotification>& Notifications::Scheduled() { return s_Scheduled; }

}
