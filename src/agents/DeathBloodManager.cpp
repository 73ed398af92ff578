/*
 * Shows a blood effect at the place where a character died. The blueprint loads asynchronously, so
 * the life counter m_Lives ties each request to the life it was made in, and End() closes that
 * life and takes the effect away.
 */
#include "agents/DeathBloodManager.h"
#include "agents/Agent.h"
#include "app/gameplay/GameplayDirector.h"
#include "engine/core/Describe.h"
#include "projectiles/EffectsManager.h"
#include "settings/SettingsManager.h"
#include "settings/catalogues/GameSettings.h"

ENGINE_DESCRIBE(App::DeathBloodManager) {}

namespace App {

void DeathBloodManager::OnDied(const engine::Ref<engine::Sceneling>&, DamageTypes) {
    SettingsManager::GameSettings()->Effects.HumanLargeBloodEffect.LoadAsync().Then(
        this, [this, life = m_Lives](const engine::Held<engine::Blueprint>& blueprint) {
            // If End() ran while the blueprint was loading, the counts differ and no effect is
            // fetched: captured 3, now 4.
            const auto effects = gameplayDirector ? gameplayDirector->EffectsManager() : nullptr;
            const auto effect = effects && life == m_Lives ? effects->GetEffect(blueprint) : nullptr;
            if (!effect) return;
            m_Effect = effect;
            effect->Activate(Position() + engine::Vector3::Up, Sceneling());
        });
}

void DeathBloodManager::End() {
    // Counting up first makes loads that are still pending stale.
    ++m_Lives;
    if (m_Effect) m_Effect->Deactivate();
    m_Effect = {};
}

}
