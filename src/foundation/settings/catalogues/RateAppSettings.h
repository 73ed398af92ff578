#pragma once
#include "engine/core/Type.h"
#include "foundation/settings/Setting.h"

namespace App {

/// When the game asks for a rating.
struct RateAppSettings {
    ENGINE_RECORD(RateAppSettings)
    APP_SETTING(int, m_PlayDurationInSeconds, PlayDurationInSeconds, 1800) ///< unscaled, over all runs
    int m_TestPlayDurationInSeconds = 30;
    APP_SETTING(int, m_MaxRepeatCount, MaxRepeat, 3)                          ///< how often the player may put it off
    APP_SETTING(bool, m_ShowPromptDialog, ShowPromptDialog, true)             ///< else the store asks at once
    APP_SETTING(float, m_SaveTimeStep, SaveTimeStep, 10)                      ///< seconds of play
    APP_SETTING(bool, m_IsResetOnChangeAppVersion, IsResetOnChangeAppVersion) ///< a new version asks again
};

struct RateAppDataItemSettings {
    ENGINE_RECORD(RateAppDataItemSettings)
    APP_SETTING(std::string, m_Store_URL, StoreURL) ///< goes before the application's own id
    APP_SETTING(std::string, m_APP_ID, APPID)
};

/// The store pages of a title.
struct RateAppDataSettings {
    ENGINE_RECORD(RateAppDataSettings)
    RateAppDataItemSettings m_Android;
    RateAppDataItemSettings m_IOS;
    RateAppDataItemSettings m_Amazon;
    RateAppDataItemSettings m_Tizen;
    RateAppDataItemSettings m_PC;

    /// The page of the running application; empty for a title that is in no store.
    std::string URL() const;
};

}
