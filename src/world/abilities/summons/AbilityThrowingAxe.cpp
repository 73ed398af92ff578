/*
 * Throws an axe at the crosshair, leaves it lying in the world and flies it back to the hand on
 * the next use. `axeWay` tells which of the two a use does, and `bAxeWayInProgress` bars a new use
 * or a normal end while a flight runlet is at work. The outward flight is driven by physics and
 * strikes through contacts; the return moves a kinematic axe by hand and strikes through sphere
 * sweeps. Both end in `Strike`, which uses `hitContainer` to damage each victim once per use.
 */
#include "world/abilities/summons/AbilityThrowingAxe.h"

#include "engine/animation/Animator.h"
#include "engine/core/Describe.h"
#include "engine/effects/Line.h"
#include "engine/math/Random.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "foundation/records/AttributeData.h"
#include "foundation/settings/catalogues/AgentSettings.h"
#include "foundation/util/extensions/CollectionExtensions.h"
#include "foundation/util/extensions/CustomVelmoExtensions.h"
#include "world/abilities/effects/PowerDetectors.h"
#include "world/abilities/gravity/GravityTargetManager.h"
#include "world/characters/PlayerAgent.h"
#include "world/characters/damage/Health.h"
#include "world/hits/Hits.h"
#include "world/player/PlayerAnimatorHandler.h"
#include "world/player/PlayerController.h"
#include "world/vehicles/Drivers.h"
#include "world/vehicles/VehicleComponents.h"

ENGINE_DESCRIBE(App::AbilityThrowingAxe) {
    ENGINE_FIELD(axeThrowClips);
    ENGINE_FIELD(axeReturnMaleClips);
    ENGINE_FIELD(axeReturnFemaleClips);
    ENGINE_FIELD(sounds);
    ENGINE_FIELD(throwingSpeed);
    ENGINE_FIELD(axeBlueprint);
    ENGINE_FIELD(axePointTransform);
    ENGINE_FIELD(axeRotationToHero);
    ENGINE_FIELD(m_RecallPose);
}

namespace App {

using engine::Body, engine::BoxCollider, engine::Collider, engine::Contact, engine::Detection, engine::EndOfFrame,
    engine::Freeze, engine::HumanBone, engine::NextFrame, engine::NextPhysicsStep, engine::Physics, engine::Quaternion,
    engine::Random, engine::RayHit, engine::Ref, engine::Runlet, engine::Time, engine::Trail, engine::Vector3;

float AbilityThrowingAxe::GetDamageModifier() const { return Percentual(AttributeType::ThrowingAxeDamage); }

void AbilityThrowingAxe::OnInitialized() {
    Ability::OnInitialized();
    rightHandTransform = AgentOwner()->Animator()->Bone(HumanBone::RightHand);
    CreateAxe();
}

// Also serves to replace an axe that has been destroyed. The closing `ResetValues` puts the state
// back to an axe in the hand, so the next use is a throw.
void AbilityThrowingAxe::CreateAxe() {
    axe = axeBlueprint->Instantiate(axePointTransform);
    axe->SetActive(false);
    axeTrailRenderer = axe->FindInChildren<Trail>(true);
    axeRigidBody = axe->FindComponent<Body>();
    axeCollider = axe->FindComponent<BoxCollider>();
    axe->FindComponent<AbilityAxeDetection>()->CollisionHit = {this, &AbilityThrowingAxe::CollisionHit};
    ResetValues();
}

void AbilityThrowingAxe::DestroyAxe() {
    if (axe) axe->Destroy();
}

// Stops the flight runlets before it changes the state they work on, so none of them can resume
// and overwrite it. Without a player owner there is no pose or control to restore.
void AbilityThrowingAxe::ResetValues() {
    StopAllRunlets();
    axeWay = AxeWay::None;
    bAxeWayInProgress = false;
    targetReached = true;
    if (!PlayerOwner()) return;
    SetGrip(0);
    PlayerOwner()->PlayerAnimatorHandler()->SetRightHandThrow(false);
    SetHeroControlled(true);
}

// Acts only on a change. The first call with false finds `m_HoldsHero` false, sets it to true and
// takes control; a second call with false finds true and does nothing. The first call with true
// gives control back, and further ones do nothing, so callers may release the hero without
// checking.
void AbilityThrowingAxe::SetHeroControlled(bool isControlled) {
    // If somebody else has taken control, do not give it back.
    if (PlayerOwner() && std::exchange(m_HoldsHero, !isControlled) == isControlled)
        PlayerOwner()->PlayerController()->controlled = isControlled;
}

void AbilityThrowingAxe::SetGrip(int value) {
    PlayerOwner()->PlayerAnimatorHandler()->SetObjectGripType(value);
    PlayerOwner()->PlayerAnimatorHandler()->SetObjectPhase(value);
}

// A recall needs no point under the crosshair, but a throw does. During a recall the way is
// already `Hand`, so only `bAxeWayInProgress` keeps a second recall from starting.
bool AbilityThrowingAxe::CanActivate() {
    if (bAxeWayInProgress || axeWay == AxeWay::Target) return false;
    return (AimHit() || axeWay == AxeWay::Hand) && isPlayerInAcceptableState() && Ability::CanActivate();
}

bool AbilityThrowingAxe::isPlayerInAcceptableState() {
    const auto& hero = PlayerOwner();
    const auto& animator = *hero->PlayerAnimatorHandler();
    if (Owner()->Parent() || animator.StandUpFromBackState().Running()) return false;
    // Short hops are tolerated for up to half a second. Each call adds one frame's time, so the
    // sum matches real time only if the test runs once a frame; three calls in the air at 0.02 s
    // make 0.06.
    outOfGroundTime = animator.OnGround() ? 0 : outOfGroundTime + Time::Delta();
    return outOfGroundTime <= 0.5f && !animator.AreHandsBusy() && !hero->IsSittingInAnyVehicle() &&
           !hero->Health()->Dead();
}

// After a throw the power keeps running until the axe has come to rest, so one that is still
// tumbling can strike through `CollisionHit`. After a recall the axe is kinematic, which lets the
// power end at the next update.
bool AbilityThrowingAxe::CanDeactivate() {
    if (bAxeWayInProgress) return false;
    // An axe that fell off the world would never come to rest.
    return !axe || axeRigidBody->IsKinematic() || axeRigidBody->Velocity().Length() < 0.05f ||
           axe->Position().y < Owner()->Position().y - 100;
}

void AbilityThrowingAxe::OnActivated(Vector3 position) {
    // Cleared for each use, so somebody hit by the throw can be hit again by the recall.
    hitContainer.Clear();
    if (axeWay == AxeWay::Hand)
        AxeToHand();
    else
        AxeToTarget();
    Ability::OnActivated(position);
}

void AbilityThrowingAxe::OnUpdate(float) {
    if (CanDeactivate()) Deactivate();
}

void AbilityThrowingAxe::OnDeactivated() {
    if (bAxeWayInProgress) { // ended by force: hiding the power stops the flight
        ResetValues();
        SetActiveSafe(axe, false);
    }
    Ability::OnDeactivated();
    SetHeroControlled(true);
    DeactiveGravityTargets();
}

void AbilityThrowingAxe::OnDisabled() {
    Ability::OnDisabled();
    ResetValues();
    DeactiveGravityTargets();
    DestroyAxe();
}

void AbilityThrowingAxe::OnOwnerDied() {
    // Stops the runlets first; otherwise a throw in its wind-up could show the axe again after it
    // is hidden below.
    ResetValues();
    SetCastPose(0);
    SetActiveSafe(axe, false);
}

void AbilityThrowingAxe::DeactiveGravityTargets() {
    for (const auto& target : std::exchange(gravityTargets, {}))
        if (target->IsActive()) target->Deactivate();
}

void AbilityThrowingAxe::AxeToTarget() {
    if (!axe) CreateAxe();
    bHitToPlayerVector = false;
    axeWay = AxeWay::Target;
    bAxeWayInProgress = true;
    targetReached = false;
    // The collider and the trail stay off until the axe is half a metre from the hand, so it
    // cannot hit anything while it is being swung.
    axeCollider->SetEnabled(false);
    axeTrailRenderer->SetEnabled(false);
    axe->SetActive(false);
    axeRigidBody->SetEnabled(false); // until it leaves the hand
    StartRunlet(ContinueToTarget());
}

// Runs in three stages: a wind-up of 0.6 s with the axe in the hand and the hero held, the
// release, and a flight that is steered once per physics step. The axe becomes visible 0.2 s into
// the wind-up.
Runlet AbilityThrowingAxe::ContinueToTarget() {
    Vector3 aim = AimHit().point;
    FacePoint(aim);
    axe->SetParent(rightHandTransform);
    axe->SetLocalPosition({});
    PlayerOwner()->PlayerAnimatorHandler()->SetRightHandThrow(true);
    PlayCastAnimation();
    SetHeroControlled(false);
    for (const double start = Time::PhysicsNow(); Time::PhysicsNow() < start + 0.6;) {
        axe->SetRotation(SlerpUnclamped(axe->Rotation(), Owner()->Rotation(), Time::Delta() * 5));
        if (Time::PhysicsNow() > start + 0.2) axe->SetActive(true);
        co_await EndOfFrame();
    }

    SetHeroControlled(true);
    PlayerOwner()->PlayerAnimatorHandler()->SetRightHandThrow(false);
    SetCastPose(0);
    axePointTransform->SetPosition(rightHandTransform->Position());
    // Detached before the launch, so that the moving hand does not drag the axe along.
    axe->SetParent({});
    axe->SetActive(true);
    PlaySound(GetRandomElement(axeThrowClips), true);
    // The crosshair may have moved during the wind-up, so the newest point counts. If nothing is
    // under it now, the point from the start is kept.
    if (AimHit()) aim = AimHit().point;
    axeRigidBody->SetKinematic(false);
    // Without gravity the axe flies straight at the aim point; `DropAxe` turns gravity on again.
    axeRigidBody->SetUsesGravity(false);
    axeRigidBody->SetFrozen(Freeze::Rotation);
    // At 27 metres a second the axe covers 0.54 metres in a physics step of 0.02 s, enough to skip
    // a thin collider without continuous detection.
    axeRigidBody->SetDetection(Detection::Continuous);
    axeRigidBody->SetEnabled(true);
    axeRigidBody->SetVelocity((aim - axe->Position()).Unit() * throwingSpeed);
    // Ends at the first hit, after 5 s, beyond 75 metres or when the axe is gone. At 27 metres a
    // second the distance limit comes first, after about 2.8 s; below 15 the time limit does.
    for (const double launch = Time::PhysicsNow(); axe && !targetReached && Time::PhysicsNow() <= launch + 5;) {
        // The body's rotation is frozen, so the spin is applied by hand: 500 degrees a second is
        // 10 degrees in a step of 0.02 s.
        axeRigidBody->MoveTo(axeRigidBody->Position(),
                             axeRigidBody->Rotation() * Quaternion::Euler(Vector3{500, 500, 0} * Time::PhysicsDelta()));
        const float distance = Distance(axeRigidBody->Position(), rightHandTransform->Position());
        if (distance > 0.5f && !axeCollider->IsEnabled()) {
            axeCollider->SetEnabled(true);
            axeCollider->SetIgnored(PlayerOwner()->CapsuleCollider(), true);
            axeTrailRenderer->SetEnabled(true);
        } else if (distance > 75) {
            break;
        }
        co_await NextPhysicsStep();
    }
    DropAxe();
}

// Releases the state even if the axe no longer exists, as the power could otherwise never be used
// again. The way becomes `Hand`, so the next use is a recall.
void AbilityThrowingAxe::DropAxe() {
    axeWay = AxeWay::Hand;
    bAxeWayInProgress = false;
    if (!axe) return;
    axeRigidBody->SetUsesGravity(true);
    axeRigidBody->SetFrozen(Freeze::Nothing);
}

void AbilityThrowingAxe::AxeToHand() {
    // With the axe gone there is nothing to recall. The new one starts hidden and counts as held,
    // so the use after this one throws it.
    if (!axe) return CreateAxe();
    bHitToPlayerVector = true;
    bAxeWayInProgress = true;
    targetReached = false;
    axeRigidBody->SetVelocity({});
    axeRigidBody->SetKinematic(true);
    axeTrailRenderer->SetEnabled(true);
    SetGrip(1);
    SetCastPose(m_RecallPose);
    StartRunlet(ContinueToHand());
}

Runlet AbilityThrowingAxe::ContinueToHand() {
    const bool isFemale = AgentOwner()->Settings() && AgentOwner()->Settings()->Sex() == Sex::Female;
    PlaySound(GetRandomElement(isFemale ? axeReturnFemaleClips : axeReturnMaleClips), true);
    // An axe farther off than 50 metres is first brought to that distance in its own direction,
    // which limits the wait: one 120 metres away starts its return from 50.
    if (Distance(axe->Position(), Owner()->Position()) > 50)
        axe->SetPosition(Owner()->Position() + (axe->Position() - rightHandTransform->Position()).Unit() * 50);
    FacePoint(axe->Position());
    SetHeroControlled(false);
    // The speed starts at 25 metres a second and grows by 10 each second, so 50 metres take about
    // 1.5 s.
    for (float speed = 25; axe;) {
        const float deltaTime = Time::Delta();
        const Vector3 from = axe->Position(), hand = rightHandTransform->Position();
        const float distance = Distance(from, hand);
        speed += 10 * deltaTime;
        // The axe heads for a point one metre to the right of the hand and turns to the hand
        // itself within 1.5 metres. That point lies inside the limit, so the switch is bound to
        // happen.
        const Vector3 to = MoveTowards(from, distance > 1.5f ? hand + Owner()->Right() : hand, speed * deltaTime);
        axe->SetPosition(to);
        // Swept, because a kinematic axe gets no contacts with people on their feet.
        std::array<RayHit, 16> hits;
        const int count =
            Physics::CastSphere(hits, from, 0.35f, (to - from).Unit(), Distance(from, to),
                                {.layers = LayerMasks::TargetsOfProjectiles, .hitsTriggers = false, .without = axe});
        for (const RayHit& hit : std::span(hits).first(count)) Strike(hit.collider);
        if (distance > 5) {
            axe->Rotate({500 * deltaTime, 0, 0});
        } else {
            // Over the last 5 metres the spin gives way to a gradual turn into the resting pose,
            // and the flight ends within 0.1 metres of the hand.
            const Vector3 settled = Owner()->EulerAngles() + axeRotationToHero * Vector3{-1, 1, -1};
            axe->SetRotation(SlerpUnclamped(axe->Rotation(), Quaternion::Euler(settled), deltaTime * 8));
            if (Distance(to, hand) < 0.1f) break;
        }
        co_await EndOfFrame();
    }
    SetHeroControlled(true);
    co_await NextFrame();
    axeWay = AxeWay::None;
    bAxeWayInProgress = false;
    SetGrip(0);
    SetCastPose(0);
    SetActiveSafe(axe, false);
}

void AbilityThrowingAxe::CollisionHit(const Contact& collision) {
    if (IsRunning()) Strike(collision.collider); // an axe at rest hurts nobody
}

void AbilityThrowingAxe::Strike(const Ref<Collider>& collider) {
    if (!collider || collider->Sceneling()->Layer() == Layers::Player || collider->Sceneling()->IsChildOf(Owner()))
        return;
    const auto object = collider->Owner();
    const Vector3 push = (object->Position() - Owner()->Position()).Unit();
    // Any obstacle ends the outward flight, even one without health such as a wall. A returning
    // axe passes through what it strikes.
    if (axeWay == AxeWay::Target) targetReached = true;
    const Struck struck = Identify(collider);
    // A body with several colliders, or one met by sweeps in successive frames, is damaged only
    // the first time; `Fell` below still runs for each strike.
    if (const auto& health = struck.health; health && hitContainer.AddUnique(health)) {
        // A share of the victim's full health. With a modifier of 0.5 and 200 health, a person
        // loses 130, a vehicle 100 and a boss 10; the boss test comes first, so a boss gets no
        // bonus for being a person.
        const float share = GetDamageModifier() * (health->IsBoss ? 0.1f : struck.agent ? 1.3f : 1);
        Hurt(struck.object, health->MaxHealth() * share, DamageTypes::Punch);
        if (struck.vehicle && health->Dead()) KickOutDriver(struck.vehicle);
        if (struck.agent && !health->IsBoss) Fling(struck.object);
    }
    Fell(object, push);
}

// The driver of a destroyed vehicle loses a fifth of the plain share: with a modifier of 0.5 and
// 100 health, that is 10. He is recorded as hit, so the same flight does not damage him again.
void AbilityThrowingAxe::KickOutDriver(const Ref<VehicleComponents>& vehicle) {
    const auto health = HealthOf(ThrowOutDriver(vehicle));
    if (health && hitContainer.AddUnique(health))
        Hurt(health->Sceneling(), health->MaxHealth() * GetDamageModifier() / 5, DamageTypes::Punch);
}

void AbilityThrowingAxe::Fling(const Ref<engine::Sceneling>& human) {
    const auto agent = human->FindComponent<HumanAgent>();
    if (!agent || !agent->IsSpawned()) return;
    // Flattened before it is scaled to unit length, so a height difference neither tilts nor
    // weakens the throw.
    const Vector3 away = (PositionOf(human) - Owner()->Position()).Flat().Unit();
    KnockDown(agent, Random::Range(2.0f, 10.0f));
    const GravityTargetPtr target = GravityTarget::Create(TargetType::Human, human, sounds);
    if (!target->KillSounds().IsEmpty()) target->ImpactSounds = target->KillSounds();
    target->Lift(0.2f);
    target->Fall(2);
    target->Throw(bHitToPlayerVector ? -away : away, 1.5f);
    // Kept so that `DeactiveGravityTargets` can release people still in the air when the power
    // ends.
    gravityTargets.Add(target);
}

}
