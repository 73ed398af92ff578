/*
 * Registers the icon and the two splash images shared by settings under their field names.
 */
#include "engine/core/Describe.h"
#include "util/data/SettingsBase.h"

ENGINE_DESCRIBE(App::SettingsBase) {
    type.Field("defaultIcon", &SettingsBase::defaultIcon);
    type.Field("virtualRealitySplashImage", &SettingsBase::virtualRealitySplashImage);
    type.Field("staticSplashImage", &SettingsBase::staticSplashImage);
}
