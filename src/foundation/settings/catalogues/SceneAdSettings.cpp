/*
 * Registers a scene's two advert permissions with the engine.
 */
#include "foundation/settings/catalogues/SceneAdSettings.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE(App::SceneAdSettings) {
    ENGINE_FIELD(m_IsAllowedInterestitialAd);
    ENGINE_FIELD(m_IsAllowedCrossAd);
}
