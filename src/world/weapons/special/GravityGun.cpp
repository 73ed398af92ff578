/*
 * Grabs the person or vehicle aimed at, draws it to a hold point and throws it. Activate validates
 * the target and spends the charge, SetUpTarget prepares the body under m_Hold, and Pull moves it
 * each frame until the trigger releases it through Shot. Throw finishes the work one frame later
 * and hands the body to GravityGunDamage, which waits for it to settle before dealing damage.
 * Reset is the way out from any stage, and m_Hold keeps the undo steps for whatever the grab
 * changed.
 */
#include "world/weapons/special/GravityGun.h"
#include "engine/animation/Skeleton.h"
#include "engine/core/Describe.h"
#include "engine/effects/Particles.h"
#include "engine/math/Math.h"
#include "engine/math/Random.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "foundation/app/Layers.h"
#include "foundation/app/Tags.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/settings/catalogues/ChallengeSettings.h"
#include "foundation/util/extensions/CustomVelmoExtensions.h"
#include "world/abilities/effects/DeformationHit.h"
#include "world/characters/damage/Health.h"
#include "world/characters/damage/HitZone.h"
#include "world/characters/ragdoll/RagdollHelper.h"
#include "world/characters/ragdoll/RagdollInteractor.h"
#include "world/hits/Hits.h"
#include "world/vehicles/VehicleComponents.h"
#include "world/vehicles/bikes/MotorbikeControl.h"
#include "world/vehicles/cars/CarController.h"
#include "world/weapons/VirtualTarget.h"

ENGINE_DESCRIBE(App::GravityGun) {
    ENGINE_FIELD(gravityGunEffect);
    ENGINE_FIELD(sparks);
    ENGINE_FIELD(sparksFire);
    ENGINE_FIELD(fireClip);
    ENGINE_FIELD(pullClip);
    ENGINE_FIELD(dryFireClip);
    ENGINE_FIELD(bulletPosition);
    ENGINE_FIELD(objectPoint);
    ENGINE_FIELD(glass);
    ENGINE_FIELD(humanForceMultiplier);
    ENGINE_FIELD(vehicleForceMultiplier);
    ENGINE_FIELD(pullSpeedMin);
    ENGINE_FIELD(pullSpeedMax);
}
ENGINE_DESCRIBE(App::GravityGunDamage) {}

namespace App {

using engine::Quaternion, engine::Ref, engine::Time, engine::Vector3;

namespace {

/// Seconds for which a thrown body damages what it crashes into.
constexpr float ThrownImpactTime = 2.5f;

void RemoveAfterImpactTime(const Ref<engine::Component>& component) {
    component->CallLater(ThrownImpactTime, [component] { component->Destroy(); });
}

void PauseVehicleMovement(const Ref<engine::Sceneling>& target, bool isPaused) {
    if (const auto car = target->FindComponent<CarController>()) car->movementIsForcePaused = isPaused;
    if (const auto motorbike = target->FindComponent<MotorbikeControl>()) motorbike->SetMovementIsForcePaused(isPaused);
}

}

void GravityGun::OnObjectCreated() {
    for (const auto& system : sparks) system->Play();
    objectPoint->SetParent(Sceneling());
}

void GravityGun::OnUpdate(float deltaTime) {
    const double now = Time::PhysicsNow();
    if (now < blockedFor) return;
    if (UpdateReload({.charge = 1, .infiniteCharge = 10000, .reloadDuration = ReloadDuration})) {
        PlaySound(reloadClip);
        m_ReloadListeners.Raise();
    }
    // Pulling comes before the ammunition test because the grab has already paid its charge: a
    // body held with ammo 0 can still be thrown.
    if (phase == Phase::pulling) Pull(deltaTime);

    if (ammo <= 0) {
        ammo = 0;
        // The empty click needs an empty reserve as well, and waits for the previous click to end
        // so that a held trigger does not stack sounds.
        if (ammoReserve > 0 || !IsTriggerHeld() || now <= nextDryFireSound || !dryFireClip) return;
        PlaySound(dryFireClip);
        nextDryFireSound = now + dryFireClip->Length();
    } else if (phase == Phase::none && Shooting() && ShootPauseIsCorrect()) {
        Activate();
    }
}

void GravityGun::Activate() {
    pullSpeed = pullSpeedMin;
    const engine::RayHit& hit = VirtualTarget()->Hit();
    if (!hit || !Owner() || Distance(hit.point, bulletPosition->Position()) > maxDistance) return;
    const Struck struck = Identify(hit.collider);
    if (!struck.agent && !struck.vehicle) return;
    const Ref<engine::Sceneling> target = Unseat(struck).object;
    SetUpTarget(target);
    // Without a body nothing is held yet, so the attempt ends before the phase changes or a charge
    // is spent.
    if (!rigidBodyTarget) return;

    phase = Phase::pulling;
    Scream(target);
    // Pull tests this same time before a throw, so the target is held for at least two seconds
    // after the grab.
    lastFireTime = Time::Now();
    PlayBurst(pullClip);
    SetActiveSafe(gravityGunEffect, true);
    ammo -= 1;
}

void GravityGun::SetUpTarget(const Ref<engine::Sceneling>& target) {
    const bool isHuman = target->Layer() == Layers::Enemy;
    const auto ragdoll = isHuman ? target->FindComponent<RagdollHelper>() : nullptr;
    hips = ragdoll ? ragdoll->GetBoneTransform(engine::HumanBone::Hips) : nullptr;
    // A person is moved by the hips and an object by its own root. A person without a ragdoll has
    // no hips here, hence no body, and the grab fails.
    const auto& moved = isHuman ? hips : target;
    rigidBodyTarget = moved ? moved->FindComponent<engine::Body>() : nullptr;
    if (!rigidBodyTarget) return;

    m_Hold = BodyHold(target, [this] { Reset(); });
    m_Hold.BlockDespawn();
    // Replaces the very long timer set by TryDoRagdoll, so that the person can get up 6 to 10
    // seconds after release.
    if (const auto interactor = target->FindComponent<RagdollInteractor>())
        m_Hold.OnRelease([interactor] { interactor->SetStandUpTimer(engine::Random::Range(6.0f, 10.0f)); });

    const Vector3 ahead = (VirtualTarget()->Hit().point - Owner()->Position()).Unit().Flat();
    bulletPosition->SetPosition(Owner()->Position() +
                                (isHuman ? ahead * 1.5f + Vector3::Up * 1.35f : ahead * 3 + Vector3::Up));
    isHuman ? TryDoRagdoll() : SetUpObject(target);
    m_Hold.SetKinematic(rigidBodyTarget, true);
}

// Makes objectPoint the carrier of the target. It leaves the gun and takes the target's pose
// before the target is attached, so the two coincide and Pull needs to move only objectPoint.
void GravityGun::SetUpObject(const Ref<engine::Sceneling>& target) {
    constexpr float HeavyMass = 999; // kg
    objectPoint->SetParent({});
    objectPoint->SetPose(target->Position(), target->Rotation());
    bulletPosition->SetRotation(objectPoint->Rotation());
    const auto vehicle = target->FindComponent<VehicleComponents>();
    if (vehicle) vehicle->KickOffCurrentDriver(true, false);
    m_Hold.SetParent(objectPoint);
    if ((vehicle || target->Tag() == Tags::Vehicle) && rigidBodyTarget->Mass() > HeavyMass && glass)
        m_GlassLook.Apply(target, glass);
    PauseVehicleMovement(target, true);
    m_Hold.OnRelease([target] { PauseVehicleMovement(target, false); });
}

// Called at the grab and again in every frame of the pull, so a person who leaves the ragdoll
// state goes limp again. The timer of 10000 keeps him from standing up while held.
void GravityGun::TryDoRagdoll() const {
    const auto ragdoll = Target()->FindComponent<RagdollHelper>();
    const auto interactor = Target()->FindComponent<RagdollInteractor>();
    if (!ragdoll || !interactor) return;
    if (!ragdoll->VeryRagdolled()) ragdoll->SetRagdolled(true);
    interactor->SetStandUpTimer(10000);
}

bool GravityGun::IsTargetHuman() const { return m_Hold && Target()->Layer() == Layers::Enemy; }

void GravityGun::Pull(float deltaTime) {
    // Losing the hold, the body or a living owner drops the target. A gun without an agent as
    // owner may go on pulling.
    if (!m_Hold || !rigidBodyTarget || (AgentOwner() && !AgentOwner()->IsAlive())) return Reset();
    // The speed closes in on the maximum by a share of the remaining gap: from 10 with a frame of
    // 0.02 s it becomes 10 + 90 * 0.04 = 13.6 m/s, a step of about 0.27 m.
    pullSpeed = engine::Lerp(pullSpeed, pullSpeedMax, 2 * deltaTime);
    const bool isHuman = IsTargetHuman();
    const auto& pulled = isHuman ? hips : objectPoint;
    const Vector3 holdPoint = bulletPosition->Position();
    const Vector3 next = engine::MoveTowards(pulled->Position(), holdPoint, pullSpeed * deltaTime);
    // The hold point sways with the gun, so a person counts as arrived when this frame's step reaches it.
    const bool hasArrived = isHuman ? Distance(next, holdPoint) < 0.01f : Distance(pulled->Position(), holdPoint) < 2;
    // Until the trigger and the pause allow a throw, an arrived target keeps following the hold
    // point through the code below.
    if (hasArrived && IsTriggerHeld() && ShootPauseIsCorrect()) return Shot();

    const Vector3 angles = Owner()->EulerAngles() - (isHuman ? Vector3{90, 270, 90} : Vector3{0, 90, 0});
    pulled->SetPose(next, engine::Slerp(pulled->Rotation(), Quaternion::Euler(angles), deltaTime * pullSpeed * 0.5f));
    if (isHuman) {
        GravityGunDamage::FixOcclusion(Target(), hips);
        TryDoRagdoll();
        // The hips are placed by pose, so they must stay kinematic or the simulation would move
        // them as well.
        if (!rigidBodyTarget->IsKinematic()) m_Hold.SetKinematic(rigidBodyTarget, true);
    }
    if (colliderTimeCheck < Time::PhysicsNow()) {
        colliderTimeCheck = Time::PhysicsNow() + 0.25;
        m_Hold.DisableColliders(true);
    }
}

void GravityGun::Shot() {
    if (m_Throw) return;
    m_Hold.RestoreBodies();
    // The target must leave objectPoint before that returns to the gun, or it would be carried
    // along as its child.
    m_Hold.RestoreParent();
    objectPoint->SetParent(Sceneling());
    const engine::RayHit& hit = VirtualTarget()->Hit();
    // Stops OnUpdate for two seconds of physics time, so Pull cannot move the target again while
    // Throw waits for the next frame.
    blockedFor = Time::PhysicsNow() + fireSpeed;
    m_Throw = StartRunlet(Throw(hit ? (hit.point - bulletPosition->Position()).Unit() : Owner()->Forward()));
    m_GlassLook.Restore();
    SetActiveSafe(gravityGunEffect, false);
    PlayBurst(fireClip);
}

engine::Runlet GravityGun::Throw(Vector3 way) {
    co_await engine::NextFrame();
    // Both are read before the release, because Target() and IsTargetHuman() depend on m_Hold.
    const Ref<engine::Sceneling> target = Target();
    const bool isHuman = IsTargetHuman();
    m_Hold.Release();
    lastFireTime = Time::Now();
    phase = Phase::none;
    if (!target || !rigidBodyTarget) co_return;

    // An object's mass cancels out, leaving 30 m/s forward and 6 m/s upward. For a person the
    // hips' mass sets the impulse but the whole body shares it: hips of 10 kg in a ragdoll of 75
    // kg give 1500 / 75 = 20 m/s.
    const float strength = (isHuman ? humanForceMultiplier : vehicleForceMultiplier) * rigidBodyTarget->Mass();
    const Vector3 impulse = (way + Vector3::Up * 0.2f) * strength;
    // A kinematic body ignores impulses, so this must precede the push.
    rigidBodyTarget->SetKinematic(false);
    // Shared by the whole ragdoll: given to the hips alone, it would tear the joints apart.
    if (const auto ragdoll = isHuman ? target->FindComponent<RagdollHelper>() : nullptr)
        ragdoll->SetRagdollVelocity(impulse / ragdoll->GetTotalBodyMass());
    else
        rigidBodyTarget->AddForce(impulse, engine::Push::Impulse);
    rigidBodyTarget->SetAngularVelocity(Vector3{0, 90, 10}.Unit() * rigidBodyTarget->MaxAngularSpeed());
    FixHipsCollider();

    DeformationHit::AddFor(isHuman ? hips : target, ThrownImpactTime)->bUseImpact = true;
    target->AddComponent<GravityGunDamage>()->ApplyDamage(this, rigidBodyTarget, target, hips);
    Scream(target);
    // Cleared only now, since FixHipsCollider and the damage component still need both references.
    rigidBodyTarget = {};
    hips = {};
    ServiceLocator::SendMessage(MessageID::Challenges::AddProgress, this,
                                isHuman ? ChallengeType::ThrowPeopleWithGravityGun
                                        : ChallengeType::ThrowObjectsWithGravityGun);
}

// A trigger box passes through everything, so a solid copy of the same size stands in for it while
// the thrown person can crash into things. Does nothing without hips or when their box is already
// solid.
void GravityGun::FixHipsCollider() const {
    const auto box = hips ? hips->FindComponent<engine::BoxCollider>() : nullptr;
    if (!box || !box->IsTrigger()) return;
    const auto solid = hips->AddComponent<engine::BoxCollider>();
    solid->SetCenter(box->Center());
    solid->SetSize(box->Size());
    RemoveAfterImpactTime(solid);
}

void GravityGun::Reset() {
    phase = Phase::none;
    // A throw still waiting for its frame is cancelled first, so it cannot act on the references
    // cleared below.
    m_Throw.Stop();
    m_GlassLook.Restore();
    m_Hold.Release();
    rigidBodyTarget = {};
    hips = {};
    if (objectPoint) objectPoint->SetParent(Sceneling());
    SetActiveSafe(gravityGunEffect, false);
    SetActiveSafe(sparksFire, false);
    lastFireTime = Time::Now();
}

void GravityGun::PlayBurst(const engine::Held<engine::AudioClip>& clip) const {
    SetActiveSafe(sparksFire, true);
    if (sparksFire) sparksFire->Play();
    PlaySound(clip);
}

void GravityGunDamage::ApplyDamage(const Ref<WeaponBase>& weapon, const Ref<engine::Body>& body,
                                   const Ref<engine::Sceneling>& root, const Ref<engine::Sceneling>& hips) {
    // Settings and owner are copied now because the damage falls seconds later, when the weapon
    // may be gone.
    m_WeaponSettingsItem = weapon->Settings();
    m_Owner = weapon->Owner();
    if (Sceneling()->IsActive()) StartRunlet(ApplyDamageIfStayed(body, root, hips));
}

// The references are taken by value since the coroutine outlives the call, and the gun clears its
// own right after starting it.
engine::Runlet GravityGunDamage::ApplyDamageIfStayed(Ref<engine::Body> body, Ref<engine::Sceneling> root,
                                                     Ref<engine::Sceneling> hips) {
    constexpr float CheckInterval = 0.1f; // seconds
    BodyHold hold(root);
    hold.BlockDespawn().SetUsesGravity(body, true); // a parked aircraft has none
    const auto vehicle = root->FindComponent<VehicleComponents>();
    // The impulse needs time to become a velocity; checked at once, a body still at zero would
    // count as settled.
    co_await engine::Seconds(CheckInterval);
    const double endTime = Time::PhysicsNow() + lifeTime;
    // Ends when the body is gone, lies completely still or has used up its 10 seconds. Damage
    // follows in all three cases, once, unless the target has no Health or is already dead.
    while (body && body->Velocity() != Vector3() && Time::PhysicsNow() <= endTime) {
        if (vehicle && vehicle->driver) hold.Release(); // or an aircraft would not rise with him
        FixOcclusion(root, hips);
        co_await engine::Seconds(CheckInterval);
    }
    if (const auto health = FindComponent<Health>(); health && !health->Dead())
        WeaponDamageHelper::ApplyDamage(health, m_WeaponSettingsItem, m_Owner);
    FixOcclusion(root, hips);
    Destroy();
}

void GravityGunDamage::FixOcclusion(const Ref<engine::Sceneling>& root, const Ref<engine::Sceneling>& hips) {
    constexpr float Tolerance = 0.5f; // metres; moving the root wakes the ragdoll, which then would never come to rest
    const auto ragdoll = root && hips ? root->FindComponent<RagdollHelper>() : nullptr;
    if (!ragdoll || !ragdoll->VeryRagdolled() || Distance(root->Position(), hips->Position()) < Tolerance) return;
    // Moving the root carries the hips below it along, so their world position is saved first and
    // put back. With hips 3 m from the root they would otherwise end up 6 m away.
    const Vector3 position = hips->Position();
    root->SetPosition(position);
    hips->SetPosition(position);
}

}
