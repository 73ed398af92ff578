/*
 * Spots the moment when a quest's result screen gives way to the game view and nothing threatens
 * the hero. Await subscribes to view changes, each of which sets or clears a flag, and HasCome
 * uses the flag up when asked.
 */
#include "activities/startup/QuietMoment.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/gameplay/IRunningQuest.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/gui/ITutorialDialog.h"
#include "world/ai/BossManager.h"
#include "world/characters/PlayerAgent.h"
#include "world/characters/damage/Health.h"
#include "world/crime/CrimeManager.h"

namespace App {

static bool IsPeaceful(const engine::Ref<GameplayDirector>& director) {
    constexpr float PeaceAfterHit = 15; // seconds
    const auto hero = director ? director->Player() : nullptr;
    if (!hero) return false;
    const auto quest = director->GetManager<IRunningQuest>();
    const auto bosses = director->GetManager<BossManager>();
    const auto police = director->GetManager<CrimeManager>();
    const auto tips = ServiceLocator::Get<ITutorialDialog>(false);
    const auto health = hero->Health();
    // A missing manager, dialog or health counts as no obstacle, whereas a missing hero has
    // already ruled the moment out.
    return !(quest && quest->HasQuest()) && !(bosses && bosses->Boss()) &&
           !(police && police->CriminalityValue() > 0) && !(tips && tips->IsDialogVisible()) &&
           !(health && (health->Dead() || health->AttackedRecently(PeaceAfterHit)));
}

void QuietMoment::Await() {
    ServiceLocator::SubscribeMessage(MessageID::GUI::ViewChanged, this, &QuietMoment::OnViewChanged);
}

void QuietMoment::OnViewChanged(const engine::Payload&, const engine::Payload& view) {
    const PanelType last = std::exchange(m_Screen, view.ValueOr(PanelType::Unknown));
    // Any other view change clears the flag, so a moment not asked for in time is lost.
    m_HasClosedResult = last == PanelType::QuestCompleted && m_Screen == PanelType::Game; // others fly or drive
}

bool QuietMoment::HasCome(const engine::Ref<GameplayDirector>& director) {
    // The flag is taken first, even if the hero is in trouble. The moment is then dropped, not put
    // off until things calm down.
    return std::exchange(m_HasClosedResult, false) && IsPeaceful(director);
}

}
