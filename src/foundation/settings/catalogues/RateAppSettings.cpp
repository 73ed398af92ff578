/*
 * Describes when to ask the player for a rating and where the store pages are, and builds the
 * address of the running application's page.
 */
#include "foundation/settings/catalogues/RateAppSettings.h"
#include "engine/core/Describe.h"
#include "engine/platform/Platform.h"

ENGINE_DESCRIBE(App::RateAppSettings) {
    ENGINE_FIELD(m_PlayDurationInSeconds);
    ENGINE_FIELD(m_TestPlayDurationInSeconds);
    ENGINE_FIELD(m_MaxRepeatCount);
    ENGINE_FIELD(m_ShowPromptDialog);
    ENGINE_FIELD(m_SaveTimeStep);
    ENGINE_FIELD(m_IsResetOnChangeAppVersion);
}
ENGINE_DESCRIBE(App::RateAppDataItemSettings) {
    ENGINE_FIELD(m_Store_URL);
    ENGINE_FIELD(m_APP_ID);
}
ENGINE_DESCRIBE(App::RateAppDataSettings) {
    ENGINE_FIELD(m_Android);
    ENGINE_FIELD(m_IOS);
    ENGINE_FIELD(m_Amazon);
    ENGINE_FIELD(m_Tizen);
    ENGINE_FIELD(m_PC);
}

namespace App {

std::string RateAppDataSettings::URL() const {
    // Without the check for an empty prefix, a title in no store would return its bare application
    // id as an address.
    return m_Android.m_Store_URL.empty() ? "" : m_Android.m_Store_URL + engine::Platform::ApplicationId();
}

}
