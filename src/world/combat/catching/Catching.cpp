/*
 * Lets the hero seize what is in front of him: a person in the right hand, a vehicle or prop over
 * the head, or a club in both hands. Searches in front of him pick the target and leave the points
 * where his hands touch it. Catching then sets the grip, schedules the holding phase and starts a
 * runlet that attaches the target to a fresh holder. The runlet spreads its work over frames and
 * switches physics off before the pick-up phase begins. The grip chosen at the start decides the
 * path through all later steps.
 */
#include "engine/animation/Animator.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "world/abilities/effects/DeformationHit.h"
#include "world/characters/PlayerAgent.h"
#include "world/characters/damage/Health.h"
#include "world/characters/ragdoll/RagdollHelper.h"
#include "world/combat/catching/ThrowFightController.h"
#include "world/hits/Hits.h"
#include "world/props/BreakableItem.h"
#include "world/props/DormantProp.h"
#include "world/vehicles/Drivers.h"

namespace App {

using engine::Physics, engine::Quaternion, engine::RayHit, engine::Ref, engine::Vector3;

constexpr float ArmsReach = 1;                           ///< metres
constexpr float HandPickUpTime = 0.4f, LiftTime = 1.05f; ///< seconds until it is held
// Capped at the health that is left: someone with 40 loses 5, someone with 3 loses 3.
constexpr float GrabDamage = 5;

namespace {

enum class CatchKind { Nothing, Enemy, Bicycle, Vehicle, Breakable };

// A bicycle fits both grips. The right hand reaches for its rider; without one, the bicycle itself
// can still go over the head.
struct Catchable {
    Ref<engine::Sceneling> object;
    CatchKind kind = CatchKind::Nothing;

    bool FitsRightHand() const {
        return kind == CatchKind::Enemy || kind == CatchKind::Bicycle ||
               (object && (object->Tag() == Tags::Gyroboard || object->Tag() == Tags::Skateboard));
    }
    bool FitsOverHead() const {
        return kind == CatchKind::Vehicle || kind == CatchKind::Bicycle || kind == CatchKind::Breakable;
    }
};

Catchable Classify(const Ref<engine::Collider>& hit) {
    // The vehicle test comes first, so a collider that belongs to a vehicle is classified as that
    // vehicle, whatever else it carries. Props are recognised last, by the collider that was hit.
    // Anything else gives an empty object of kind Nothing.
    const Struck struck = Identify(hit);
    if (struck.vehicle)
        return {struck.object, struck.object->Tag() == Tags::Bicycle || struck.vehicle->type == VehicleType::Bike
                                   ? CatchKind::Bicycle
                                   : CatchKind::Vehicle};
    if (struck.object && struck.object->Tag() == Tags::Enemy) return {struck.object, CatchKind::Enemy};
    const bool isProp = hit->FindComponent<BreakableItem>() || DormantProp::Of(hit);
    return isProp ? Catchable{hit->Sceneling(), CatchKind::Breakable} : Catchable{};
}

/// Its own, or that of the prop which takes its place.
Ref<Grip> GripOf(const Ref<engine::Collider>& hit) {
    const auto dormant = DormantProp::Of(hit);
    return dormant ? dormant->Falling()->FindComponent<Grip>() : hit->FindComponent<Grip>();
}

}

// --- Searching

std::span<const RayHit> ThrowFightController::SweepAhead(float radius) const {
    // One buffer serves all sweeps, so a returned span is valid only until the next sweep. Finish
    // with it, or copy from it, before searching again. Hits beyond the twentieth are not
    // reported.
    static std::array<RayHit, 20> hits;
    const auto hero = player->Sceneling();
    const int count = Physics::CastSphere(hits, hero->Position(), radius, hero->Forward(), ArmsReach,
                                          {.layers = layerMaskAll, .hitsTriggers = false, .without = hero});
    return std::span(hits).first(size_t(count));
}

Ref<engine::Sceneling> ThrowFightController::getObjectOnlyRightHandGrip() {
    for (const RayHit& hit : SweepAhead(1)) {
        const Catchable found = Classify(hit.collider);
        if (!found.FitsRightHand()) continue;
        Ref<engine::Sceneling> candidate = found.object;
        // What is caught from a vehicle is its rider. One without a rider is passed over, and the
        // sweep goes on to the next hit.
        if (candidate->FindComponent<VehicleComponents>()) {
            const auto rider = candidate->FindInChildren<Agent>();
            if (!rider) continue;
            candidate = rider->Sceneling();
        }
        rightHandTouchPoint = hit.point;
        // Just one hand touches here, so the left point is reset instead of keeping that of an
        // earlier search.
        leftHandTouchPoint = {};
        return candidate;
    }
    return {};
}

Ref<engine::Sceneling> ThrowFightController::getObjectOverHeadGrip() {
    const auto hero = player->Sceneling();
    // Feels for the object with both hands at three heights and takes the first at which both rays
    // meet the same one.
    for (const float height : {-0.5f, 0.5f, 0.0f}) {
        const auto feel = [&](float side) {
            // The ray starts at gripHeightToPlayer above the hero's position. Subtracting that
            // offset here aims it at a point one unit ahead of him, shifted by height and, to
            // either side, by handsGrip.
            const Vector3 direction =
                hero->Forward() + Vector3::Up * height + hero->Right() * (side * handsGrip) - gripHeightToPlayer;
            return Physics::CastRay(hero->Position() + gripHeightToPlayer, direction.Unit(), ArmsReach,
                                    {.layers = layerMaskAll, .hitsTriggers = false, .without = hero});
        };
        const RayHit left = feel(-1), right = feel(1);
        if (!left || !right) continue;
        const Catchable found = Classify(left.collider);
        // Compares the classified objects, not the colliders, so two different parts of one
        // vehicle still count as the same thing.
        if (!found.FitsOverHead() || found.object != Classify(right.collider).object) continue;
        leftHandTouchPoint = left.point;
        rightHandTouchPoint = right.point;
        return found.object;
    }
    // Fallback for objects with a grip of their own, which a narrow sweep can find even if the two
    // rays miss.
    for (const RayHit& hit : SweepAhead(0.5f)) {
        const auto grip = hit.collider->FindInParents<Grip>();
        if (!grip || grip->gripType != GripType::OverHead) continue;
        // Equal points tell SetPositionToHandPoints that there is no edge to line up with, so the
        // hero stays where he is.
        leftHandTouchPoint = rightHandTouchPoint = hit.collider->Sceneling()->Position();
        return grip->Sceneling();
    }
    return {};
}

Ref<engine::Sceneling> ThrowFightController::getObjectBothHandsGrip() const {
    for (const RayHit& hit : SweepAhead(0.2f))
        if (const auto grip = GripOf(hit.collider); grip && grip->gripType == GripType::BothHands)
            return hit.collider->Sceneling();
    return {};
}

bool ThrowFightController::isPossibleToCatchThrowingObject() {
    // Both searches overwrite the touch points. CatchThrowingObject therefore searches again
    // instead of relying on what a check left behind.
    const auto inHand = getObjectOnlyRightHandGrip();
    const auto overHead = getObjectOverHeadGrip();
    return !m_IsLettingGo && IsHeroInAcceptableState() && IsTargetInAcceptableState(overHead ? overHead : inHand);
}

bool ThrowFightController::isPossibleToCatchFightingObject() {
    return !m_IsLettingGo && getObjectBothHandsGrip() && IsHeroInAcceptableState();
}

// --- Catching

void ThrowFightController::CatchThrowingObject() {
    FindBones();
    // The right hand has priority; the search over the head runs just when it finds nobody, and
    // then sets the touch points that the lift needs.
    if (const auto person = getObjectOnlyRightHandGrip()) {
        SetGrip(GripType::RightHand);
        Schedule(HandPickUpTime, &ThrowFightController::ObjectHoldPhase);
        if (const auto agent = person->FindComponent<Agent>())
            agent->Health()->ApplyDamageFromPlayer(std::min(agent->Health()->GetCurrentHealthNumeric(), GrabDamage),
                                                   DamageTypes::Punch);
        m_Sequence = StartRunlet(CatchObject(person));
    } else if (const auto object = getObjectOverHeadGrip()) {
        SetGrip(GripType::OverHead);
        // Must precede CatchObject, which notes the hero's rotation as the initial one.
        SetPositionToHandPoints();
        Schedule(LiftTime, &ThrowFightController::ObjectHoldPhase);
        m_Sequence = StartRunlet(CatchObject(object));
    }
}

void ThrowFightController::CatchFightingObject() {
    FindBones();
    const auto object = getObjectBothHandsGrip();
    if (!object) return;
    SetGrip(GripType::BothHands);
    Schedule(HandPickUpTime, &ThrowFightController::ObjectHoldPhase);
    m_Sequence = StartRunlet(CatchObject(object));
    // Started after CatchObject, because it reads m_ObjectInHands, which CatchObject sets before
    // its first wait.
    StartRunlet(DisplaySmokeAndPlayTakeSound(object->Position()));
}

void ThrowFightController::SetPositionToHandPoints() {
    constexpr float Gap = 0.35f; // metres from the hero to what he lifts
    if (leftHandTouchPoint == rightHandTouchPoint) return;
    Vector3 middle = (leftHandTouchPoint + rightHandTouchPoint) / 2;
    middle.y = player->Position().y;
    // The cross product is horizontal and points from the hero into the object. With the left hand
    // at (-0.5, 1, 1) and the right at (0.5, 1, 1) the difference is (-1, 0, 0) and the normal (0,
    // 0, 1), so he stands at z = 1 - 0.35 = 0.65. If one point is right above the other, the
    // normal is zero and he is not moved.
    const Vector3 normal = Cross(Vector3::Up, (leftHandTouchPoint - rightHandTouchPoint).Flat()).Unit();
    if (normal != Vector3::Zero) player->Sceneling()->SetPose(middle - normal * Gap, Quaternion::Look(normal));
}

engine::Runlet ThrowFightController::CatchObject(Ref<engine::Sceneling> toCatch) {
    // A dormant prop is woken first, so that all later steps work on the object that replaces it.
    // The parameter is a copy, which also lets it outlive the caller across the waits.
    if (const auto dormant = DormantProp::Of(toCatch)) toCatch = dormant->Wake()->Sceneling();
    ragdollTargetHelper = {};
    hipsTarget = {};
    objectHolder = engine::Sceneling::Create("Holder");
    m_ObjectInHands = toCatch;
    m_Hold = BodyHold(toCatch, [this] { ThrowDisabled(); });
    m_Hold.BlockDespawn();
    iniPlayerRotation = player->Sceneling()->Rotation();
    if (grip_tmp == GripType::BothHands) {
        TakeInBothHands();
    } else {
        // The holder sits midway between the hands, so the object will be carried from where it is
        // touched.
        if (grip_tmp == GripType::OverHead) objectHolder->SetPosition((leftHandTouchPoint + rightHandTouchPoint) / 2);
        // In the right-hand case this receives the rider, not the vehicle: KickDriver searches
        // upwards from him and throws him off before he is seized a frame later.
        KickDriver(toCatch);
        co_await engine::NextFrame();
        if (grip_tmp == GripType::RightHand)
            TakeInRightHand();
        else
            TakeOverHead();
    }
    co_await engine::NextFrame();
    // For the right hand this is the second call, as TakeInRightHand has already made one.
    SwitchPhysicsOff();
    SetPhase(Phase::PickUp);
}

void ThrowFightController::KickDriver(const Ref<engine::Sceneling>& vehicle) const {
    if (const auto driver = ThrowOutDriver(vehicle->FindInParents<VehicleComponents>()))
        SetAggression(driver->Sceneling());
}

void ThrowFightController::TakeInRightHand() {
    const auto person = m_ObjectInHands;
    const auto human = person->FindComponent<HumanAgent>();
    const auto animator = person->FindComponent<engine::Animator>();
    const auto health = person->FindComponent<Health>();
    hipsTarget = animator ? animator->Bone(engine::HumanBone::Hips) : nullptr;
    ragdollTargetHelper = human && human->RagdollInteractor() ? human->RagdollHelper() : nullptr;
    // Read before the ragdoll or the kill below can change it, since the sound further down
    // depends on how the person was when seized.
    const bool isAlive = health && !health->Dead();
    if (ragdollTargetHelper) {
        ragdollTargetHelper->SetRagdolled(true);
        m_Hold.BlockStandUp();
    } else if (isAlive) {
        // Someone without a ragdoll cannot go limp in the hand, so he is killed instead. A person
        // who is already dead is left as he is.
        health->Kill({}, DamageTypes::None, 0);
    }
    if (isAlive) PlayRandomSound(takeBody);
    // Going limp or dying may have ended the hold, so it is tested again before anything is
    // attached.
    if (!m_Hold) return;
    objectHolder->SetParent(rightHandHero, false);
    objectHolder->SetPosition((hipsTarget ? hipsTarget : person)->Position());
    // A ragdoll is not put under the holder; SwitchPhysicsOff makes its hips kinematic instead.
    if (!ragdollTargetHelper) m_Hold.SetParent(objectHolder);
    SwitchPhysicsOff(); // at once: it already moves with the hand
}

void ThrowFightController::TakeOverHead() {
    const auto object = m_ObjectInHands;
    const Vector3 heading = player->Sceneling()->EulerAngles();
    // An object with its own overhead grip keeps its pose and brings its offsets. Others get the
    // hero's rotation and the default offsets. Both rotations are added to his heading in Euler
    // angles.
    if (const auto grip = object->FindComponent<Grip>(); grip && grip->gripType == GripType::OverHead) {
        objectHolder->SetPose(object->Position(), object->Rotation());
        currentOverHeadToSpineRotation = heading + grip->localRotation;
        currentOverHeadToSpinePosition = grip->localPosition;
    } else {
        objectHolder->SetRotation(player->Sceneling()->Rotation());
        currentOverHeadToSpineRotation = heading + defaultOverHeadToSpineRotation;
        currentOverHeadToSpinePosition = defaultOverHeadToSpinePosition;
    }
    object->SetStatic(false);
    m_Hold.SetParent(objectHolder);
    GravityTarget::Create(TargetType::Vehicle, object, sounds); // creating it stalls the engine
    m_Glass.Apply(object, glass);
    PlayRandomSound(takeUpToHead);
}

void ThrowFightController::TakeInBothHands() {
    const auto club = m_ObjectInHands;
    actualObjectAttackHits = 0;
    objectHolder->SetPosition(rightHandHeroOver->Position());
    objectHolder->SetParent(rightHandHeroOver);
    // A point one metre from the club towards the hero: with the club 3 metres ahead of him, it
    // lies 2 metres ahead. Its height is then set to his.
    objectToCatchPosition = club->Position() - (club->Position() - player->Position()).Unit();
    objectToCatchPosition.y = player->Position().y;
    club->FindOrAdd<DeformationHit>();
    if (const auto tree = club->FindComponent<BreakableTree>())
        tree->Destroy(); // it would burst into leaves at the first blow
    club->SetStatic(false);
    club->FindOrAdd<engine::Body>(); // or its colliders would become the hero's
}

void ThrowFightController::SwitchPhysicsOff() {
    // Callers come here after waits, during which the hold may have ended.
    if (!m_Hold) return;
    if (hipsTarget)
        m_Hold.SetKinematic(hipsTarget->FindComponent<engine::Body>(), true); // the limbs dangle from it
    else
        m_Hold.MakeKinematic();
    if (grip_tmp == GripType::BothHands) {
        engine::List<Ref<engine::Collider>> colliders;
        m_ObjectInHands->FindAllInChildren(colliders);
        // Triggers keep their layer; just the solid colliders are moved.
        for (const auto& collider : colliders)
            if (!collider->IsTrigger())
                collider->Sceneling()->SetLayer(Layers::HeliAreaCollider); // which passes through the hero
    }
    m_Hold.DisableColliders();
}

engine::Runlet ThrowFightController::DisplaySmokeAndPlayTakeSound(Vector3 position) {
    constexpr float Seconds = 2.5f;
    const auto grip = m_ObjectInHands->FindComponent<Grip>();
    // The object's own sound wins over the general one, and it plays even when there are no smoke
    // particles.
    PlayRandomSound(grip && !grip->takeSound.IsEmpty() ? grip->takeSound : rippedOff);
    if (!smokeParticles) co_return;
    smokeParticles->SetPosition(position);
    smokeParticles->SetActive(true);
    co_await engine::Seconds(Seconds);
    smokeParticles->SetActive(false);
}

}
