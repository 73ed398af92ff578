/*
 * Drives the stream of a vehicle's cannon and its effect on whatever it hits. Each shot switches
 * the stream on, lengthens it and renews a short timer; when no further shot comes in time, the
 * update switches it off. A trigger on the stream collects the colliders inside it, and every
 * update sprays the ones still present. Water cools burning vehicles and knocks people over, while
 * the acid mode sets people alight.
 */
#include "world/jobs/firetruck/Cannon.h"
#include "engine/effects/Particles.h"
#include "engine/loop/Time.h"
#include "world/characters/damage/FireManager.h"
#include "world/characters/damage/Health.h"
#include "world/characters/damage/HumanFireManager.h"
#include "world/characters/ragdoll/RagdollHelper.h"
#include "world/hits/Hits.h"
#include "world/interaction/Triggers.h"
#include "world/vehicles/VehicleComponents.h"

ENGINE_DESCRIBE(App::Cannon) {
    ENGINE_FIELD(attackPosition);
    ENGINE_FIELD(waterFlowObject);
    ENGINE_FIELD(waterFlowParticles);
    ENGINE_FIELD(MaxDistance);
    ENGINE_FIELD(throwingAcid);
    ENGINE_FIELD(gunName);
    ENGINE_FIELD(commonAmmoReserves);
    ENGINE_FIELD(layerMask);
    ENGINE_FIELD(ignorePlayerRagdoll);
}

namespace App {

using engine::Collider;
using engine::Ref;

namespace {

constexpr float GrowthSpeed = 8;    ///< metres per second
constexpr float KnockOverSpeed = 4; ///< metres per second
constexpr float LimbForce = 150;    ///< newtons
constexpr float FragmentForce = 3;

}

void Cannon::OnObjectCreated() {
    trigger = FindInChildren<Trigger>(true);
    // Every collider is listed, since the first to enter may also leave first; `Spray` handles each owner once.
    trigger->Enter = [this](const Ref<Collider>& collider) {
        // Comparing the roots covers every part of the truck, not just the object that carries the
        // cannon.
        if (collider->Sceneling()->Root() == Sceneling()->Root()) return; // the stream ignores its own truck
        if (WhoIs::Compare(collider, WhoIs::Masks().FiretruckWater())) colliders.AddUnique(collider);
    };
    trigger->Exit = [this](const Ref<Collider>& collider) { colliders.Remove(collider); };
}

// The callbacks hold a bare `this`, so they are taken off in case the trigger outlives the cannon.
void Cannon::OnObjectDestroyed() {
    if (Trigger* answering = trigger.Answering()) answering->Enter = answering->Exit = nullptr;
}

void Cannon::Mount(const Ref<engine::Sceneling>& vehicle, const Ref<App::GameplayDirector>& director) {
    Initialize(Settings(), director, {});
    SetOwner(vehicle);
}

// Stores the new length in any case, but touches the scale only if the stored length or the real
// one differs. Checking both also corrects a scale that was changed elsewhere.
void Cannon::SetLength(float metres) {
    if (std::exchange(Distance, metres) == metres && waterFlowObject->LocalScale().z == metres) return;
    const engine::Vector3 scale = waterFlowObject->LocalScale();
    waterFlowObject->SetLocalScale({scale.x, scale.y, metres});
}

// Emptying the checked transforms lets owners sprayed earlier be resolved again. The growth uses
// the physics step, so its speed holds if this is called once per step: at 0.02 s the stream gains
// 0.16 m a call, up to `MaxDistance`.
void Cannon::Control(bool attackPressed) {
    if (!attackPressed) return Clear();
    checkedCollisionTransforms.clear();
    waterFlowObject->SetActive(true);
    if (!waterFlowParticles->IsPlaying()) waterFlowParticles->Play();
    SetLength(std::min(Distance + engine::Time::PhysicsDelta() * GrowthSpeed, MaxDistance));
}

void Cannon::Clear() {
    waterFlowObject->SetActive(false);
    if (waterFlowParticles->IsPlaying()) waterFlowParticles->Stop();
    SetLength(RestLength);
    colliders.Clear(); // a trigger that is switched off reports no exits
}

// Has to be called again within a tenth of a second to keep the stream running.
void Cannon::Shoot() {
    isShooting = true;
    fireCheckTimer = 0.1f;
    Control(true);
}

// Drops dead and disabled colliders first, then sprays from the back. Spraying can knock people
// over or off a bike and so shrink the list, which is why the index is tested again and a separate
// reference is passed.
void Cannon::OnUpdate(float deltaTime) {
    colliders.RemoveAll([](const auto& collider) { return !collider || !collider->IsActiveAndEnabled(); });
    for (int i = colliders.Count(); i-- > 0;)
        if (i < colliders.Count() && colliders[i]) Spray(Ref(colliders[i]));
    // A negative timer means that the stream is idle. With updates of 0.04 s, 0.1 falls to 0.06,
    // 0.02 and then -0.02, so the third one after the last shot switches it off.
    if (fireCheckTimer < 0 || (fireCheckTimer -= deltaTime) > 0) return;
    fireCheckTimer = -1;
    isShooting = false;
    Control(false);
}

WhoIsResult Cannon::Classify(const Ref<Collider>& collider) {
    return WhoIs::Resolve(collider, WhoIs::Masks().FiretruckWater(), &checkedCollisionTransforms);
}

// `Burst` runs before the test for an empty result, so it also gets colliders for which no owner
// was resolved.
void Cannon::Spray(const Ref<Collider>& collider) {
    const WhoIsResult who = Classify(collider);
    Burst(collider, Position(), FragmentForce);
    if (who.IsEmpty()) return;
    if (who.Compare(WhoIs::Entities().Vehicle)) {
        const auto fire = who.sceneling->FindComponent<FireManager>();
        if (fire && !throwingAcid) fire->CoolDown(engine::Time::PhysicsDelta());
    } else if (who.Compare(WhoIs::Masks().AllRagdollableHumans())) {
        SprayHuman(collider, who.sceneling);
    } else if (who.Compare(WhoIs::Masks().AllStreetVehicles())) {
        SprayRider(who.sceneling);
    }
}

// Acid lights the fire before anything else, so it also reaches bodies already limp and a player
// exempt from falling. A limp part is only pushed, without new damage. Someone upright is knocked
// over first and then given his speed.
void Cannon::SprayHuman(const Ref<Collider>& collider, const Ref<engine::Sceneling>& human) {
    if (const auto fire = human->FindComponent<HumanFireManager>(); fire && throwingAcid)
        fire->StartFire({}, true, this);
    if (collider->Sceneling()->Tag() == Tags::RagdollPart) {
        if (const auto body = collider->Body()) body->AddForce(Sceneling()->Forward() * LimbForce);
        return;
    }
    const auto ragdoll = human->FindComponent<RagdollHelper>();
    if (!ragdoll || (ignorePlayerRagdoll && human->Tag() == Tags::Player)) return;
    ragdoll->SetRagdolled(true);
    ragdoll->SetRagdollVelocity(Sceneling()->Forward() * KnockOverSpeed);
    if (!throwingAcid) ApplyDamage(human->FindComponent<Health>());
}

// The rider is held in a local, because he is still needed for the damage after
// `KickOffCurrentDriver` has thrown him off. A vehicle without a hub or driver is left alone.
void Cannon::SprayRider(const Ref<engine::Sceneling>& vehicle) {
    const auto hub = vehicle->FindComponent<VehicleComponents>();
    const auto rider = hub ? hub->driver : nullptr;
    if (!rider) return;
    if (const auto fire = rider->FindComponent<HumanFireManager>(); fire && throwingAcid)
        fire->StartFire(Owner(), true, this);
    if (const auto ragdoll = rider->FindComponent<RagdollHelper>())
        ragdoll->SetRagdollVelocity(Sceneling()->Forward() * KnockOverSpeed);
    hub->KickOffCurrentDriver(false, false);
    ApplyDamage(rider->FindComponent<Health>());
}

}
