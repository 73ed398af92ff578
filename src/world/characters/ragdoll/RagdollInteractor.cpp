/*
 * Decides when a character falls limp, how hard he is thrown and when he may rise, while
 * RagdollHelper does the actual falling and rising. Contacts lead to a vehicle hit or a glide
 * crash, and both end in one throw that ragdolls, damages and sets the velocity. Each update then
 * watches for a long fall, ends a finished vehicle watch, keeps the dead down and lets the living
 * up once their timer is done. For characters other than the hero, a moving vehicle nearby also
 * makes the main body dynamic, and they do not get up until it has gone.
 */
#include "world/characters/ragdoll/RagdollInteractor.h"
#include "engine/audio/AudioClip.h"
#include "engine/audio/AudioSource.h"
#include "engine/core/Describe.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Contact.h"
#include "foundation/app/Layers.h"
#include "foundation/app/WhoIs.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/util/extensions/CollectionExtensions.h"
#include "foundation/util/physics/PhysicsUtils.h"
#include "world/characters/AgentExtensions.h"
#include "world/characters/PlayerAgent.h"
#include "world/characters/damage/Health.h"
#include "world/characters/damage/HitZone.h"
#include "world/characters/ragdoll/BodyHold.h"
#include "world/characters/ragdoll/RagdollHelper.h"
#include "world/characters/ragdoll/RigidbodyExt.h"
#include "world/combat/melee/HitHandler.h"
#include "world/hits/Hits.h"
#include "world/player/GlideController.h"
#include "world/vehicles/VehicleComponents.h"
#include "world/vehicles/VehicleModesHandler.h"
#include "world/vehicles/aircraft/AirplaneController.h"

ENGINE_DESCRIBE(App::RagdollInteractor) { ENGINE_FIELD(deathSoundClips); }

namespace App {

using engine::Ref;
using engine::Vector3;

constexpr float ToKmh = 3.6f;
constexpr float DownTime = 2;      ///< default seconds that somebody stays down
constexpr float FallingSpeed = 10; ///< km/h downwards
constexpr float DrivingSpeed = 6;  ///< km/h from which a vehicle nearby counts
constexpr float LongestFall = 22;  ///< seconds; then he may get up in the air
constexpr float VehicleNear = 2;   ///< metres
constexpr engine::LayerMask Vehicles = LayerMasks::Of({Layers::Impact});

// In km/h, regardless of direction; a vehicle without a body counts as standing still.
static float SpeedOf(const Ref<VehicleComponents>& vehicle) {
    return vehicle->Rigidbody() ? vehicle->Rigidbody()->Velocity().Length() * ToKmh : 0;
}

void RagdollInteractor::OnInitialize(const Ref<Agent>& agent) {
    ragdollHelper = agent->GetAgentComponent<RagdollHelper>();
    hitHandler = agent->GetAgentComponent<HitHandler>();
    _rigidbody = agent->Rigidbody();
    audio = agent->Audio();
    isPlayer = AgentExtensions::IsPlayer(agent);
    if (const auto hero = agent.As<PlayerAgent>()) playerGlideController = hero->GetAgentComponent<GlideController>();
    if (ragdollHelper) {
        // Read only here, so the pelvis must already be known. Without it no fall is noticed, and
        // the stand-up timer alone decides.
        hipsRigidbody = ragdollHelper->pelvis ? ragdollHelper->pelvis->FindComponent<engine::Body>() : nullptr;
        ragdollHelper->OnRaggdolled().AddUnique(this, &RagdollInteractor::OnRagdolled);
    }
    if (audio && !deathSoundClips.IsEmpty()) audio->SetClip(GetRandomElement(deathSoundClips));
}

void RagdollInteractor::OnDeinitialize() {
    if (ragdollHelper) ragdollHelper->OnRaggdolled().Remove(this, &RagdollInteractor::OnRagdolled);
}

void RagdollInteractor::ResetStates() {
    standUpTimer.Stop();
    standUpBlocked = false;
}

void RagdollInteractor::OnDespawned() {
    if (isHitDetectionState) EndHitDetection();
}

// The dead get no timer. In a throw the ragdoll starts before the damage, so even a deadly hit
// finds him alive here.
void RagdollInteractor::OnRagdolled(bool isRagdolled) {
    if (isRagdolled && owner->IsAlive()) standUpTimer.Run(DownTime);
}

void RagdollInteractor::OnUpdate(float deltaTime) {
    if (!ragdollHelper) return;
    WatchFall();
    TryActivateKinematicRigidbody(deltaTime);
    if (owner->Health() && owner->Health()->Dead()) return LieDead();
    if (standUpBlocked || isHitDetectionState) return;
    if (ragdollHelper->VeryRagdolled() && BodyHold::IsStandUpBlocked(Sceneling())) return;
    // The timer is not stopped when he starts to rise. It stays done, so a rise that did not
    // happen is tried again on the next update, and it is stopped only once he is neither lying
    // nor standing up.
    if (standUpTimer.Done() && !fallTimer.InProgress()) {
        const bool isLying = ragdollHelper->VeryRagdolled();
        if (isLying && !isPlayer && CrawlsFromUnderVehicle()) return standUpTimer.Run(1);
        if (isLying)
            ragdollHelper->SetRagdolled(false);
        else if (!ragdollHelper->StandingUp())
            standUpTimer.Stop();
    }
    // Covers a ragdoll without a started timer, for instance after a reset stopped it; otherwise
    // he would lie there for good.
    if (!standUpTimer.Running() && ragdollHelper->VeryRagdolled()) standUpTimer.Run(DownTime);
}

void RagdollInteractor::WatchFall() {
    // Each update with the hips sinking faster than 10 km/h, about 2.8 m/s, starts the 1.2 seconds
    // anew, so he rises no sooner than 1.2 seconds after the last fast moment.
    if (hipsRigidbody && -hipsRigidbody->Velocity().y * ToKmh > FallingSpeed) fallTimer.Run(1.2f);
    if (!fallTimer.InProgress() || !ragdollHelper->VeryRagdolled())
        unblockFallTimer.Stop();
    else if (!unblockFallTimer.Running())
        unblockFallTimer.Run(LongestFall);
    // Runs before the stand-up check of the same update, which therefore finds no fall in progress
    // and can raise him in mid-air. If he keeps falling, the next update blocks him again and the
    // long wait starts over.
    if (!unblockFallTimer.Done()) return;
    unblockFallTimer.Stop();
    fallTimer.Stop();
}

// Runs on every update while he is dead and replaces the stand-up logic, so an expired timer
// cannot raise him.
void RagdollInteractor::LieDead() {
    // If he dies while getting up, he falls again once possible. In the air no reaction plays that he could finish.
    const bool isInAir = isPlayer && !owner->IsGrounded();
    const bool isReacting = hitHandler && hitHandler->WillRagdoll() && !isInAir;
    if (ragdollHelper->State() == RagdollState::animated && !isReacting) {
        constexpr float Tumbling = 3; // radians a second; without it he would fall in the pose of his flight
        // Taken before the fall, because it is the speed of the whole agent on foot; the ragdoll
        // gets it back afterwards.
        const Vector3 velocity = ragdollHelper->Velocity();
        ragdollHelper->SetRagdolled(true);
        if (isInAir) ragdollHelper->SetRagdollVelocity(velocity, Sceneling()->Right() * Tumbling);
    }
    // One cry for each death: the flag is cleared only when the object is disabled. While another
    // sound plays, the cry waits for a later update.
    if (scream || !audio || audio->IsPlaying()) return;
    scream = true;
    audio->Play();
}

/// A parked car may stay above him for minutes: he slides out to its nearer side.
bool RagdollInteractor::CrawlsFromUnderVehicle() const {
    constexpr float Speed = 2.5f; // m/s
    const Vector3 from = ragdollHelper->pelvis ? ragdollHelper->pelvis->Position() : owner->Position();
    const engine::Filter filter{.layers = Vehicles, .hitsTriggers = false};
    // One metre up and one down from the hips. The same vehicle on both sides means he is in it,
    // not under it.
    const auto above = engine::Physics::CastLine(from, from + Vector3::Up, filter);
    const auto below = engine::Physics::CastLine(from, from + Vector3::Down, filter);
    if (!above || (below && below.object == above.object)) return false; // he lies in the open, or inside
    const Vector3 side = above.object->Right().Flat().Unit();
    // The sign picks the side he already lies on: 0.4 m to the right of the vehicle's centre gives
    // +2.5 m/s along its right, 0.4 m to the left gives -2.5.
    ragdollHelper->SetRagdollVelocity(side * (Dot(from - above.object->Position(), side) < 0 ? -Speed : Speed));
    return true;
}

// What he meets

void RagdollInteractor::OnContactEnter(const engine::Contact& contact) {
    if (isSpawned && contact.collider) ProcessColliderEnter(contact.collider);
}

void RagdollInteractor::ProcessColliderEnter(const Ref<engine::Collider>& collider) {
    const auto zone = collider->FindComponent<HitZone>();
    if (!zone || !ragdollHelper) return;
    if (const auto vehicle = zone->Owner().As<VehicleComponents>())
        HitByVehicle(vehicle, collider);
    else
        CrashOfGlide(collider, zone);
}

bool RagdollInteractor::IsPushing(const Ref<VehicleComponents>& vehicle, const engine::Collider& collider) {
    constexpr float Lasts = 2; // seconds, in which it may fall over
    // The horizontal way from the nearest point of the collider to a point one metre above his
    // position. It is zero when that point is inside the collider, and then the vehicle's centre
    // serves instead.
    const Vector3 place = owner->Position() + Vector3::Up, way = (place - collider.ClosestPoint(place)).Flat();
    const Vector3 velocity = vehicle->Rigidbody() ? vehicle->Rigidbody()->Velocity() : Vector3();
    const float approach = Dot(velocity, (way == Vector3::Zero ? place - vehicle->Position() : way).Flat().Unit());
    const bool comesAtHim = approach * ToKmh > MIN_COLLISION_SPEED;
    const auto& modes = vehicle->VehicleModesHandler;
    const bool isEmpty = modes ? modes->Mode() == VehicleMode::Empty : !vehicle->driver;
    const bool hasPushed = m_Pushed == vehicle && m_PushTimer.InProgress();
    // An empty vehicle that he pushed within the last two seconds may tip towards him at 10 km/h
    // and still not hurt him. One with a driver is excused only while it does not come at him, and
    // then only if it is slow or was just pushed.
    if (!(isEmpty ? hasPushed || !comesAtHim : !comesAtHim && (hasPushed || SpeedOf(vehicle) <= MIN_COLLISION_SPEED)))
        return false;
    // Each further push restarts the two seconds, so leaning on a vehicle keeps it harmless. A
    // refusal leaves the earlier push on record.
    m_Pushed = vehicle;
    m_PushTimer.Run(Lasts);
    return true;
}

void RagdollInteractor::HitByVehicle(const Ref<VehicleComponents>& vehicle, const Ref<engine::Collider>& collider) {
    if (isPlayer)
        if (const auto airplane = vehicle->FindComponent<AirplaneController>();
            airplane && !airplane->IsActive() && !airplane->IsOnWheels() &&
            !airplane->CheckGroundDistance(5, Vector3::Down))
            return;
    const float speed = SpeedOf(vehicle);
    const bool isGliding = playerGlideController && playerGlideController->Crashable();
    // Asked even when the vehicle is slow, since it is the slow contact that records the push. A
    // crashable glide overrides both excuses below.
    const bool isPushing = isPlayer && IsPushing(vehicle, *collider);
    if ((speed <= MIN_COLLISION_SPEED || isPushing) && !isGliding) return;
    const auto self = owner->Component::Sceneling(), other = collider->Sceneling();
    // Somebody already down or getting up is not hit again, nor is he hit by the vehicle he is
    // attached to or by a collider of his own.
    if (ragdollHelper->Ragdolled() || ragdollHelper->StandingUp() || self->IsChildOf(vehicle->Sceneling()) ||
        other->IsChildOf(self))
        return;

    // Read before the throw, which turns him into a ragdoll and replaces his velocity.
    const Vector3 own = ragdollHelper->Velocity(),
                  its = vehicle->Rigidbody() ? vehicle->Rigidbody()->Velocity() : Vector3();
    if (vehicle->IsStreetVehicle()) {
        Throw(15, DamageTypes::HitByVehicle, vehicle->Sceneling(), (own + its) * 0.5f);
    } else {
        // Exactly 45 km/h already costs 60, and exactly 65 costs 100. Standing still before a
        // vehicle at 10 m/s, he is thrown at 8 m/s; in the branch above it would be 5.
        Throw(speed < 45   ? 40
              : speed < 65 ? 60
                           : 100,
              DamageTypes::HitByVehicle, vehicle->Sceneling(), Lerp(own, its, 0.8f));
        ServiceLocator::SendMessage(MessageID::WorldEvent::PersonHitByVehicle, owner, vehicle);
    }
    if (audio && !audio->IsPlaying()) audio->Play();
}

/// A gliding hero knocks down whom he hits, and himself.
void RagdollInteractor::CrashOfGlide(const Ref<engine::Collider>& collider, const Ref<HitZone>& zone) {
    // Either he is the hero and must have met an enemy, or the zone that touched him belongs to
    // the hero. The hero counts as the aggressor in both cases, even for his own damage.
    const auto hero = isPlayer ? owner.As<PlayerAgent>() : zone->Owner().As<PlayerAgent>();
    const auto glide = hero ? hero->GetAgentComponent<GlideController>() : nullptr;
    if (!glide || !glide->Crashable() || (isPlayer && !WhoIs::Compare(collider, WhoIs::Entities().Enemy))) return;
    const auto body = collider->Sceneling()->FindInParents<engine::Body>();
    Throw(15, DamageTypes::GlideCrash, hero->Component::Sceneling(),
          (ragdollHelper->Velocity() + (body ? body->Velocity() : Vector3())) * 0.5f);
}

void RagdollInteractor::Throw(float damage, DamageTypes kind, const Ref<engine::Sceneling>& aggressor,
                              Vector3 velocity) {
    // The order matters: the bones' bodies are disabled while he is animated, so the velocity can
    // only come after the fall.
    ragdollHelper->SetRagdolled(true);
    if (owner->Health()) owner->Health()->ApplyDamage(damage, kind, aggressor, {}, 0);
    ragdollHelper->SetRagdollVelocity(velocity);
}

// Kinematic bodies stop cars like walls: near a car they become dynamic.

void RagdollInteractor::OnTriggerEnter(const Ref<engine::Collider>& collider) {
    if (!isSpawned || isPlayer || isHitDetectionState || !_rigidbody || collider->IsTrigger()) return;
    const auto vehicle = Identify(collider).vehicle;
    // Vehicles below 6 km/h and the one he belongs to himself do not wake his body.
    if (!vehicle || SpeedOf(vehicle) < DrivingSpeed || (humanOwner && humanOwner->GetVehicle() == vehicle)) return;
    BeginHitDetection();
}

/// The hero drives off with him before the bumper: he gives way, and falls once it is fast enough.
void RagdollInteractor::OnContactStay(const engine::Contact& contact) {
    if (!isSpawned || isPlayer || !_rigidbody || !contact.collider) return;
    const auto vehicle = Identify(contact.collider).vehicle;
    const auto driver = vehicle ? vehicle->GetCurrentDriver() : nullptr;
    if (!driver || !driver->IsPlayer() || (humanOwner && humanOwner->GetVehicle() == vehicle)) return;
    if (!isHitDetectionState) BeginHitDetection();
    ProcessColliderEnter(contact.collider);
}

void RagdollInteractor::BeginHitDetection() {
    // While he lies as a ragdoll the main body is left as it is, but the detection still starts
    // and delays his rise.
    if (!ragdollHelper || !ragdollHelper->VeryRagdolled()) _rigidbody->SetKinematic(false);
    isHitDetectionState = true;
}

void RagdollInteractor::TryActivateKinematicRigidbody(float deltaTime) {
    // The countdown runs only during detection and is not reset at its start, so the first look
    // comes at once or after what was left of the half second.
    if (!isHitDetectionState || (checkVehicleCollisionTimer -= deltaTime) > 0) return;
    checkVehicleCollisionTimer = 0.5f;
    const Vector3 center =
        ragdollHelper->VeryRagdolled() && ragdollHelper->pelvis ? ragdollHelper->pelvis->Position() : owner->Position();
    // A shared buffer: nothing else may fill it during the loop, and it is cleared only after the
    // last use of its entries.
    auto& found = PhysicsUtils::CollidersArray;
    const int count =
        engine::Physics::FindInSphere(found.Span(), center, VehicleNear, {.layers = Vehicles, .hitsTriggers = false});
    bool isNear = false;
    for (int i = 0; i < count && !isNear; ++i) {
        const auto vehicle = Identify(found[i]).vehicle;
        isNear = vehicle && !vehicle->IsStreetVehicleOrMotorbike() && SpeedOf(vehicle) >= DrivingSpeed;
    }
    PhysicsUtils::ClearColliders();
    if (!isNear) EndHitDetection();
}

// The stand-up timer ran on during the detection, so he gets at least one to two more seconds:
// with 0.3 left and 1.4 drawn he waits 1.4, with 5 left he waits 5.
void RagdollInteractor::EndHitDetection() {
    isHitDetectionState = false;
    if (standUpTimer.Running())
        standUpTimer.Run(std::max(standUpTimer.GetRemainingTime(), engine::Random::Range(1.0f, 2.0f)));
    if (_rigidbody) _rigidbody->SetKinematic(true);
}

}
