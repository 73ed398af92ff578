/*
 * Collects up to two hook points from the player's aim and starts the pull that brings them
 * together. AbilityHook hands each accepted hit to SetPointHit, which stores it in `pointjoints`
 * and has HookEffect place a marker. CheckPointStates, run from OnFrame, starts RunPull once two
 * points are set, or drops them when something they hang on is gone. `isWorkingWithPoints` ties it
 * together: while it is set, isCorrectPoint refuses new points. Initialize must run first, because
 * the other methods use `player` and `hookEffect`.
 */
#include "world/abilities/hook/HookController.h"

#include "engine/animation/Animator.h"
#include "engine/core/Describe.h"
#include "engine/effects/Line.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "foundation/app/Tags.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/records/AttributeData.h"
#include "foundation/settings/catalogues/ChallengeSettings.h"
#include "foundation/util/extensions/CollectionExtensions.h"
#include "world/abilities/hook/HookEffect.h"
#include "world/characters/PlayerAgent.h"
#include "world/characters/damage/Health.h"
#include "world/characters/damage/HitZone.h"
#include "world/hits/Hits.h"
#include "world/player/PlayerAnimatorHandler.h"
#include "world/sound/AudioManager.h"
#include "world/vehicles/VehicleComponents.h"

ENGINE_DESCRIBE(App::HookController) {
    ENGINE_FIELD(bodyWallCrashSound);
    ENGINE_FIELD(smallCrashSound);
    ENGINE_FIELD(mediumCrashSound);
    ENGINE_FIELD(hitSound);
    ENGINE_FIELD(pathLineRenderer);
    ENGINE_FIELD(movableRBMass);
}

ENGINE_DESCRIBE(App::AbilityHook) {}

namespace App {

using engine::Body, engine::EndOfFrame, engine::HumanBone, engine::NextFrame, engine::Quaternion, engine::RayHit,
    engine::Ref, engine::Runlet, engine::Seconds, engine::Time, engine::Vector3;

namespace {

constexpr float HookReach = 75;   // metres
constexpr float LongestPull = 15; // seconds

}

void HookController::Initialize(const Ref<PlayerAgent>& hero) {
    player = hero;
    hookEffect = FindComponent<HookEffect>();
    DeactivateEffect();
}

bool HookController::isCorrectPoint(const RayHit& hit) const {
    return !isWorkingWithPoints && Distance(player->Position(), hit.point) <= HookReach;
}

// An agent or vehicle answers with its own body, whichever of its colliders was hit. Anything else
// uses the closest body above the collider, and plain scenery gives null.
Ref<Body> HookController::GetPointRigidBody(const RayHit& hit) {
    const Struck struck = Identify(hit.collider);
    if (struck.agent) return struck.agent->Rigidbody();
    if (struck.vehicle) return struck.vehicle->Rigidbody();
    return hit.collider->FindInParents<Body>();
}

HookController::JointType HookController::GetJointType(const RayHit& hit) {
    const Struck struck = Identify(hit.collider);
    return struck.agent ? JointType::Enemy : struck.vehicle ? JointType::Vehicle : JointType::FixedPoint;
}

// Every type but these three counts as huge, so a newly added vehicle type is huge unless it is
// listed here.
bool HookController::IsVehicleHuge(const Ref<VehicleComponents>& vehicle) {
    return vehicle->type != VehicleType::Bicycle && vehicle->type != VehicleType::Gyroboard &&
           vehicle->type != VehicleType::Skateboard;
}

void HookController::SetPointHit(const RayHit& hit) {
    // A third point starts a new pair. This happens before the boss test, so aiming at a boss with
    // two points set still clears them.
    if (pointjoints.Count() >= 2) DeactivateEffect();
    const auto body = GetPointRigidBody(hit);
    const auto object = body ? body->Sceneling() : nullptr;
    if (object && object->Tag() == Tags::Boss) return;
    StartRunlet(SetHitPointEffect(hit.point));
    const auto owner = hit.collider->Sceneling();
    // The count is read before the new point is added, so the index is 1 for the first end and 2
    // for the second.
    const auto marker = hookEffect->SetPoint(pointjoints.Count() + 1, owner, hit.point);
    pointjoints.Add({owner, object, hit.point, body, GetJointType(hit), marker,
                     (hit.object->Position() - player->Position()).Unit()});
    if (pointjoints.Count() == 2)
        ServiceLocator::SendMessage(MessageID::Challenges::AddProgress, this,
                                    ChallengeType::StickThingsWithItemSticker);
}

void HookController::SetGrip(int value) {
    m_IsAiming = value != 0;
    player->PlayerAnimatorHandler()->SetObjectGripType(value);
    player->PlayerAnimatorHandler()->SetObjectPhase(value);
}

Runlet HookController::SetHitPointEffect(Vector3 toPoint) {
    const auto hero = player->Sceneling();
    const Vector3 angles = hero->EulerAngles();
    // Only the yaw comes from the look direction; the hero keeps his own pitch and roll, so a
    // point high above does not tilt him.
    const Quaternion facing =
        Quaternion::Euler(angles.x, Quaternion::Look(toPoint - hero->Position()).EulerAngles().y, angles.z);
    SetGrip(1);
    for (const double end = Time::PhysicsNow() + 0.2; end > Time::PhysicsNow();) {
        co_await EndOfFrame();
        hero->SetRotation(Slerp(hero->Rotation(), facing, Time::Delta() * 13));
    }
    SetGrip(0);
    co_await NextFrame();
    PlayRandomSound(hitSound);
    pathLineRenderer->m_Points = {toPoint, player->Animator()->Bone(HumanBone::RightThumbDistal)->Position()};
    pathLineRenderer->SetEnabled(true);
    co_await Seconds(0.075);
    pathLineRenderer->SetEnabled(false);
}

// A point that never had a body needs only its collider's object; one that had a body also needs
// `pointObject` to be still alive.
bool HookController::arePointsTransformCorrect() const {
    return std::ranges::all_of(pointjoints, [](const PointJoint& point) {
        return point.pointTransformOwner && point.pointTransformOwner->IsActive() &&
               (point.pointRigidBody.IsEmpty() || point.pointObject);
    });
}

void HookController::OnFrame(float deltaTime) {
    CheckPointStates();
    // The time is added only while a pull runs, since the first test short-circuits. Two vehicles
    // can exceed the limit: up to 7.5 s of pulling, then 0.5 + 3 + 5 s of waiting, makes 16. The
    // coroutine is left running; only the block on new points is lifted.
    if (!isWorkingWithPoints || (activatedTime += deltaTime) <= LongestPull) return;
    isWorkingWithPoints = false; // the pull finishes on its own
    DeactivateEffect();
}

void HookController::CheckPointStates() {
    if (pointjoints.IsEmpty()) return;
    // Missing markers matter only with two points, as a single point has no second marker to
    // require. A running pull needs the full reset, which also stops its coroutine.
    if (!arePointsTransformCorrect() || (pointjoints.Count() == 2 && !hookEffect->HasJoints())) {
        if (isWorkingWithPoints)
            ResetController();
        else
            DeactivateEffect();
    } else if (pointjoints.Count() == 2 && !isWorkingWithPoints) {
        // An earlier pull may still be holding its bodies after the flag was cleared. If it were
        // not stopped, its RunPull would later clear the flag in the middle of the new pull.
        runlet.Stop();
        runlet = StartRunlet(RunPull(pointjoints[0], pointjoints[1]));
    }
}

void HookController::ResetController() {
    runlet.Stop();
    DeactivateEffect();
    isWorkingWithPoints = false;
    if (m_IsAiming && player) SetGrip(0);
}

// Clearing the points also keeps CheckPointStates from starting the same pull again once the flag
// drops. The pulls work on their own copies, so they may call this halfway.
void HookController::DeactivateEffect() {
    if (hookEffect) hookEffect->HideEffect();
    pointjoints.Clear();
    if (pathLineRenderer) pathLineRenderer->SetEnabled(false);
}

void HookController::KillObject(const Ref<engine::Sceneling>& object) {
    const auto health = HealthOf(object);
    if (health && !health->Dead() && !health->IsBoss)
        health->ApplyDamageFromPlayer(health->MaxHealth(), DamageTypes::Ability);
}

void HookController::PlayRandomSound(const AbilityClips& clips) const {
    if (const auto audio = ServiceLocator::Get<AudioManager>())
        audio->Play(GetRandomElement(clips), player->Position(), 10, 100);
}

// Both this and IsAnchor compare strictly. With a limit of 11 kg, 8 kg is light and 40 kg is an
// anchor, but exactly 11 kg is neither, so it is not flung and pins nothing.
bool HookController::IsLight(const PointJoint& point) const {
    return point.pointRigidBody && point.pointRigidBody->Mass() < movableRBMass;
}

bool HookController::IsAnchor(const PointJoint& point) const {
    return !point.pointRigidBody || point.pointRigidBody->Mass() > movableRBMass;
}

float AbilityHook::GetEnergyConsumationModifier() { return Percentual(AttributeType::HookEnergyCost); }

void AbilityHook::OnInitialized() {
    Ability::OnInitialized();
    hookController = FindComponent<HookController>();
    hookController->Initialize(PlayerOwner());
}

void AbilityHook::OnActivated(Vector3 position) {
    hookController->SetPointHit(AimHit());
    Ability::OnActivated(position);
    PlayCastAnimation();
}

// The controller is still null if this comes before OnInitialized.
void AbilityHook::OnDisabled() {
    if (hookController) hookController->ResetController();
}

}
