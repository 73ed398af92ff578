/*
 * Picks the quality scheme that belongs to the saved graphics setting and prepares the dynamic
 * scheme.
 */
#include "world/gameplay/QualitySchemeManager.h"
#include "engine/core/Describe.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/save/SaveEntities.h"

ENGINE_DESCRIBE(App::QualitySchemeManager) { ENGINE_FIELD(schemes); }

namespace App {

QualityScheme& QualitySchemeManager::GetScheme() {
    // Clamping keeps the index within the four entries used: a saved 7 takes entry 3, a -1 entry
    // 0.
    if (!scheme) scheme = &schemes->schemes[std::clamp(m_GameplayDirector->Saves()->settingsSave.graphicQuality, 0, 3)];
    return *scheme;
}

void QualitySchemeManager::OnInitialize() {
    GameplayManager::OnInitialize();
    m_DynamicScheme.Initialize(m_GameplayDirector);
}

}
