/*
 * Each update first drops references that have died, then walks the list from the back and ticks
 * an effect before checking its end time, so an expiring one still gets its last tick.
 */
#include "world/characters/damage/StatusEffectsManager.h"
#include "engine/core/Describe.h"
#include "engine/loop/Time.h"

ENGINE_DESCRIBE(App::StatusEffectsManager) {}

namespace App {

using engine::Ref;

Ref<StatusEffect> StatusEffectsManager::GetActiveEffectOnTarget(const Ref<IAttackableObject>& target) const {
    for (const auto& effect : m_Objects)
        if (effect && effect->IsActive() && effect->Target() == target) return effect;
    return {};
}

void StatusEffectsManager::Update(float deltaTime) {
    m_Objects.RemoveAll([](const Ref<StatusEffect>& effect) { return !effect; }); // went with their targets
    const double now = engine::Time::SinceSceneLoaded();
    for (int i = m_Objects.Count(); i-- > 0;) {
        // A tick or an end that shortens the list by several entries would leave the index past
        // its end.
        if (i >= m_Objects.Count()) continue;
        const Ref<StatusEffect> effect = m_Objects[i];
        if (!effect || !effect->IsActive()) continue;
        effect->UpdateStatus(deltaTime);
        if (effect->EndTime >= 0 && now > effect->EndTime) effect->Deactivate();
    }
}

}
