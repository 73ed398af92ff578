/*
 * Describes the rate-the-app settings and the per-platform store data, and builds a store link.
 * The link uses the Android entry alone; the other entries are described as data but not read by
 * URL().
 */
#include "settings/catalogues/RateAppSettings.h"
#include "engine/core/Describe.h"
#include "engine/platform/Platform.h"

ENGINE_DESCRIBE(App::RateAppSettings) {
    type.Field("m_PlayDurationInSeconds", &RateAppSettings::m_PlayDurationInSeconds);
    type.Field("m_TestPlayDurationInSeconds", &RateAppSettings::m_TestPlayDurationInSeconds);
    type.Field("m_MaxRepeatCount", &RateAppSettings::m_MaxRepeatCount);
    type.Field("m_ShowPromptDialog", &RateAppSettings::m_ShowPromptDialog);
    type.Field("m_SaveTimeStep", &RateAppSettings::m_SaveTimeStep);
    type.Field("m_IsResetOnChangeAppVersion", &RateAppSettings::m_IsResetOnChangeAppVersion);
}
ENGINE_DESCRIBE(App::RateAppDataItemSettings) {
    type.Field("m_Store_URL", &RateAppDataItemSettings::m_Store_URL);
    type.Field("m_APP_ID", &RateAppDataItemSettings::m_APP_ID);
}
ENGINE_DESCRIBE(App::RateAppDataSettings) {
    type.Field("m_Android", &RateAppDataSettings::m_Android);
    type.Field("m_IOS", &RateAppDataSettings::m_IOS);
    type.Field("m_Amazon", &RateAppDataSettings::m_Amazon);
    type.Field("m_Tizen", &RateAppDataSettings::m_Tizen);
    type.Field("m_PC", &RateAppDataSettings::m_PC);
}

namespace App {

// Joins prefix and application ID with nothing between them, so the prefix must already end where
// the ID belongs: "page?id=" and "a.b" give "page?id=a.b". An empty prefix gives an empty string,
// not a bare ID.
std::string RateAppDataSettings::URL() const {
    return m_Android.m_Store_URL.empty() ? "" : m_Android.m_Store_URL + engine::Platform::ApplicationId();
}

}
