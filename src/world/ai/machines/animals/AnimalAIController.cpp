/*
 * Gives the shared creature AI the data and rules of an animal: speeds and attack range from its
 * breed, cries, bites and the choice between fighting and fleeing. `OnInitialize` builds the
 * target manager and the state machine around the animal before it initializes the base class.
 * Threats arrive in two ways: the target manager listens to the animal's own damage, and
 * `OnGetAlerted` is called from outside for this animal and its neighbours. The blackboard carries
 * timings to the states and the chosen idle animation back to the animator.
 */
#include "world/ai/machines/animals/AnimalAIController.h"
#include "engine/animation/Animator.h"
#include "engine/audio/AudioSource.h"
#include "engine/core/Describe.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/settings/catalogues/FarmingSettings.h"
#include "foundation/util/extensions/CollectionExtensions.h"
#include "world/ai/machines/animals/Animal.h"
#include "world/ai/machines/animals/AnimalAIStates.h"
#include "world/ai/machines/animals/AnimalNavmeshControllers.h"
#include "world/ai/machines/animals/AnimalRagdollHelper.h"
#include "world/ai/machines/creatures/BiteBehaviours.h"
#include "world/characters/damage/Health.h"

ENGINE_DESCRIBE(App::AnimalAIController) { ENGINE_FIELD(impactEffect); }

namespace App {

using engine::Ref;

static bool DefendsItsGroup(AnimalBehaviour behaviour) {
    return behaviour == AnimalBehaviour::DefendGroup || behaviour == AnimalBehaviour::Aggressive;
}

AnimalTargetManager::AnimalTargetManager(const Ref<Animal>& animal)
    : CreatureTargetManager(animal->Sceneling()), animal(animal) {
    animal->Health()->OnDamage().Add(this, &AnimalTargetManager::OnDamaged);
}

Ref<Agent> AnimalTargetManager::Master() const { return animal->Owner; }

void AnimalTargetManager::OnDamaged(float, DamageTypes type, const ObjectRef& attacker) {
    // All three fighting kinds answer an attack on themselves; `OnGetAlerted` lets only the two
    // that defend a group answer an attack on others.
    const bool fightsBack = animal->Behaviour == AnimalBehaviour::Defensive || DefendsItsGroup(animal->Behaviour);
    if (fightsBack && attacker && CanReactOnDamage(type)) Engage(attacker);
}

float AnimalAIController::GetWeaponRange() const { return m_Animal->Settings()->AttackRange(); }
float AnimalAIController::WalkSpeed() const { return m_Animal->Settings()->WalkSpeed(); }
float AnimalAIController::RunSpeed() const { return m_Animal->Settings()->RunSpeed(); }
bool AnimalAIController::IsRagdolled() const { return m_Animal->RagdollHelper && m_Animal->RagdollHelper->Ragdolled(); }
void AnimalAIController::PlayAttackCry() { m_Animal->Attack(); }
void AnimalAIController::AnnounceDeath() { ServiceLocator::SendMessage(MessageID::Animal::Died, this, m_Animal); }

Ref<CreatureAttackBehaviour> AnimalAIController::FindAttackBehaviour() const {
    return animator->FindBehaviour<AnimalAttackBehaviour>();
}

// Starts at once, even over another sound, whereas `Animal::Bark` does nothing while the source is
// playing.
void AnimalAIController::PlayChaseBark() {
    m_Animal->Audio()->SetClip(CollectionExtensions::GetRandomElement(m_Animal->AnimalSounds().Barks));
    m_Animal->Audio()->Play();
}

void AnimalAIController::OnInitialize() {
    // Found first: the target manager subscribes to the animal's health, and the states copy the
    // reference when they are constructed.
    m_Animal = FindComponent<App::Animal>();
    targetManager = std::make_unique<AnimalTargetManager>(m_Animal);
    stateMachine = std::make_unique<AnimalAIStateMachine>(*this);
    const auto& breed = m_Animal->Settings();
    blackboard.MinIdleTime = breed->IdleMinTime();
    blackboard.MaxIdleTime = breed->IdleMaxTime();
    blackboard.MinBarkTime = breed->BarkMinTime();
    blackboard.MaxBarkTime = breed->BarkMaxTime();
    CreatureAIController::OnInitialize();
    blackboard.IdleAnimationID = int(animator->Float("IdleID"));
}

void AnimalAIController::OnRespawn() {
    targetManager->Clean();
    Spawn_Internal(Position());
}

void AnimalAIController::UpdateAnimState() {
    static const engine::Name idleIDParamID("IdleID"), maxIdleIDParamID("MaxIdleID");
    constexpr float IdleBlendRate = 1.5f; // per second
    CreatureAIController::UpdateAnimState();
    // Moves a share of the remaining way each time: a 0.02 s frame covers 3 %, so from 0 towards 2
    // the value becomes 0.06.
    blendedIdleID =
        engine::Lerp(blendedIdleID, float(blackboard.IdleAnimationID), engine::Time::Delta() * IdleBlendRate);
    animator->SetFloat(idleIDParamID, blendedIdleID);
    blackboard.MaxIdleAnimationID = animator->Integer(maxIdleIDParamID);
}

void AnimalAIController::OnAttackHit() {
    const auto victim = targetManager->TargetHealth; // its death replaces the target
    if (!victim) return;
    // Kept from before the damage, because the victim may be gone once it has been applied.
    const engine::Vector3 position = victim->Position();
    victim->ApplyDamage(m_Animal->Damage, DamageTypes::Bite, Sceneling(), {}, 0);
    targetManager->StopActiveDriver(!victim || victim->Dead());
    ShowImpact(impactEffect, position);
}

void AnimalAIController::OnGetAlerted(const Ref<engine::Sceneling>& attacker) {
    if (!attacker || !IsInitialized()) return;
    if (DefendsItsGroup(m_Animal->Behaviour)) {
        if (attacker != Sceneling()) targetManager->ForceSetTarget(attacker); // its own bite alerts it too
        return;
    }
    // The other kinds flee, `Defensive` included. Fleeing needs both the running fright timer and
    // a new `Spot`, and it gives way as soon as the animal has a target.
    m_Animal->Scare();
    m_Animal->Spot = m_Animal->NavmeshController->FindFleePoint(attacker->Position());
}

}
