/*
 * Turns the death of a helicopter into a crash: the body falls under gravity with a spin and a
 * fire, and explodes on a hard contact or when the delay ends. The death event of Health starts it
 * through BeginCrash, and both triggers lead to Explode. The flags running and exploded separate
 * the phases, while m_InFlight carries the body's values from BeginCrash to Repair.
 */
#include "world/vehicles/aircraft/HelicopterCrashAnimation.h"
#include "engine/audio/AudioSource.h"
#include "engine/core/Describe.h"
#include "engine/physics/Contact.h"
#include "engine/splines/SplineFollower.h"
#include "foundation/app/Tags.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "world/characters/damage/Health.h"
#include "world/population/DestroySceneling.h"
#include "world/projectiles/explosions/IExplosion.h"
#include "world/vehicles/VehicleComponents.h"
#include "world/vehicles/damage/WreckDestroyer.h"

ENGINE_DESCRIBE(App::HelicopterCrashAnimation) {
    ENGINE_FIELD(rigidbodyDrag);
    ENGINE_FIELD(rigidbodyAngularDrag);
    ENGINE_FIELD(explosionDelay);
    ENGINE_FIELD(rotorFireGO);
}

namespace App {

void HelicopterCrashAnimation::OnObjectCreated() {
    _rigidbody = FindComponent<engine::Body>();
    audioSource = FindComponent<engine::AudioSource>();
    health = FindInChildren<Health>();
    explosion = FindComponent<IExplosion>();
    vehicleComponents = FindComponent<VehicleComponents>();
    wreckDestroyer = FindInChildren<WreckDestroyer>(true);
    // The wreck part stays off until Explode needs it.
    wreckDestroyer->SetEnabled(false);
}

void HelicopterCrashAnimation::OnObjectEnabled() {
    // An object can be enabled repeatedly, and one handler must remain one handler.
    health->OnDie().AddUnique(this, &HelicopterCrashAnimation::BeginCrash);
}

void HelicopterCrashAnimation::OnFrame(float) {
    if (explosionTimer.Done()) Explode();
}

void HelicopterCrashAnimation::BeginCrash() {
    constexpr float WreckTime = 45; // seconds
    // A second call would save the crash values over m_InFlight and start the delay again.
    if (std::exchange(running, true)) return;
    if (const auto follower = FindComponent<engine::SplineFollower>()) follower->SetEnabled(false);
    // The helicopter that the player flies carries the tag of vehicles; its pilot has the other.
    const auto isPlayer = [](const auto& object) { return object && object->Tag() == Tags::Player; };
    if (isPlayer(Sceneling()) || (vehicleComponents && isPlayer(vehicleComponents->driver)))
        if (const auto ground = ServiceLocator::GetSceneling(Tags::HeliGroundCollider, false)) ground->SetActive(false);
    rotorFireGO->SetActive(true);

    // Must come before the setters below, since Repair writes these values back.
    m_InFlight = {_rigidbody->Drag(), _rigidbody->AngularDrag(), _rigidbody->UsesGravity(), _rigidbody->Frozen()};
    _rigidbody->SetKinematic(false);
    _rigidbody->SetUsesGravity(true);
    _rigidbody->SetDrag(rigidbodyDrag);
    _rigidbody->SetAngularDrag(rigidbodyAngularDrag);
    _rigidbody->SetFrozen(engine::Freeze::Nothing);
    _rigidbody->AddLocalTorque(Sceneling()->Up() * 100, engine::Push::Acceleration);
    if (vehicleComponents) vehicleComponents->handleTrigger->SetActive(false);
    explosionTimer.Run(explosionDelay);
    // With a delay of 5 s this gives 50 s, so the wreck keeps 45 s even if the timer and no
    // contact sets off the explosion.
    if (const auto despawner = FindComponent<DestroySceneling>()) despawner->DespawnTimer = explosionDelay + WreckTime;
}

void HelicopterCrashAnimation::OnContactEnter(const engine::Contact& contact) {
    // An impulse is mass times change of speed, so the limit grows with the body: at 2000 kg a
    // contact must exceed 10000 newton seconds.
    if (running && !exploded && contact.impulse.Length() > ExplosionImpuls * _rigidbody->Mass()) Explode();
}

void HelicopterCrashAnimation::Explode() {
    // A contact may come before the delay ends; a timer left running would make OnFrame explode it
    // again.
    explosionTimer.Stop();
    exploded = true;
    if (const auto pilot = vehicleComponents ? vehicleComponents->driver : nullptr) {
        vehicleComponents->KickOffCurrentDriver(true, false, false);
        pilot->FindComponent<Health>()->Kill({}, DamageTypes::None, 0);
    }
    audioSource->SetEnabled(false);
    wreckDestroyer->SetEnabled(true);
    explosion->Explode(); // last: it may destroy this object
}

void HelicopterCrashAnimation::Repair() {
    // Without a crash m_InFlight holds nothing worth writing back.
    if (!std::exchange(running, false)) return;
    exploded = false;
    explosionTimer.Stop();
    rotorFireGO->SetActive(false);
    _rigidbody->SetUsesGravity(m_InFlight.usesGravity);
    _rigidbody->SetDrag(m_InFlight.drag);
    _rigidbody->SetAngularDrag(m_InFlight.angularDrag);
    _rigidbody->SetFrozen(m_InFlight.frozen);
    if (vehicleComponents) vehicleComponents->handleTrigger->SetActive(true);
    wreckDestroyer->SetEnabled(false);
    audioSource->SetEnabled(true);
}

}
