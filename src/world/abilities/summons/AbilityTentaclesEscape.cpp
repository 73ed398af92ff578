/*
 * Strikes the area around the hero again and again while the tentacles hold him up. `OnActivated`
 * resets the strike timer, reads the radius and raises the legs; `OnUpdate` strikes when the
 * interval has passed, and `OnDeactivated` strikes once more before it lowers the legs. A strike
 * works by turning people into ragdolls and setting them on fire.
 */
#include "world/abilities/summons/AbilityTentaclesEscape.h"

#include "engine/core/Describe.h"
#include "engine/physics/Physics.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/records/AttributeData.h"
#include "world/abilities/exoskeletons/ExoskeletonTentacles.h"
#include "world/abilities/exoskeletons/PlayerExoskeletonsComponent.h"
#include "world/abilities/gravity/GravityTargetManager.h"
#include "world/characters/AgentExtensions.h"
#include "world/characters/PlayerAgent.h"
#include "world/characters/damage/HumanFireManager.h"
#include "world/player/CharacterModesHandler.h"
#include "world/projectiles/ImpactEffectsManager.h"

ENGINE_DESCRIBE(App::AbilityTentaclesEscape) {
    ENGINE_FIELD(m_GroundEffectAssetReference);
    ENGINE_FIELD(m_DamageInterval);
}

namespace App {

using engine::Collider, engine::Physics, engine::Ref, engine::Vector3;

bool AbilityTentaclesEscape::CanSelect(const Ref<PlayerAgent>& player) {
    return player &&
           player->CharacterModesHandler()->ContainsRunningProvidersFlags(CharacterMode::ExoskeletonTentacles);
}

// Looked up afresh at each call, because the exoskeleton may change during use. The result is null
// without a player owner, without an exoskeletons component or when another kind is worn.
Ref<ExoskeletonTentacles> AbilityTentaclesEscape::Tentacles() const {
    const auto exoskeletons = PlayerOwner() ? PlayerOwner()->Exoskeletons() : nullptr;
    return exoskeletons ? exoskeletons->CurrentExoskeleton().As<ExoskeletonTentacles>() : nullptr;
}

bool AbilityTentaclesEscape::CanActivate() { return Tentacles() && Tentacles()->CanActivateAbilityEscape(); }

void AbilityTentaclesEscape::OnActivated(Vector3 position) {
    Ability::OnActivated(position);
    const auto tentacles = Tentacles();
    if (!tentacles) return;
    m_DamageTime = 0;
    m_Radius = Attribute(AttributeType::TentaclesEscapeRadius);
    tentacles->ActivateLegs();
    tentacles->ResetKillEnemy();
    PlayGroudEffect();
}

void AbilityTentaclesEscape::OnUpdate(float deltaTime) {
    m_DamageTime += deltaTime;
    // The surplus is dropped at each strike. With an interval of 1 and frames of 0.3 s, the strike
    // comes at 1.2 and the count restarts from 0.
    if (m_DamageTime <= m_DamageInterval) return;
    PlayGroudEffect();
    GiveDamageInRadius();
    m_DamageTime = 0;
}

void AbilityTentaclesEscape::OnDeactivated() {
    Ability::OnDeactivated();
    const auto tentacles = Tentacles();
    if (!tentacles) return;
    // This last strike ignores the timer, so even a use shorter than the interval hits once.
    GiveDamageInRadius();
    tentacles->DeactiveLegs();
}

void AbilityTentaclesEscape::PlayGroudEffect() {
    if (m_GroundEffectAssetReference.IsSet())
        gameplayDirector->ImpatEffectsManager()->SpawnCustom(m_GroundEffectAssetReference, Owner()->Position(),
                                                             Owner()->Forward(), Owner());
}

void AbilityTentaclesEscape::GiveDamageInRadius() {
    // One strike handles at most 64 colliders, and a person with several colliders can fill
    // several places.
    std::array<Ref<Collider>, 64> colliders;
    const int count =
        Physics::FindInSphere(colliders, Owner()->Position(), m_Radius,
                              {.layers = LayerMasks::Of({Layers::Enemy, Layers::Impact}), .hitsTriggers = false});
    for (const auto& collider : std::span(colliders).first(count)) {
        const auto object = WhoIs::Resolve(collider, AllHumansMask()).sceneling;
        const auto human = object ? object->FindComponent<HumanAgent>() : nullptr;
        // People who are already down are skipped, so a later strike does not restart their
        // stand-up timer.
        if (!human || AgentExtensions::IsRagdolled(human)) continue;
        AgentExtensions::SetRagdollState(human, true);
        AgentExtensions::SetRagdollStandUpTimer(human, 5);
        if (human->HumanFireManager()) human->HumanFireManager()->StartFire(Owner(), false, {});
    }
}

}
