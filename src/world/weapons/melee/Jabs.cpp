/*
 * Turns a syringe's contact into an infection. InjectingJab::OnTrigger narrows the contact down to
 * a living human with no reaction under way, plays the hit effect and calls the subclass's Infect,
 * which can therefore use the checked components without testing them. CrazyVaccine hands the
 * victim to a pooled controller; LepraJab drives his LimbController directly.
 */
#include "world/weapons/melee/Jabs.h"
#include "engine/audio/AudioSource.h"
#include "engine/core/Describe.h"
#include "engine/math/Random.h"
#include "engine/physics/Collider.h"
#include "engine/scene/Blueprint.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/settings/catalogues/ChallengeSettings.h"
#include "world/characters/Agent.h"
#include "world/characters/damage/Health.h"
#include "world/combat/melee/LimbController.h"
#include "world/combat/melee/MeleeWeaponController.h"
#include "world/hits/Hits.h"
#include "world/player/PlayerAnimatorHandler.h"
#include "world/population/SmartPooler.h"
#include "world/weapons/melee/CrazyVaccineController.h"

ENGINE_DESCRIBE(App::InjectingJab) {}
ENGINE_DESCRIBE(App::CrazyVaccine) { ENGINE_FIELD(crazyVaccineController); }
ENGINE_DESCRIBE(App::LepraJab) {
    ENGINE_FIELD(animationLepraStartID);
    ENGINE_FIELD(animationLepraRangeLenght);
}

namespace App {

using engine::Random;

void InjectingJab::OnTrigger(const ColliderRef& other, const ColliderRef&) {
    // The rider is unseated before the checks, so he is off even if the infection is then refused.
    const SceneRef victim = Unseat(Identify(other)).object;
    if (!victim || !victim->FindComponent<LimbController>()) return;
    const auto health = victim->FindComponent<Health>();
    const auto animator = victim->FindComponent<PlayerAnimatorHandler>();
    if (!health || health->Dead() || !animator || animator->Choke() != 0) return;
    meleeWeaponController->DoHitBaseEffect(victim, other, victim->FindComponent<engine::AudioSource>(), humanHitSounds,
                                           true);
    Infect(victim);
}

CrazyVaccine::CrazyVaccine() = default;
CrazyVaccine::~CrazyVaccine() = default;

void CrazyVaccine::Infect(const SceneRef& target) {
    // Vomit is 4, so this is Range(0, 5) with the upper bound left out: 0 to 4. A fit added after
    // Vomit would need a new bound here.
    const auto fit = ActionType(Random::Range(0, int(ActionType::Vomit) + 1));
    GameplayDirector()
        ->SmartPooler()
        ->Pop(crazyVaccineController)
        ->FindComponent<CrazyVaccineController>()
        ->Activate(target, fit, Owner());
    ServiceLocator::SendMessage(MessageID::Challenges::AddProgress, this, ChallengeType::VaccinatePeople);
}

void LepraJab::Infect(const SceneRef& target) {
    // Picks 1 to 3 by default; a 2 gives animation ID 2 and Choke 702.
    const int animation = Random::Range(1, animationLepraRangeLenght + 1);
    const auto animator = target->FindComponent<PlayerAnimatorHandler>();
    animator->SetKOAnimationID(float(animation));
    animator->SetChoke(animationLepraStartID + animation);

    const auto limbs = target->FindComponent<LimbController>();
    // Asked before StartActions below, so that a victim already in this action does not count for
    // the challenge again.
    if (limbs->GetActionType() != LimbController::ActionType::LeperJab)
        ServiceLocator::SendMessage(MessageID::Challenges::AddProgress, this, ChallengeType::InfectPeopleWithLeprosy);
    limbs->TryDoLongScream(false);
    limbs->StartDeathTimer(Random::Range(8.0f, 14.0f));
    limbs->StartActions(LimbController::ActionType::LeperJab, Random::Range(2.0f, 4.0f), Owner());
}

}
