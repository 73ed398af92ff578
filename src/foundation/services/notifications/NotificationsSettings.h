#pragma once
#include "engine/core/Type.h"

namespace App {

/// The notifications of a title on the device.
struct NotificationsSettings {
    ENGINE_RECORD(NotificationsSettings)
    bool UseNotifications = true;
};

}
