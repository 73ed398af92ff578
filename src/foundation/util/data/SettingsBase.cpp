/*
 * Describes the three picture links of the settings to the engine, field by field.
 */
#include "foundation/util/data/SettingsBase.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE(App::SettingsBase) {
    ENGINE_FIELD(defaultIcon);
    ENGINE_FIELD(virtualRealitySplashImage);
    ENGINE_FIELD(staticSplashImage);
}
