/*
 * Describes the build configuration to the engine: the title to build, and the settings that tie a
 * game to the resource directories it requires.
 */
#include "settings/BuildSystemConfig.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE(App::GameBuildSettings) {
    type.Field("m_Game", &GameBuildSettings::m_Game);
    type.Field("m_RequiredResourceDirectories", &GameBuildSettings::m_RequiredResourceDirectories);
}
ENGINE_DESCRIBE(App::BuildSystemConfig) {
    type.Field("buildGameTitle", &BuildSystemConfig::buildGameTitle);
    type.Field("m_GameBuildSettings", &BuildSystemConfig::m_GameBuildSettings);
}
