/*
 * Picks a quality scheme by the saved graphics setting and keeps it, and sets up the dynamic
 * scheme when the manager is initialized.
 */
#include "settings/QualitySchemeManager.h"
#include "app/gameplay/GameplayDirector.h"
#include "engine/core/Describe.h"
#include "save/SaveEntities.h"

ENGINE_DESCRIBE(App::QualitySchemeManager) { ENGINE_FIELD(schemes); }

namespace App {

QualityScheme& QualitySchemeManager::GetScheme() {
    // The level is clamped to 0 to 3, so a saved 7 picks entry 3. The setting is not read again
    // while scheme is set.
    if (!scheme) scheme = &schemes->schemes[std::clamp(m_GameplayDirector->Saves()->settingsSave.graphicQuality, 0, 3)];
    return *scheme;
}

void QualitySchemeManager::OnInitialize() {
    GameplayManager::OnInitialize();
    m_DynamicScheme.Initialize(m_GameplayDirector);
}

}
