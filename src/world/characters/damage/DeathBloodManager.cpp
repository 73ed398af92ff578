/*
 * Loads a blood effect when somebody dies and shows it above the body until a despawn or respawn
 * ends it.
 */
#include "world/characters/damage/DeathBloodManager.h"
#include "engine/core/Describe.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/settings/SettingsManager.h"
#include "foundation/settings/catalogues/GameSettings.h"
#include "world/characters/Agent.h"
#include "world/projectiles/EffectsManager.h"

ENGINE_DESCRIBE(App::DeathBloodManager) {}

namespace App {

void DeathBloodManager::OnDied(const engine::Ref<engine::Sceneling>&, DamageTypes) {
    SettingsManager::GameSettings()->Effects.HumanLargeBloodEffect.LoadAsync().Then(
        this, [this, life = m_Lives](const engine::Held<engine::Blueprint>& blueprint) {
            const auto effects = gameplayDirector ? gameplayDirector->EffectsManager() : nullptr;
            // The load may finish after `End`. If it began at life 0 and `m_Lives` is now 1, no
            // effect is fetched, so the blood of an earlier death does not appear on a later life.
            const auto effect = effects && life == m_Lives ? effects->GetEffect(blueprint) : nullptr;
            if (!effect) return;
            m_Effect = effect;
            effect->Activate(Position() + engine::Vector3::Up, Sceneling());
        });
}

void DeathBloodManager::End() {
    ++m_Lives;
    if (m_Effect) m_Effect->Deactivate();
    m_Effect = {};
}

}
