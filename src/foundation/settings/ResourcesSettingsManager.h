#pragma once
#include "foundation/settings/SettingsManager.h"

namespace App {

class MappingNotificationsSettings;

/// Settings that are built in, so that they are there before any content is.
struct ResourcesSettingsManager {
    static constexpr const char* MappingNotificationsSettingsPath = "Settings/MappingNotificationsSettings";

    template <class T = App::MappingNotificationsSettings>
    static engine::Ref<T> MappingNotificationsSettings() {
        static auto& slot = *new engine::Held<T>;
        return SettingsManager::GetSettings(slot, MappingNotificationsSettingsPath);
    }
};

}
