/*
 * Chooses whom a dog attacks and carries out its bite. Targets come from the attack command, from
 * enemies who hurt the owner and from the player's melee hits; the command replaces the current
 * target, while the other two leave it and queue theirs. Listening starts with Subscribe on spawn
 * and ends with Unsubscribe on despawn. The shared creature controller orders the attack, and
 * OnAttackHit deals the damage at the animation's moment of impact.
 */
#include "world/ai/machines/dogs/DogAIController.h"
#include "engine/animation/Animator.h"
#include "engine/core/Describe.h"
#include "engine/navigation/NavAgent.h"
#include "engine/physics/Physics.h"
#include "engine/render/Camera.h"
#include "foundation/app/Layers.h"
#include "foundation/app/WhoIs.h"
#include "foundation/app/loading/KeyloadAssetsManager.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/settings/catalogues/DogSettings.h"
#include "world/ai/machines/creatures/BiteBehaviours.h"
#include "world/ai/machines/dogs/DogAIStates.h"
#include "world/characters/HumanAgent.h"
#include "world/characters/damage/Health.h"
#include "world/dogs/Dog.h"
#include "world/vehicles/VehicleComponents.h"

ENGINE_DESCRIBE(App::DogAIController) { ENGINE_FIELD(impactEffectRef); }

namespace App {

using engine::Payload, engine::Ref, engine::Vector3;

// The dog must already have its owner, whose Health is read here once and kept.
DogTargetManager::DogTargetManager(const Ref<Dog>& dog)
    : CreatureTargetManager(dog->Sceneling()), dog(dog), playerHealth(dog->Owner->Health()) {}

Ref<Agent> DogTargetManager::Master() const { return dog->Owner; }
void DogTargetManager::OnBittenTargetDied() { dog->RegisterKill(); }

void DogTargetManager::Subscribe() {
    // Lets Subscribe be called twice in a row without listening twice.
    Unsubscribe();
    playerHealth->OnDamage().Add(this, &DogTargetManager::OnPlayerDamaged);
    ServiceLocator::SubscribeMessage(MessageID::Player::MeeleAttackDone, this,
                                     &DogTargetManager::OnPlayerMeeleAttackDone);
}

void DogTargetManager::Unsubscribe() {
    if (playerHealth) playerHealth->OnDamage().RemoveAll(this);
    ServiceLocator::UnsubscribeMessage(MessageID::Player::MeeleAttackDone, this,
                                       &DogTargetManager::OnPlayerMeeleAttackDone);
}

void DogTargetManager::RemoveTarget() {
    // Only the melee message is dropped. The listener on the player's damage stays until
    // Unsubscribe, so enemies who hurt him still become targets.
    ServiceLocator::UnsubscribeMessage(MessageID::Player::MeeleAttackDone, this,
                                       &DogTargetManager::OnPlayerMeeleAttackDone);
    CreatureTargetManager::RemoveTarget();
}

// The object must not be null. A vehicle is judged by its own Health here, although SetTarget then
// goes for its driver.
bool DogTargetManager::CanAttack(const ObjectRef& object) const {
    if (object == dog->Owner->Sceneling() || object->Tag() == Tags::Dog) return false;
    const auto health = object->FindComponent<Health>();
    if (!health || health->Dead()) return false;
    const auto vehicle = object->FindComponent<VehicleComponents>();
    return !vehicle ||
           (vehicle->driver && vehicle->driver != dog->Owner->Sceneling() && vehicle->IsStreetVehicleOrMotorbike());
}

void DogTargetManager::SetTargetInDirection() {
    constexpr engine::LayerMask layerMask = LayerMasks::Of({Layers::Impact, Layers::Default, Layers::Enemy});
    const auto camera = ServiceLocator::GetCamera()->Sceneling();
    std::array<engine::RayHit, 20> hits;
    // The sphere's radius of 2 m catches targets somewhat off the centre of the view. At most 20
    // hits are looked at, as many as the array holds.
    const int count =
        engine::Physics::CastSphere(hits, camera->Position(), RAYCAST_RADIUS, camera->Forward(),
                                    MAX_TARET_SELECTION_DISTANCE, {.layers = layerMask, .hitsTriggers = false});
    const auto distance = [&](const ObjectRef& object) { return Distance(object->Position(), dog->Owner->Position()); };
    ObjectRef nearest;
    for (const engine::RayHit& hit : std::span(hits).first(count))
        if (WhoIs::Compare(hit.collider, WhoIs::Masks().BulletImpactResolving()) && CanAttack(hit.object) &&
            (!nearest || distance(hit.object) < distance(nearest)))
            nearest = hit.object;
    // Pointing at nobody keeps the old target, and pointing at the current one does not drop and
    // retake it.
    if (nearest && nearest != Target()) ForceSetTarget(nearest);
}

void DogTargetManager::OnPlayerDamaged(float, DamageTypes type, const ObjectRef& aggressor) {
    // A bite, for example, brings no target, as CanReactOnDamage accepts only punches, shots and
    // explosions.
    if (CanReactOnDamage(type) && aggressor && aggressor->Layer() == Layers::Enemy) Engage(aggressor);
}

void DogTargetManager::OnPlayerMeeleAttackDone(const Payload&, const Payload& data) {
    const auto health = data.As<Health>();
    if (!health || health->Sceneling()->Tag() == Tags::Dog) return; // the dog must not attack itself
    // Queued first, because SetTarget ignores the victim while the dog is busy with another.
    AddTargetToList(health->Sceneling());
    SetTarget(health->Sceneling());
}

// --- The controller

float DogAIController::GetWeaponRange() const { return m_Dog->Settings->AttackRange(); }
float DogAIController::WalkSpeed() const { return m_Dog->Settings->WalkSpeed(); }
float DogAIController::RunSpeed() const { return m_Dog->Settings->RunSpeed(); }
void DogAIController::PlayChaseBark() { m_Dog->Bark(); }
void DogAIController::PlayAttackCry() { m_Dog->Attack(); }
void DogAIController::AnnounceDeath() { ServiceLocator::SendMessage(MessageID::Dog::Died, this, m_Dog); }

Ref<CreatureAttackBehaviour> DogAIController::FindAttackBehaviour() const {
    return animator->FindBehaviour<DogAttackBehaviour>();
}

void DogAIController::AttackTargetsInDirection() {
    // Before OnInitialize there is no target manager that Targets() could dereference, so the
    // command is dropped.
    if (IsInitialized()) Targets().SetTargetInDirection();
}

void DogAIController::TeleportTo(Vector3 position) {
    if (IsInitialized()) navMeshAgent->Warp(position);
}

void DogAIController::OnDogDied() {
    if (targetManager) targetManager->Clean();
}

void DogAIController::OnInitialize() {
    // Comes first, because the target manager's constructor reads the dog and its owner, and the
    // follow state takes the dog from this controller.
    m_Dog = FindComponent<App::Dog>();
    targetManager = std::make_unique<DogTargetManager>(m_Dog);
    stateMachine = std::make_unique<DogAIStateMachine>(*this);
    CreatureAIController::OnInitialize();
}

void DogAIController::OnSpawn(Vector3 position) {
    Spawn_Internal(position);
    Targets().Subscribe();
}

void DogAIController::OnDespawn() {
    // Otherwise the player's fights would go on giving targets to a despawned dog.
    Targets().Unsubscribe();
    CreatureAIController::OnDespawn();
}

void DogAIController::OnRespawn() {
    targetManager->Clean();
    Spawn_Internal(m_Dog->Spot->Position());
}

void DogAIController::OnAttackHit() {
    const auto victim = targetManager->TargetHealth; // its death replaces the target
    if (!victim) return;
    const auto human = victim->FindComponent<HumanAgent>();
    if (const auto vehicle = human ? human->GetVehicle() : nullptr) vehicle->KickOffCurrentDriver(true, false);
    // Read before the damage and copied into the callback, since the victim may have moved or gone
    // by the time the effect is there.
    const Vector3 position = victim->Position();
    // Passes the dog's own Sceneling as the attacker. OnTargetDamaged compares it with the body to
    // mark the victim as bitten, and the credit for a kill depends on that mark.
    victim->ApplyDamage(m_Dog->Damage, DamageTypes::Bite, Sceneling(), {}, 0);
    const auto show = [this, position](const KeyloadAssetsManager::Reference&,
                                       const engine::Held<engine::Blueprint>& effect) { ShowImpact(effect, position); };
    if (impactEffectRef.IsSet()) KeyloadAssetsManager::Instance()->GetBlueprint(impactEffectRef, true, {this, show});
}

}
