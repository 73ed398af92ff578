/*
 * Compares the readiness of the bound ability with that of the last frame, and sets the alpha of
 * the graphics found at creation only when it changes. Graphics added later are not touched.
 */
#include "frontend/hud/effects/AbilityCooldownEffect.h"
#include "engine/core/Describe.h"
#include "engine/ui/Graphic.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "world/abilities/Ability.h"
#include "world/abilities/AbilityManager.h"
#include "world/characters/PlayerAgent.h"

ENGINE_DESCRIBE(App::AbilityCooldownEffect) { ENGINE_FIELD(targetOpacity); }

namespace App {

void AbilityCooldownEffect::OnObjectCreated() {
    Sceneling()->FindAllInChildren(m_uiElements, true);
    m_gameplayDirector = ServiceLocator::Get<GameplayDirector>();
}

void AbilityCooldownEffect::OnFrame(float) {
    // With no ability bound this is false without asking the player, so the elements are dimmed.
    const bool isReady =
        bindedAbility && m_gameplayDirector->Player()->AbilityManager()->IsAbilityCooldownEffectReady(bindedAbility);
    if (std::exchange(wasReady, isReady) == isReady) return;
    for (const auto& element : m_uiElements) element->SetAlpha(isReady ? 1 : targetOpacity);
}

}
