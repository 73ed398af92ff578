#pragma once
#include "engine/core/Type.h"
#include "foundation/settings/Setting.h"

namespace App {

/// The adverts that a scene allows.
struct SceneAdSettings {
    ENGINE_RECORD(SceneAdSettings)
    APP_SETTING(bool, m_IsAllowedInterestitialAd, IsAllowedInterestitialAd)
    APP_SETTING(bool, m_IsAllowedCrossAd, IsAllowedCrossAd)
};

}
