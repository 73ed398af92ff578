/*
 * Releases a cloud that makes people choke, vomit and lose health. `OnActivated` fixes the centre
 * and the multipliers and schedules `CheckTargets`, which gathers people and riders within reach
 * and drops those outside, and `DecreaseHealth`, which works on the people gathered. Both share
 * `targets`, which `TryAdd` keeps free of duplicates and of the player. `EndCloud` cancels the
 * scheduled work, hides the effects and stops the choking of people whose final fit has not begun.
 */
#include "world/abilities/summons/AbilityToxicFart.h"

#include "engine/animation/Animator.h"
#include "engine/audio/AudioSource.h"
#include "engine/core/Describe.h"
#include "engine/math/Random.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/records/AttributeData.h"
#include "foundation/settings/catalogues/AgentSettings.h"
#include "foundation/settings/catalogues/ChallengeSettings.h"
#include "foundation/util/extensions/CollectionExtensions.h"
#include "foundation/util/extensions/CustomVelmoExtensions.h"
#include "world/abilities/effects/ChokeHelper.h"
#include "world/abilities/effects/PowerDetectors.h"
#include "world/ai/TargetsManager.h"
#include "world/characters/AgentExtensions.h"
#include "world/characters/HumanAgent.h"
#include "world/characters/damage/Health.h"
#include "world/characters/damage/HitZone.h"
#include "world/hits/Hits.h"
#include "world/player/CharacterModesHandler.h"
#include "world/player/PlayerAnimatorHandler.h"
#include "world/vehicles/Drivers.h"
#include "world/vehicles/VehicleComponents.h"
#include "world/vehicles/traffic/CarAI.h"

ENGINE_DESCRIBE(App::AbilityToxicFart) {
    ENGINE_FIELD(commentMale);
    ENGINE_FIELD(commentFemale);
    ENGINE_FIELD(painMale);
    ENGINE_FIELD(painFemale);
    ENGINE_FIELD(particleEffectFart);
    ENGINE_FIELD(particleEffectGround);
    ENGINE_FIELD(particleEffectVomit);
    ENGINE_FIELD(layerMaskAll);
    ENGINE_FIELD(radius);
}

namespace App {

using engine::AudioSource, engine::Collider, engine::HumanBone, engine::LifeRef, engine::List, engine::Physics,
    engine::Random, engine::Ref, engine::Runlet, engine::Seconds, engine::Time, engine::Vector3;

namespace {

constexpr int FirstFinalFit = 100; // choke values from here on outlast the cloud

}

float AbilityToxicFart::GetDamageMultiplier() const { return Percentual(AttributeType::ToxicFartPower); }

float AbilityToxicFart::GetDistanceMultiplier() const { return Percentual(AttributeType::ToxicFartDistance); }

void AbilityToxicFart::ReportMeleeAttack(const Ref<Health>& target) {
    ServiceLocator::SendMessage(MessageID::Player::MeeleAttackDone, this, target);
}

void AbilityToxicFart::OnActivated(Vector3 position) {
    Ability::OnActivated(position);
    activationTime = Time::PhysicsNow();
    DamageMultiplier = 1 + GetDamageMultiplier();
    // The attribute is a bonus on top of 1: a value of 0.2 gives 1.2, which turns a `radius` of 5
    // into a reach of 6. It is read once, so the reach stays the same for the whole cloud.
    DistanceMultiplier = 1 + GetDistanceMultiplier();
    targets.Clear();
    particleEffectGround->SetPosition(Owner()->Position());
    particleEffectGround->SetLocalScale(Vector3::One * DistanceMultiplier);
    SetActiveSafe(particleEffectGround, true);
    particleEffectFart->SetPose(Owner()->Position() + Vector3::Up - Owner()->Forward() * 0.2f, Owner()->Rotation());
    // This effect travels with the hero, while the ground effect stays where it was placed and
    // marks the centre that `CheckTargets` measures from.
    particleEffectFart->SetParent(Owner());
    SetActiveSafe(particleEffectFart, true);
    m_Check = CallLater(0, [this] { CheckTargets(); });
    m_HealthStep = CallLater(1, [this] { DecreaseHealth(); });
}

void AbilityToxicFart::CheckTargets() {
    const Vector3 centre = particleEffectGround->Position();
    const float reach = radius * DistanceMultiplier;
    std::array<Ref<Collider>, 64> colliders;
    const int count = Physics::FindInSphere(colliders, centre, reach, {.layers = layerMaskAll, .hitsTriggers = false});
    for (const auto& collider : std::span(colliders).first(count)) {
        const Struck struck = Identify(collider);
        if (struck.vehicle) CatchRider(struck.vehicle);
        if (struck.agent) CatchPedestrian(struck.agent);
    }
    // Walks backwards because `RemoveAt` shifts the later entries; going forwards would skip the
    // one after each removal.
    for (int i = targets.Count(); i-- > 0;) {
        const auto animator = targets[i]->FindComponent<PlayerAnimatorHandler>();
        if (Distance(targets[i]->Position(), centre) > reach) {
            if (animator) animator->SetChoke(0);
            targets.RemoveAt(i);
        } else if (animator && animator->Choke() == 0) {
            StartRunlet(StartChoking(targets[i]));
        }
    }
}

// Returns true only for a newcomer, so the callers use it to provoke each person once while he
// stays on the list. The comment is spoken here for the same reason.
bool AbilityToxicFart::TryAdd(const Person& person) {
    if (person->Layer() == Layers::Player || targets.Find([&](const auto& known) { return known.Get() == person; }))
        return false;
    targets.Add(person);
    Say(person, IsWoman(person) ? commentFemale : commentMale);
    return true;
}

void AbilityToxicFart::CatchPedestrian(const Ref<Agent>& agent) {
    if (AgentExtensions::IsPlayer(agent) || !TryAdd(agent->Sceneling())) return;
    // The random delay keeps a crowd from reacting all at the same moment. The person is held by a
    // `LifeRef`, as he may be gone by then.
    CallLater(Random::Range(0.5f, 3.0f),
              [this, person = LifeRef(agent->Sceneling())] { Provoke(person.Get(), AgentOwner(), DamageTypes::Shot); });
    if (const auto modes = agent->FindComponent<CharacterModesHandler>()) modes->TryStopAll();
}

// Unlike a pedestrian, a rider is provoked at once, after he has been told to stop.
void AbilityToxicFart::CatchRider(const Ref<VehicleComponents>& vehicle) {
    const auto driver = vehicle->IsStreetVehicleOrMotorbike() ? vehicle->GetCurrentDriver() : nullptr;
    if (!driver || !TryAdd(driver->Sceneling())) return;
    driver->Stop();
    Provoke(driver->Owner(), AgentOwner(), DamageTypes::Shot);
    if (vehicle->type != VehicleType::Bike) return;
    // A bike is slowed to at most 5 metres a second in its own direction: 12 becomes 5, while 3
    // stays 3.
    vehicle->Rigidbody()->SetVelocity(ClampLength(vehicle->Rigidbody()->Velocity(), 5));
    if (const auto stuck = vehicle->FindInChildren<VehicleStuckManager>()) stuck->MarkSleeping();
    driver->Stop();
}

// Takes the reference by value, because the runlet outlives the call that started it, and tests it
// again after the wait. The caller has already made sure that the person has a
// `PlayerAnimatorHandler`.
Runlet AbilityToxicFart::StartChoking(LifeRef<engine::Sceneling> person) {
    co_await Seconds(Random::Range(0.0f, 0.33f));
    if (!person) co_return;
    person->FindComponent<PlayerAnimatorHandler>()->SetChoke(1);
    ServiceLocator::SendMessage(MessageID::Challenges::AddProgress, this, ChallengeType::MakePeopleVomitFromToxicFart);
}

void AbilityToxicFart::DecreaseHealth() {
    // Walks a copy, so a change to `targets` while damage is dealt cannot upset the loop.
    for (const auto& target : List(targets)) {
        const Person person = target.Get();
        const auto health = HealthOf(person);
        if (!health || health->Dead()) continue;
        const float step = health->MaxHealth() / 25 / std::max(DamageMultiplier, 0.01f);
        // Vomiting is limited to the first 7.5 s of the cloud and to people with some health left.
        if (health->GetCurrentHealth() > 0.2f && Time::PhysicsNow() - activationTime < 7.5) Vomit(person);
        // When the next step would use up the remaining health, the final fit takes the place of
        // the damage. Somebody without a `PlayerAnimatorHandler` cannot play it and takes the
        // damage instead.
        if (health->GetCurrentHealthNumeric() < step && person->FindComponent<PlayerAnimatorHandler>())
            StartFinalFit(person);
        else
            health->ApplyDamage(step, DamageTypes::Ability, Owner(), {}, 0);
    }
}

void AbilityToxicFart::StartFinalFit(const Person& person) {
    Choke(person);
    // The container is added once, so a repeated call does not stack a second set of clips.
    if (!person->FindComponent<AudioClipsChokeContainer>())
        person->AddComponent<AudioClipsChokeContainer>()->clips = IsWoman(person) ? painFemale : painMale;
    Pacify(person);
}

void AbilityToxicFart::Vomit(const Person& person) {
    // The effects form a fixed pool, and an inactive one is free. If all are busy, or the person
    // already carries one, only the sound is played.
    const auto* effect = particleEffectVomit.Find([](const auto& each) { return each && !each->IsActiveSelf(); });
    const auto animator = person->FindComponent<PlayerAnimatorHandler>();
    if (effect && animator && !person->FindInChildren<AbilityToxicFartVomit>()) {
        const auto head = animator->Animator()->Bone(HumanBone::Head);
        (*effect)->SetPose(head->Position() + Vector3::Up * 0.075f, person->Rotation());
        (*effect)->SetParent(head);
        (*effect)->SetActive(true);
    }
    Say(person, IsWoman(person) ? painFemale : painMale);
}

bool AbilityToxicFart::IsWoman(const Person& person) {
    const auto agent = person->FindComponent<Agent>();
    return agent && agent->Settings() && agent->Settings()->Sex() == Sex::Female;
}

void AbilityToxicFart::Say(const Person& person, const AbilityClips& clips) {
    const auto voice = person->FindComponent<AudioSource>();
    // A voice that is already speaking is not interrupted, so calls in quick succession do not
    // overlap.
    if (voice && !voice->IsPlaying() && !clips.IsEmpty())
        voice->PlayOneShot(CollectionExtensions::GetRandomElement(clips));
}

void AbilityToxicFart::EndCloud() {
    StopAllRunlets(); // no new choking afterwards
    SetActiveSafe(particleEffectGround, false);
    SetActiveSafe(particleEffectFart, false);
    // Taken off the hero, so that it is back with this object when the next cloud needs it.
    if (particleEffectFart) particleEffectFart->SetParent(Sceneling());
    // The list is emptied in the same step. A person with a choke value of 1 is reset to 0, while
    // one at 100 or more keeps his fit after the cloud has gone.
    for (const auto& person : std::exchange(targets, {}))
        if (const auto animator = person ? person->FindComponent<PlayerAnimatorHandler>() : nullptr;
            animator && animator->Choke() < FirstFinalFit)
            animator->SetChoke(0);
    m_Check.Cancel();
    m_HealthStep.Cancel();
}

void AbilityToxicFart::OnOwnerDied() {
    Ability::OnOwnerDied();
    EndCloud();
}

void AbilityToxicFart::OnObjectDestroyed() {
    // During a cloud this effect hangs on the hero, so it would not go away together with this
    // object.
    if (particleEffectFart) particleEffectFart->Destroy();
}

}
