/*
 * Makes a moving train knock away what its trigger touches. OnTriggerEnter finds the body and its
 * Health, then throws a person as a ragdoll or pushes a vehicle and damages it. OnTriggerStay
 * repeats that test at intervals for whatever remains in the trigger. The speed comes from the
 * train above this object, so a bumper without one does nothing.
 */
#include "world/vehicles/trains/TrainBumper.h"
#include "engine/audio/AudioSource.h"
#include "engine/core/Describe.h"
#include "engine/math/Random.h"
#include "engine/physics/Collider.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "world/characters/PlayerAgent.h"
#include "world/characters/damage/Health.h"
#include "world/characters/ragdoll/RagdollHelper.h"
#include "world/interaction/MovingPlatformGeneric.h"
#include "world/vehicles/VehicleComponents.h"
#include "world/vehicles/traffic/AICarBoxSensor.h"
#include "world/vehicles/trains/SplinoTrainManager.h"

ENGINE_DESCRIBE(App::TrainBumper) {
    ENGINE_FIELD(minSpeedToRagdoll);
    ENGINE_FIELD(throwVehicleForce);
    ENGINE_FIELD(throwCharacterForce);
    ENGINE_FIELD(collisionStayFrequencyCheck);
    ENGINE_FIELD(characterBumper);
    ENGINE_FIELD(collisionLayers);
}

namespace App {

using engine::Collider, engine::Ref;

void TrainBumper::SetCollisionIgnore(const Ref<Collider>& collider, bool isIgnored) {
    engine::List<Ref<Collider>> thisColliders;
    Sceneling()->FindAll(thisColliders);
    for (const auto& own : thisColliders) own->SetIgnored(collider, isIgnored);
}

// Makes the player's colliders hit this bumper again. Without a director or a player the list
// stays empty and nothing changes.
void TrainBumper::ResetPlayer() {
    engine::List<Ref<Collider>> playerColliders;
    if (const auto player = m_GameplayDirector ? m_GameplayDirector->Player() : nullptr)
        player->Sceneling()->FindAllInChildren(playerColliders);
    for (const auto& collider : playerColliders) SetCollisionIgnore(collider, false);
}

void TrainBumper::OnTriggerStay(const Ref<Collider>& other) {
    // Layer 3 passes if bit 3 of the mask, value 8, is set. One timer serves the whole bumper, not
    // one for each collider.
    if (triggerStayTimer.InProgress() || !(collisionLayers.bits >> other->Sceneling()->Layer() & 1)) return;
    triggerStayTimer.Run(collisionStayFrequencyCheck);
    OnTriggerEnter(other);
}

void TrainBumper::OnTriggerEnter(const Ref<Collider>& other) {
    constexpr float HeavyMass = 10000, VehicleDamage = 15; // kg, hit points
    const auto train = FindInParents<SplinoTrainManager>();
    const auto body = other->Body();
    if (!train || train->Speed() < 0.1f || !body || other->FindComponent<AICarBoxSensor>()) return;
    // Tests the body's object, whose layer may differ from that of the collider touched.
    if (!(collisionLayers.bits >> body->Sceneling()->Layer() & 1)) return;
    const auto health = body->FindInParents<Health>();
    // Riders of the assigned platform are spared, or their own train would run them over.
    if (!health || (assignedPlatform && assignedPlatform->AttachedHealths.Contains(health))) return;
    if (const auto agent = body->FindComponent<HumanAgent>()) {
        // Someone already ragdolled is left alone, so lying in the trigger does not bring the
        // damage again.
        if (train->Speed() > minSpeedToRagdoll && !agent->RagdollHelper()->Ragdolled()) ThrowCharacter(*agent, *train);
    } else if (body->FindComponent<VehicleComponents>() && body->Mass() < HeavyMass) {
        // Replaces the vehicle's velocity instead of adding to it, so repeated contacts do not
        // build up speed.
        body->SetVelocity(Sceneling()->Forward() * (train->Speed() * throwVehicleForce));
        health->ApplyDamage(VehicleDamage, DamageTypes::HitByVehicle, Sceneling(), {}, 0);
    }
}

void TrainBumper::ThrowCharacter(HumanAgent& agent, const SplinoTrainManager& train) const {
    const float speed = train.Speed();
    // A driver must leave the vehicle before becoming a ragdoll.
    if (const auto driver = agent.GetActiveVehicleDriver()) driver->HandleKickOutOffVehicle(true, false, false);
    agent.RagdollHelper()->SetRagdolled(true);
    if (const auto sound = FindComponent<engine::AudioSource>(); sound && !sound->IsPlaying()) sound->Play();
    // With MaxSpeed 20, a hit below 5 m/s costs 60, below 10 costs 100, and anything faster 160.
    const float damage = speed < 0.25f * train.MaxSpeed ? 60 : speed < 0.5f * train.MaxSpeed ? 100 : 160;
    agent.Health()->ApplyDamage(damage, DamageTypes::HitByVehicle, Sceneling(), {}, 0);
    const bool isFast = speed > 8;
    const float side = (engine::Random::Range(0, 2) ? 1 : -1) * (isFast ? 0.15f : 0.5f);
    // Slow hits throw more to the side. With throwCharacterForce 1, 10 m/s gives 10 forward and
    // 1.5 sideways, while 6 m/s gives 10.2 and 5.1.
    agent.RagdollHelper()->SetRagdollVelocity((Sceneling()->Forward() + Sceneling()->Right() * side) *
                                              (speed * throwCharacterForce * (isFast ? 1 : 1.7f)));
}

}
