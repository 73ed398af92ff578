#pragma once
#include "engine/assets/Asset.h"
#include "engine/core/List.h"
#include "engine/core/Type.h"
#include "foundation/settings/GameTitle.h"
#include "foundation/settings/Setting.h"

namespace App {

struct GameBuildSettings {
    ENGINE_RECORD(GameBuildSettings)
    APP_SETTING(GameTitle, m_Game, Game)
    APP_SETTING(engine::List<std::string>, m_RequiredResourceDirectories,
                RequiredResourceDirectories) ///< built-in resources that the title needs
};

/// What a build of a title takes along. Not read while playing.
class BuildSystemConfig final : public engine::Asset {
    ENGINE_TYPE(BuildSystemConfig)
public:
    APP_SETTING(GameTitle, buildGameTitle, BuildGameTitle) ///< the title to build
    engine::List<GameBuildSettings> m_GameBuildSettings;

    static constexpr const char* SETTINGS_PATH =
        "Assets/Scripts/App/ResourcesBuidSystem/Settings/BuildSystemConfig.asset";
    /// Those of the title to build, or nothing.
    const GameBuildSettings* GetGameBuildSettings() const {
        return m_GameBuildSettings.Find(
            [this](const GameBuildSettings& settings) { return settings.m_Game == buildGameTitle; });
    }
};

}
