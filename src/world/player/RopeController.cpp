/*
 * Shoots a rope at a hit point and either pulls the hero there or pulls the thing he hit to him.
 * Run stores the hit and lets Catch choose the direction, which is kept as one of two flags in the
 * animator handler. OnPhysicsStep then sets velocities and turns the body, while Control moves the
 * line, detects arrival, cancelling or getting stuck, and tells its caller whether he has reached
 * a wall to climb. Endings go through Stop, except on despawning.
 */
#include "world/player/RopeController.h"
#include "engine/audio/AudioSource.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "engine/effects/Line.h"
#include "engine/math/Random.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "foundation/app/Layers.h"
#include "foundation/app/WhoIs.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/records/AttributeData.h"
#include "world/ai/TargetsManager.h"
#include "world/characters/AgentExtensions.h"
#include "world/characters/EnemyAgent.h"
#include "world/characters/PlayerAgent.h"
#include "world/characters/damage/Health.h"
#include "world/characters/ragdoll/RagdollHelper.h"
#include "world/characters/ragdoll/RigidbodyExt.h"
#include "world/player/CharacterRotator.h"
#include "world/player/FlyController.h"
#include "world/player/GravitySuspension.h"
#include "world/player/PlayerAnimatorHandler.h"
#include "world/player/RopePullCurve.h"
#include "world/player/SwimController.h"
#include "world/vehicles/Drivers.h"
#include "world/vehicles/cars/CarStopper.h"
#include "world/weapons/VirtualTarget.h"

ENGINE_DESCRIBE(App::RopePullCurve) { ENGINE_FIELD(humanCurve); }
ENGINE_DESCRIBE(App::RopeController) {
    ENGINE_FIELD(maxTargetDistance);
    ENGINE_FIELD(pullHumanSpeed);
    ENGINE_FIELD(pullStreetVehicleSpeed);
    ENGINE_FIELD(rotationSpeed);
    ENGINE_FIELD(pullCurve);
    ENGINE_FIELD(ropeAudioSource);
    ENGINE_FIELD(ropeClips);
    ENGINE_FIELD(ropeOuterPosition);
    ENGINE_FIELD(headPosition);
    ENGINE_FIELD(bodyCenter);
    ENGINE_FIELD(agent);
}

namespace App {

using engine::Quaternion;
using engine::Random;
using engine::Ref;
using engine::Vector3;

constexpr float FarVehicle = 30;                                  ///< metres from which he is pulled
constexpr float StartSpeed = 20, TopSpeed = 50, LandingSpeed = 8; ///< metres a second
constexpr float LetGoSpeed = 3;                                   ///< metres a second
constexpr float LongestStuck = 0.6f;                              ///< seconds
constexpr float LiesAtLeast = 2;                                  ///< seconds
constexpr float LandingDistance = 7;                              ///< metres
constexpr float WallGap = 0.05f, OtherGap = 0.25f;                ///< metres between his head and where it lands
constexpr float FloorAbove = 0.85f, WallBelow = 0.3f;             ///< upward part of a normal

void RopeController::OnInitialize(const Ref<Agent>& owner) {
    m_Player = owner.As<PlayerAgent>();
    m_Rigidbody = owner->Rigidbody();
    animatorHandler = m_Player->PlayerAnimatorHandler();
    characterRotator = m_Player->CharacterRotator();
    m_Line = FindComponent<engine::Line>();
    // One end is at his hand, the other at the target.
    m_Line->SetPointCount(2);
    m_Line->SetEnabled(false);
}

// The flags in the animator handler are the only record of a running pull; the first test keeps
// that handler from being used before it is set.
bool RopeController::Running() const {
    return isInitialized && (animatorHandler->PullToRope() || animatorHandler->PullRope());
}
float RopeController::GetPullSpeedModifier() const {
    return AgentExtensions::GetAttributeValuePercentual(agent, AttributeType::RopeMovementSpeed);
}

bool RopeController::TryFindTargetPosition(engine::RayHit& target) const {
    const auto& aim = gameplayDirector->VirtualTarget();
    if (!aim) return false;
    target = aim->Hit();
    // The attribute is a fraction: 0.5 makes the reach one and a half times maxTargetDistance.
    const float reach =
        maxTargetDistance * (1 + AgentExtensions::GetAttributeValuePercentual(agent, AttributeType::RopeMaxRange));
    // What he aimed at may have gone since.
    return aim->Hitting && target.collider && Distance(target.point, Sceneling()->Position()) < reach;
}

// --- Beginning

void RopeController::Run(const engine::RayHit& target) {
    // Nothing has been changed yet when this refuses a target.
    if (!isInitialized || !isSpawned || !target || WhoIs::Compare(target.collider, WhoIs::Masks().BlockRope())) return;
    hit = target;
    // Both ends are placed before the line is shown, so it never appears where the last pull left
    // it.
    m_Line->SetPoint(0, ropeOuterPosition->Position());
    m_Line->SetPoint(1, hit.point);
    // Refused for a human who can't be pulled; the line is still hidden and no flag is set.
    if (!Catch(hit.collider)) return;

    m_Rigidbody->SetVelocity({});
    m_Line->SetEnabled(true);
    const Vector3 way = hit.point - Sceneling()->Position();
    // A target straight above or below gives no heading, so he keeps the one he has.
    if (way.Flat().Unit() != Vector3::Zero) Sceneling()->SetRotation(Quaternion::Look(way.Flat()));
    animatorHandler->SetRoll(false);
    characterRotator->Interrupt();
    // Larger than any real distance, so the first one measured counts as progress and starts the
    // stuck timer.
    m_Nearest = engine::Physics::Endless;
    // Catch has set this flag if he is the one who moves.
    if (animatorHandler->PullToRope()) PullHimself();
    if (ropeAudioSource && !ropeClips.IsEmpty())
        ropeAudioSource->PlayOneShot(ropeClips[Random::Range(0, ropeClips.Count())]);
    // Remembered so that Control can make one splash as he leaves the water.
    wasInWater = m_Player->SwimController() && m_Player->SwimController()->Runnable();
}

void RopeController::PullHimself() {
    if (m_Player->FlyController()) m_Player->FlyController()->Stop();
    // Has to be matched by an End, which both Stop and OnDespawned call.
    GravitySuspension::Begin(*this);
    t = 0;
    landPosition = {};
    pullToRopeSpeed = StartSpeed;
    m_StuckTimer.Run(LongestStuck);
    rotationDelayTimer.Run(0.1f);
    // The angle from straight up serves as pitch: 0 for a target overhead keeps him upright, 90
    // for a level one lays him flat. The yaw is the one Run has just given him.
    const float pitch = Angle(Vector3::Up, hit.point - Sceneling()->Position());
    Turn(Quaternion::Euler(pitch, Sceneling()->EulerAngles().y, 0), bodyCenter); // head first
}

// Only notes the request, replacing any earlier one; OnPhysicsStep does the turning bit by bit.
void RopeController::Turn(Quaternion rotation, const Ref<engine::Sceneling>& pivot) {
    targetRotation = rotation;
    rotationPoint = pivot;
    FixingRotation = true;
}

// Decides who moves. False means that the rope doesn't hold and nothing has started.
bool RopeController::Catch(const Ref<engine::Collider>& collider) {
    WhoIsResult caught = WhoIs::Resolve(collider, WhoIs::Masks().PullableByRope());
    // An enemy attached to a vehicle counts as that vehicle, so that PullVehicle can deal with him
    // as its driver.
    if (caught.Compare(WhoIs::Entities().RagdollableEnemy) && caught.transform->Parent())
        if (const WhoIsResult root = WhoIs::ResolveSceneling(caught.transform->Root(), WhoIs::Masks().AllVehicles());
            !root.IsEmpty())
            caught = root;

    const Ref<VehicleComponents> vehicle =
        caught.IsEmpty() ? Ref<VehicleComponents>() : caught.transform->FindComponent<VehicleComponents>();
    const bool isFar = caught.Compare(WhoIs::Entities().Vehicle) &&
                       Distance(caught.transform->Position(), Sceneling()->Position()) > FarVehicle;
    // With nothing to pull, a vehicle more than 30 metres away or a tank, the hero himself goes to
    // the hit point.
    if (caught.IsEmpty() || isFar || (vehicle && vehicle->type == VehicleType::Tank)) {
        animatorHandler->SetPullToRope(true);
        return true;
    }
    // Cleared because PullHuman may succeed without finding hips, and a bone from an earlier pull
    // must not remain.
    pullingBoneTransform = {};
    if (vehicle)
        PullVehicle(vehicle);
    else if (!PullHuman(caught.transform))
        return false;
    // Read only now, since PullVehicle may have exchanged the vehicle for its driver's hips.
    pullingBoneRigidbody =
        pullingBoneTransform ? pullingBoneTransform->FindComponent<engine::Body>() : Ref<engine::Body>();
    animatorHandler->SetPullRope(true);
    return true;
}

bool RopeController::PullHuman(const Ref<engine::Sceneling>& human) {
    const auto enemy = human->FindComponent<EnemyAgent>();
    const auto ragdoll = human->FindComponent<RagdollHelper>();
    // Tested before anything is changed, so a refused human stays as he was.
    if (!ragdoll || (enemy && enemy->IsProtectedByQuest())) return false;
    ragdoll->SetRagdolled(true);
    pullingBoneTransform = ragdoll->hipsBone;
    pullRopeSpeed = pullHumanSpeed;
    // HitGap needs the bone. He lies for the time of the way plus a second, but at least 2: 40
    // metres at a speed of 10 give 5 seconds, 5 metres give 1.5 and so 2.
    if (pullingBoneTransform) {
        pullRopeStopDistance = pullCurve ? pullCurve->GetHumanStopDistance(HitGap()) : 0;
        // From far away he would get up on his way.
        AgentExtensions::SetRagdollStandUpTimer(human->FindComponent<Agent>(),
                                                std::max(LiesAtLeast, HitGap() / pullRopeSpeed + 1));
    } else {
        engine::Log::Error("Object [{0}] - Hips Bone transform is NULL! This should NOT happen!", human->Name());
    }
    if (const auto health = human->FindComponent<Health>())
        health->ApplyDamage(5, DamageTypes::Punch, Sceneling(), {}, 0);
    // True even without hips; Control then finds no bone and ends the pull.
    return true;
}

void RopeController::PullVehicle(const Ref<VehicleComponents>& vehicle) {
    // PullHuman below replaces target, speed and stop distance if the driver is pulled instead.
    pullingBoneTransform = vehicle->Sceneling();
    pullRopeStopDistance = 5;
    pullRopeSpeed = pullStreetVehicleSpeed;
    const bool isStreet = vehicle->IsStreetVehicle();
    // The driver has to be out before the vehicle is moved; the result tells whether there was
    // one.
    const Ref<AbstractVehicleDriver> driver = vehicle->KickOffCurrentDriver(vehicle->type == VehicleType::Car, false);
    if (isStreet && vehicle->streetVehicleModesHelper) vehicle->streetVehicleModesHelper->SetFreeState();
    if (driver) {
        if (const auto enemy = driver->Owner().As<EnemyAgent>(); enemy && !isStreet && enemy->TargetsManager())
            enemy->TargetsManager()->SetAggression(owner, AggressionType::MeleeAttack, 0);
        // From these the rope takes the rider and leaves the vehicle behind, so neither the throw
        // nor the spin below happens.
        if (isStreet || vehicle->type == VehicleType::Bike) {
            PullHuman(driver->Owner()->Sceneling());
            return;
        }
    }
    // Other vehicles get a single throw, whereas street ones are drawn in steadily by
    // OnPhysicsStep and only get a spin here.
    if (!isStreet)
        Fling(vehicle);
    else if (vehicle->type != VehicleType::Bicycle && vehicle->Rigidbody())
        vehicle->Rigidbody()->SetAngularVelocity(
            {float(Random::Range(0, 3000)), float(Random::Range(0, 3000)), float(Random::Range(0, 3000))});
}

/// Throws it towards him.
void RopeController::Fling(const Ref<VehicleComponents>& vehicle) {
    // While this runs, OnPhysicsStep doesn't pull and Control ignores being stuck; once it is
    // done, Control ends the pull.
    fakePullTimer.Run(0.7f);
    if (const auto stopper = vehicle->FindComponent<CarStopper>()) stopper->Paralyze();
    const Ref<engine::Body> body = vehicle->Rigidbody();
    if (!body) return;
    const Vector3 toHero = (Sceneling()->Position() - vehicle->Position()).Unit();
    // The farther away, the flatter the throw: 15 metres give 0.5, halfway between up and towards
    // him, while 3 metres give 0.1, raised to 0.2 and so mostly up. The blend is shorter than a
    // unit vector, so for a level direction 0.5 yields about 9 metres a second, not 13.
    body->SetVelocity(engine::LerpUnclamped(Vector3::Up, toHero, engine::Clamp(HitGap() / FarVehicle, 0.2f, 0.8f)) *
                      13);
    // A bike spins about the vertical only, either way round.
    if (vehicle->type == VehicleType::Bike)
        body->SetAngularVelocity({0, float(Random::Range(300, 1000)) * (Random::Range(0, 2) ? 1 : -1), 0});
    else
        body->SetAngularVelocity(
            {float(Random::Range(300, 900)), float(Random::Range(300, 900)), float(Random::Range(300, 900))});
}

/// Metres from his hand to the target.
float RopeController::HitGap() const {
    // Requires pullingBoneTransform; each caller makes sure of it first.
    return Distance(pullingBoneTransform->Position(), ropeOuterPosition->Position());
}

// --- On the way

void RopeController::OnPhysicsStep(float step) {
    if (!isSpawned) return;
    // Comes before the test for a running pull, because he still has to turn upright or to the
    // wall after Stop.
    if (FixingRotation && !rotationDelayTimer.InProgress()) {
        // Upright, wherever he turns.
        if (!Running() && rotationPoint == bodyCenter)
            targetRotation = Quaternion::Euler(0, m_Rigidbody->Rotation().EulerAngles().y, 0);
        const Quaternion turned = RotateTowards(m_Rigidbody->Rotation(), targetRotation, rotationSpeed * step);
        // Within one degree the turn counts as finished, and the line below sets the exact target.
        FixingRotation = Angle(turned, targetRotation) > 1;
        RigidbodyExt::TurnAbout(m_Rigidbody, FixingRotation ? turned : targetRotation, rotationPoint);
    }
    if (!Running()) return;
    if (!m_Player->IsAlive()) Stop();
    // Zero means that there is no landing point, so Control sees no arrival until Fly has computed
    // one.
    landPosition = {};
    if (animatorHandler->PullToRopeState().RunningNowOrNext())
        Fly(step);
    else if (animatorHandler->PullRopeState().RunningNowOrNext() && !fakePullTimer.InProgress() &&
             pullingBoneRigidbody) {
        // Set anew in each step, so the pull follows his hand and overrides gravity and friction.
        pullingBoneRigidbody->SetVelocity((ropeOuterPosition->Position() - pullingBoneTransform->Position()).Unit() *
                                          pullRopeSpeed);
        WatchProgress(HitGap());
    }
}

static bool IsClimbable(const engine::RayHit& hit) { return hit.object && hit.object->Layer() == Layers::Climbable; }

/// His leading point.
Vector3 RopeController::Tip() const {
    // Lies as far beyond his head as Fly keeps the landing point from the surface.
    return headPosition->Position() + headPosition->Up() * (IsClimbable(hit) ? WallGap : OtherGap);
}

void RopeController::Fly(float step) {
    const float gap = IsClimbable(hit) ? WallGap : OtherGap;
    // Stops short of the surface along the line from his head, so that the head doesn't end up
    // inside it.
    landPosition = hit.point - (hit.point - headPosition->Position()).Unit() * gap;
    // On a floor the gap is also added upwards, since a flat approach would leave him too low.
    if (hit.normal.y > FloorAbove) landPosition.y += gap;
    const Vector3 way = landPosition - Tip();
    distance = way.Length();
    // A flight that begins within 7 metres stays at landing speed throughout, as t remains 0.
    // Longer ones never come here again once t has grown.
    if (distance < LandingDistance && distance > 0.1f && t == 0) {
        pullToRopeSpeed = LandingSpeed;
    } else if (distance > 0) {
        // Slows him more the closer he gets. With 14 metres left and a step of 0.02, t grows by
        // 0.01, which takes the speed from 50 to 49.58 if there is no modifier.
        t += step * LandingDistance / distance;
        pullToRopeSpeed = engine::Lerp(TopSpeed * (1 + GetPullSpeedModifier()), LandingSpeed, t);
    }
    if (pullToRopeSpeed > 35) particleDir = hit.point;
    // The cap keeps him from overshooting within one step: 0.1 metres at a step of 0.02 allow 5
    // metres a second.
    m_Rigidbody->SetVelocity(FindWay(way.Unit()) * std::min(pullToRopeSpeed, distance / step));
    WatchProgress(distance);
}

/// He may hang on an edge, and so may whom he pulls.
void RopeController::WatchProgress(float left) {
    // Only a gain of 0.1 metres over the nearest distance so far restarts the timer. Jitter
    // doesn't count, but slow gains add up because m_Nearest stays put meanwhile.
    if (left > m_Nearest - 0.1f) return;
    m_Nearest = left;
    m_StuckTimer.Run(LongestStuck);
}

/// Up and over an edge in between: the camera sees more than he does.
Vector3 RopeController::FindWay(Vector3 direction) const {
    // The last metre is flown straight, or the target's own surface would be taken for an edge.
    if (distance <= 1) return direction;
    // Looks 1.5 metres ahead at most and ends a metre before the target: with 2 metres left it
    // checks only 1.
    const engine::RayHit edge =
        engine::Physics::CastSphere(bodyCenter->Position(), 0.25f, direction, std::min(distance - 1, 1.5f),
                                    {.layers = LayerMasks::Obstacles, .hitsTriggers = false, .without = Sceneling()});
    // Up along the obstacle's surface, which at a vertical wall is straight up.
    return edge ? ProjectOnPlane(Vector3::Up, edge.normal).Unit() : direction;
}

/// He turns upright about his head, and on a balcony his legs would end up in its floor.
static void RiseOverFloor(engine::Sceneling& hero, const engine::RayHit& wall) {
    constexpr float Length = 1.9f, Gap = 0.3f; // metres from his head to his feet, and to the wall
    // Starts beside the wall at the height of the hit, because straight down from the hit itself
    // it would run along the wall.
    const engine::RayHit floor =
        engine::Physics::CastRay(wall.point + wall.normal.Flat().Unit() * Gap, Vector3::Down, Length,
                                 {.layers = LayerMasks::Obstacles, .hitsTriggers = false});
    // A floor 1.2 metres below the hit lifts him by the missing 0.7.
    if (floor && floor.normal.y > FloorAbove)
        hero.SetPosition(hero.Position() + Vector3::Up * (Length - floor.distance));
}

RopeResult RopeController::Control(bool ropePressed, bool isClimbingAllowed) {
    // Stop asks for a turn upright, which would fight the ragdoll, so that request is dropped as
    // well.
    if (AgentExtensions::IsRagdolled(m_Player)) {
        Stop();
        FixingRotation = false;
        return {};
    }
    if (!Running()) return {};
    // Until the animation plays, a press doesn't cancel, so the one that shot the rope can't end
    // it.
    const bool isPlaying = animatorHandler->PullToRopeState().Running() || animatorHandler->PullRopeState().Running();
    if (ropePressed && isPlaying) {
        Stop();
        return {};
    }
    m_Line->SetPoint(0, ropeOuterPosition->Position());
    if (animatorHandler->PullRope()) {
        const bool isStuck = m_StuckTimer.Done() && !fakePullTimer.Running();
        // The bone is tested first because HitGap needs it. A pull also ends here when it
        // succeeds, that is, within the stop distance.
        if (!pullingBoneTransform || fakePullTimer.Done() || isStuck || HitGap() < pullRopeStopDistance)
            Stop();
        else
            m_Line->SetPoint(1, pullingBoneTransform->Position());
        return {};
    }
    const bool hasArrived = landPosition != Vector3::Zero && Distance(Tip(), landPosition) < 0.5f;
    // He is still on his way; getting stuck falls through and ends the flight like an arrival, but
    // without a wall or a roll.
    if (!hasArrived && !m_StuckTimer.Done()) {
        if (wasInWater && m_Player->SwimController()) m_Player->SwimController()->WaterSplash();
        wasInWater = false;
        return {};
    }
    // A climbable surface that slopes too much doesn't count: its normal must point up by less
    // than 0.3.
    const bool isWall = hasArrived && isClimbingAllowed && IsClimbable(hit) && hit.normal.y < WallBelow;
    const RopeResult result{isWall, hit};
    // He rolls only on a real arrival, and not under water.
    if (!isWall)
        animatorHandler->SetRoll(hasArrived &&
                                 !(m_Player->SwimController() && m_Player->SwimController()->IsUnderwater()));
    // Has to come before the turn to the wall, since Stop requests a turn upright that would
    // replace it.
    Stop();
    if (isWall) {
        // Lifted first, so that the turn about his head has room for his legs.
        RiseOverFloor(*m_Player->Component::Sceneling(), hit);
        // Turning about the head keeps it at the wall. This pivot also exempts the turn from the
        // upright rule in OnPhysicsStep.
        Turn(Quaternion::Look((-hit.normal).Flat()), headPosition);
    }
    return result;
}

void RopeController::Stop() {
    // Makes repeated calls harmless, such as one from OnPhysicsStep followed by one from Control.
    if (!Running()) return;
    // Must be read before the flags are cleared below.
    if (animatorHandler->PullToRope()) {
        // The empty rotation is only a placeholder: once the flags are down, OnPhysicsStep puts an
        // upright one with his current yaw in its place.
        Turn({}, bodyCenter);
        m_Rigidbody->SetVelocity({});
    }
    animatorHandler->SetPullToRope(false);
    animatorHandler->SetPullRope(false);
    m_Line->SetEnabled(false);
    // Called for both kinds of pull, though only PullHimself begins it.
    GravitySuspension::End(*this);
    pullToRopeSpeed = 0;
    // Looks upwards from the hips for the ragdoll, so it has to happen before the bone is cleared.
    if (const auto human = pullingBoneTransform ? pullingBoneTransform->FindInParents<RagdollHelper>() : nullptr)
        human->SetRagdollVelocity((Sceneling()->Position() - pullingBoneTransform->Position()).Unit() *
                                  LetGoSpeed); // drops at his feet
    pullingBoneTransform = {};
    pullingBoneRigidbody = {};
    // A timer left run out would make Control end the next pull at once.
    fakePullTimer.Stop();
    m_StuckTimer.Stop();
}

/// His animator has forgotten by now that he hangs on it, so it is too late to stop.
void RopeController::OnDespawned() {
    // Stop would return early once the flags are gone, so what must not outlast him is undone
    // directly.
    GravitySuspension::End(*this);
    m_Line->SetEnabled(false);
    FixingRotation = false;
}

}
