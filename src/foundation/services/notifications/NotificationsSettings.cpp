#include "foundation/services/notifications/NotificationsSettings.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE(App::NotificationsSettings) { ENGINE_FIELD(UseNotifications); }
