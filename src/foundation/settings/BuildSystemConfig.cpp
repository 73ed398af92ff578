/*
 * Tells the engine's type description which fields make up the build asset and its per-title
 * entries.
 */
#include "foundation/settings/BuildSystemConfig.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE(App::GameBuildSettings) {
    ENGINE_FIELD(m_Game);
    ENGINE_FIELD(m_RequiredResourceDirectories);
}
ENGINE_DESCRIBE(App::BuildSystemConfig) {
    ENGINE_FIELD(buildGameTitle);
    ENGINE_FIELD(m_GameBuildSettings);
}
