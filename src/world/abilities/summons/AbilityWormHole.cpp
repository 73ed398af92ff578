/*
 * Runs a hole that moves over the ground, pulls bodies towards its centre and swallows those that
 * touch it. Two repeating searches choose the enemy to chase and the bodies to pull, while
 * `OnUpdate` moves, resizes and empties the hole. A victim is first in `pullHoleTargets`, moves to
 * `targetsToDone` when `CollisionHit` reports contact, and is disposed of once it has sunk deep
 * enough. A body can also go straight to the second list on touch. Both lists own `BodyHold`
 * objects, and whether they are empty decides if the hole chases, rests or may close.
 */
#include "world/abilities/summons/AbilityWormHole.h"

#include "engine/core/Describe.h"
#include "engine/math/Random.h"
#include "engine/navigation/NavAgent.h"
#include "engine/navigation/NavObstacle.h"
#include "engine/physics/Physics.h"
#include "foundation/app/Tags.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/records/AttributeData.h"
#include "foundation/settings/catalogues/ChallengeSettings.h"
#include "foundation/util/extensions/CustomVelmoExtensions.h"
#include "world/abilities/effects/PowerDetectors.h"
#include "world/abilities/gravity/AbilityGravityBase.h"
#include "world/characters/AgentExtensions.h"
#include "world/characters/PlayerAgent.h"
#include "world/characters/TargetingManager.h"
#include "world/characters/damage/Health.h"
#include "world/hits/Hits.h"
#include "world/jobs/garbage/ContainerParameters.h"
#include "world/player/PlayerAnimatorHandler.h"
#include "world/population/SmartPooler.h"
#include "world/props/BreakableItem.h"
#include "world/props/DormantProp.h"
#include "world/vehicles/VehicleComponents.h"

ENGINE_DESCRIBE(App::AbilityWormHole) {
    ENGINE_FIELD(hole);
    ENGINE_FIELD(holeDetection);
    ENGINE_FIELD(holeDefaultScale);
    ENGINE_FIELD(maxDistanceToTarget);
    ENGINE_FIELD(maxAxisSize);
}

namespace App {

using engine::Body, engine::Lerp, engine::NavAgent, engine::NavObstacle, engine::Quaternion, engine::Random,
    engine::Ref, engine::Time, engine::Vector3;

void AbilityWormHole::OnInitialized() {
    Ability::OnInitialized();
    holeDetection->CollisionHit = {this, &AbilityWormHole::CollisionHit};
    holeTargetScale = holeDefaultScale;
}

// The aimed point must be within `maxDistanceToTarget` of the owner and within 0.1 of his height.
// A point 10 away but 0.5 higher, such as a ledge, is refused.
bool AbilityWormHole::CanActivate() {
    if (!PlayerOwner()->PlayerAnimatorHandler()->OnGround() || !AimHit()) return false;
    const Vector3 offset = AimHit().point - Owner()->Position();
    return offset.Length() <= maxDistanceToTarget && std::abs(offset.y) <= 0.1f && Ability::CanActivate();
}

float AbilityWormHole::GetHoleTimeDeactivation() const {
    // The attribute can lengthen the time but not bring it under ten seconds: 7 gives 10, and 14
    // gives 14.
    return std::max(Attribute(AttributeType::WormHoleTimeAction), 10.0f);
}

void AbilityWormHole::OnActivated(Vector3 point) {
    wormHoleTimeAction = Time::PhysicsNow() + GetHoleTimeDeactivation();
    HoleInitialization(point);
    m_ChaseSearch = CallRepeating(0.5f, 0.5f, [this] { SetTargetToPursuite(); });
    m_PullSearch = CallRepeating(0.75f, 0.75f, [this] { SetPullTargets(); });
    Ability::OnActivated(point);
}

void AbilityWormHole::HoleInitialization(Vector3 point) {
    holeTargetScale = holeDefaultScale;
    // Gives people near the opening hole a moment before the chase begins, between 0.75 and 1.5
    // seconds.
    holeBlockTime = Time::PhysicsNow() + Random::Range(0.75f, 1.5f);
    yPosition = point.y + 0.1f;
    hole->SetLocalScale(holeDefaultScale);
    hole->SetPosition(point);
    hole->SetActive(true);
}

void AbilityWormHole::OnUpdate(float deltaTime) {
    PlayCastAnimation();
    // Holds whose object is gone are dropped first, because the tests below take an empty list to
    // mean that the hole has nothing to do.
    for (auto* holds : {&pullHoleTargets, &targetsToDone})
        std::erase_if(*holds, [](const BodyHold& hold) { return !hold; });
    ClearHoleTarget();
    // The hole chases while it has no victims at all. As soon as something is pulled or sinking it
    // stays where it is, so that it does not run away from its own victims.
    if (pullHoleTargets.empty() && targetsToDone.empty() && holeTarget && Time::PhysicsNow() > holeBlockTime)
        PursuiteTarget(deltaTime);
    else
        HoleResting(deltaTime);
    hole->Rotate({0, 150 * deltaTime, 0}, false);
    HoleExpansion(deltaTime);
    PullTargetsIntoHole(deltaTime);
    // An index rather than an iterator, so that the loop stays valid if something called from
    // `Sink` adds to the list.
    for (size_t i = 0; i < targetsToDone.size(); ++i)
        if (const Object object = targetsToDone[i].Target()) Sink(object, deltaTime);
    DespawnDoneObjects(false);
    // The time limit alone does not close the hole: it waits until the last swallowed object has
    // been disposed of. Bodies that are still being pulled do not delay it.
    if (targetsToDone.empty() && Time::PhysicsNow() > wormHoleTimeAction) Deactivate();
}

void AbilityWormHole::OnDeactivated() { DeactivateHole(); }

void AbilityWormHole::OnOwnerDied() {
    Deactivate(true); // or it would go on unseen after the respawn
    Ability::OnOwnerDied();
}

void AbilityWormHole::DeactivateHole() {
    // Whatever is still sinking is disposed of at any depth, so nothing stays behind half
    // swallowed when the hole disappears.
    DespawnDoneObjects(true);
    SetActiveSafe(hole, false);
    pullHoleTargets.clear();
    m_ChaseSearch.Cancel();
    m_PullSearch.Cancel();
    holeTarget = {};
}

void AbilityWormHole::SetTargetToPursuite() {
    // A current target is kept even when a nearer enemy turns up. `ClearHoleTarget` has to drop it
    // before another is chosen.
    if (holeTarget) return;
    for (const Object& candidate : TargetingManager::NearestByTags({Tags::Vehicle, Tags::Enemy}, hole->Position())) {
        const auto health = HealthOf(candidate);
        if (candidate->Layer() != Layers::Enemy || !health || health->Dead() || !health->IsEnabled()) continue;
        // The range is measured from the owner here, but from the hole in `ClearHoleTarget`. The
        // height test leaves out enemies three or more above or below the hole, for instance on a
        // roof.
        if (Distance(candidate->Position(), Owner()->Position()) >= maxDistanceToTarget ||
            std::abs(candidate->Position().y - hole->Position().y) >= 3)
            continue;
        holeTarget = candidate;
        return SetholeSizeByAddedTarget(candidate);
    }
}

// Drops a target that became inactive, got too far from the hole, or died while nothing was
// sinking. The caller can then use `holeTarget` without further tests.
void AbilityWormHole::ClearHoleTarget() {
    if (!holeTarget) return;
    const bool hasDied = targetsToDone.empty() && HealthOf(holeTarget)->Dead();
    if (!holeTarget->IsActive() || Distance(holeTarget->Position(), hole->Position()) > maxDistanceToTarget || hasDied)
        holeTarget = {};
}

void AbilityWormHole::PursuiteTarget(float deltaTime) {
    // The speed climbs gradually towards 3, covering roughly two thirds of the gap in three
    // seconds. It is a rate and not metres per second: at 1.5 and a frame of 0.02 seconds the hole
    // covers 3% of the remaining way.
    holeMovingSpeed = Lerp(holeMovingSpeed, 3, deltaTime / 3);
    hole->SetPosition(
        Lerp(hole->Position(), PositionOf(holeTarget).Flat() + Vector3::Up * yPosition, holeMovingSpeed * deltaTime));
}

void AbilityWormHole::HoleResting(float deltaTime) {
    // Makes the next chase start slowly again instead of at the speed reached in the last one.
    holeMovingSpeed = 0;
    hole->SetPosition(Lerp(hole->Position(), hole->Position().Flat() + Vector3::Up * yPosition, 2 * deltaTime));
}

void AbilityWormHole::HoleExpansion(float deltaTime) {
    // The hole breathes between 0.8 and 1.2 times its target scale. With a target width of 3 it
    // swings between 2.4 and 3.6, and turns round once it is within 0.05 of the goal, since easing
    // would not quite reach it.
    const Vector3 goal = holeTargetScale * (!bHoleIsGrowing ? 0.8f : maxAxisSize > 0 ? 1.2f : 0);
    hole->SetLocalScale(LerpUnclamped(hole->LocalScale(), goal, 2 * deltaTime));
    if (Distance(hole->LocalScale(), goal) <= 0.05f) bHoleIsGrowing = !bHoleIsGrowing;
}

// The longest box side, but at least the default width. An object without a box counts as being as
// wide as the hole is now.
float AbilityWormHole::getMaxAxisSizeOfTarget(const Object& object) const {
    const auto side = LongestBoxSide(object);
    return side ? std::max(*side, holeDefaultScale.x) : hole->LocalScale().x;
}

Vector3 AbilityWormHole::getHoleSizeByTarget(const Object& object) const {
    if (!LongestBoxSide(object)) return holeDefaultScale;
    // With the default values, a side of 4 gives a width of 6, a side of 2 is raised to 3 and
    // gives 4.5, and a side of 20 is cut to 12 and gives 18.
    const float size = std::min(getMaxAxisSizeOfTarget(object), maxAxisSize) * 1.5f;
    return {size, 0.0015f, size};
}

void AbilityWormHole::SetholeSizeByAddedTarget(const Object& object) {
    // The width only goes up while something is sinking, so a small victim does not shrink the
    // hole around a large one. With nothing sinking it starts again from the default.
    if (targetsToDone.empty()) holeTargetScale = holeDefaultScale;
    const Vector3 size = getHoleSizeByTarget(object);
    if (size.x <= holeTargetScale.x) return;
    holeTargetScale = size;
    bHoleIsGrowing = true;
}

namespace {

bool IsHeldIn(const std::vector<BodyHold>& holds, const Ref<engine::Sceneling>& object) {
    return std::ranges::any_of(holds, [&](const BodyHold& hold) { return hold.Target() == object; });
}

}

bool AbilityWormHole::bDoesEnemyDriveVehicle(const Object& object) {
    return object->Layer() == Layers::Enemy && object->FindInParents<VehicleComponents>();
}

// A null object counts as out of reach, which lets `SetPullTargets` drop holds on vanished objects
// with the same test. The reach follows the current width: at 2.4 it is 1.8, at 3.6 it is 2.7.
bool AbilityWormHole::isTargetInEffectivePullDistance(const Object& object) const {
    return object && Distance(PositionOf(object), hole->Position()) < getEfficientPullDistance();
}

void AbilityWormHole::SetPullTargets() {
    DormantProp::WakeAll(hole->Position(), getEfficientPullDistance());
    for (const Object& object : TargetingManager::NearestByTags(
             {Tags::Vehicle, Tags::Enemy, Tags::Breakable, Tags::DestroyableVegetation}, hole->Position())) {
        if (!object) continue; // broken by an earlier one
        if (bDoesEnemyDriveVehicle(object)) break;
        const bool isNew = !IsHeldIn(pullHoleTargets, object) && !IsHeldIn(targetsToDone, object);
        // Leaves out what is already pulled or swallowed, what has no body of its own, and what
        // the owner is attached to, such as a vehicle he sits in.
        if (isNew && object->FindComponent<Body>() && isTargetInEffectivePullDistance(object) &&
            !Owner()->IsChildOf(object))
            StartPulling(object);
    }
    std::erase_if(pullHoleTargets,
                  [this](const BodyHold& hold) { return !isTargetInEffectivePullDistance(hold.Target()); });
}

void AbilityWormHole::StartPulling(const Object& object) {
    // The ragdoll comes first, as the push goes to limp hips. The push grows with the distance:
    // from 2 metres away it is 500.
    const Vector3 toHole = hole->Position() - object->Position();
    if (const auto agent = object->FindComponent<Agent>(); agent && object->Layer() == Layers::Enemy)
        AgentExtensions::SetRagdollState(agent, true);
    if (const auto hips = LimpHipsOf(object)) hips->AddForce(toHole * 250);
    Fell(object, toHole.Unit(), 3);
    // `Fell` can break the object, so it is tested again before a hold is taken on it.
    if (object) pullHoleTargets.push_back(TakeOffNavigation(object));
}

// Returns a hold that the caller must keep for as long as the changes are to last. A cyclist is
// thrown off first.
BodyHold AbilityWormHole::TakeOffNavigation(const Object& object) {
    if (const auto vehicle = object->FindInParents<VehicleComponents>();
        vehicle && vehicle->type == VehicleType::Bicycle)
        vehicle->KickOffCurrentDriver(false, true);
    BodyHold hold(object);
    hold.BlockStandUp();
    if (const auto obstacle = object->FindComponent<NavObstacle>()) hold.SetEnabled(obstacle, false);
    // A ragdoll is off the navigation mesh already, and returns to it when it stands up.
    if (const auto agent = object->FindComponent<NavAgent>(); agent && !LimpHipsOf(object))
        hold.SetEnabled(agent, false);
    return hold;
}

void AbilityWormHole::PullTargetsIntoHole(float deltaTime) {
    // The frame time is itself the step, so bodies are dragged at one metre a second, straight
    // towards the centre.
    for (const BodyHold& hold : pullHoleTargets)
        if (const Object object = hold.Target())
            MoveWhole(object, MoveTowards(PositionOf(object), hole->Position(), deltaTime));
}

// Called by `holeDetection` through the link made in `OnInitialized`. The player, bosses and
// whatever carries the owner are spared, and repeated contacts of a swallowed object are ignored.
void AbilityWormHole::CollisionHit(const Object& object) {
    const auto agent = object->FindInParents<Agent>();
    const bool isSpared =
        Owner()->IsChildOf(object) || (agent && (AgentExtensions::IsPlayer(agent) || agent->Health()->IsBoss));
    if (!IsRunning() || isSpared || IsHeldIn(targetsToDone, object)) return;
    // The old hold goes before a new one is taken, so an object is not held in both lists.
    std::erase_if(pullHoleTargets, [&](const BodyHold& hold) { return hold.Target() == object; });
    if (agent) AgentExtensions::SetRagdollState(agent, true);
    BodyHold hold = TakeOffNavigation(object);
    hold.BlockDespawn().MakeKinematic().DisableColliders();
    // Must come before the object joins the list: with the list still empty, the first victim
    // resets the width to the default.
    SetholeSizeByAddedTarget(object);
    targetsToDone.push_back(std::move(hold));
}

void AbilityWormHole::Sink(const Object& object, float deltaTime) {
    const Vector3 centre = hole->Position();
    Vector3 position = PositionOf(object);
    // Slides sideways under the centre at up to 5 metres a second, with the height left alone.
    // Sinking is a separate step further down.
    position = MoveTowards(position, {centre.x, position.y, centre.z}, 5 * deltaTime);
    const float offCentre = (centre - position).Flat().Length();

    // It faces the hole with its front or its back, whichever is nearer, and tips over the rim.
    Quaternion rotation = object->Rotation();
    const Quaternion look = Quaternion::Look(centre - position);
    const Vector3 angles = rotation.EulerAngles();
    // If facing the hole would take a turn of more than 90 degrees, half a turn is added, so the
    // body shows its back instead of spinning round.
    const float yaw = look.EulerAngles().y + (Angle(look, rotation) > 90 ? 180.0f : 0);
    rotation = SlerpUnclamped(rotation, Quaternion::Euler(angles.x, yaw, angles.z), 4 * deltaTime);
    // Once over the hole it looks at a point 1000 below the centre, which is practically straight
    // down, so it dives in headlong.
    if (offCentre < hole->LocalScale().x / 2)
        rotation = Slerp(rotation, Quaternion::Look(centre - position + Vector3::Down * 1000), 5 * deltaTime);
    object->SetRotation(rotation);

    // It sinks at 8 metres a second when its centre is within half its own longest side of the
    // middle. With the default width that is at least 1.5 metres, so a long car starts to sink
    // sooner than a person.
    if (offCentre < getMaxAxisSizeOfTarget(object) / 2) position.y -= 8 * deltaTime;
    MoveWhole(object, position);

    const auto health = HealthOf(object);
    // Nothing is counted until the body is more than 5 from the hole's height. The test for death
    // keeps a victim that died here from being reported again in later frames.
    if (std::abs(position.y - centre.y) <= 5 || !health || health->Dead()) return;
    if (object->Layer() == Layers::Enemy) {
        health->ApplyDamage(health->MaxHealth(), DamageTypes::None, {}, {}, 0);
        ServiceLocator::SendMessage(MessageID::Challenges::AddProgress, this,
                                    ChallengeType::KillPeopleWithWormHoleAbility);
    }
    holeBlockTime = Time::PhysicsNow() + Random::Range(2.0f, 5.0f);
}

// Goes backwards so that erasing does not disturb the entries still to come. Without `all`, an
// object stays until it is more than 10 below the hole; an entry whose object has vanished is just
// erased.
void AbilityWormHole::DespawnDoneObjects(bool all) {
    for (size_t i = targetsToDone.size(); i-- > 0;) {
        const Object object = targetsToDone[i].Target();
        if (object && !all && hole->Position().y - object->Position().y <= 10) continue;
        // The hold was made with `BlockDespawn`, so it is given up before `Dispose` despawns the
        // object.
        targetsToDone.erase(targetsToDone.begin() + ptrdiff_t(i));
        if (object) Dispose(object);
    }
}

// The first matching kind decides. The owner of the hit zones comes before the object itself, so
// touching a part of a car or person removes the whole.
void AbilityWormHole::Dispose(const Object& object) {
    const auto owner = object->FindInParents<IHitZoneOwner>();
    if (const auto agent = owner.As<Agent>()) {
        agent->Health()->Kill(Owner(), DamageTypes::Ability, 0);
        agent->Despawn();
    } else if (const auto vehicle = owner.As<VehicleComponents>()) {
        DespawnVehicle(vehicle);
    } else if (const auto item = owner.As<BreakableItem>()) {
        gameplayDirector->Unregister(item.As<IGameplayObject>());
        item->DestroyByForce({}, 0.5f);
    } else if (object->Tag() == Tags::FragmentableObject || object->Tag() == Tags::FallenVehiclePart) {
        object->SetActive(false);
    } else if (const auto poolable = object->FindComponent<Poolable>()) {
        poolable->Push();
    }
}

void AbilityWormHole::DespawnVehicle(const Ref<VehicleComponents>& vehicle) {
    // The container's lift is ended and its AI point cleared while the vehicle still exists.
    if (const auto container = vehicle->FindInChildren<ContainerParameters>()) { // the load of a garbage truck
        container->EndLif(true);
        container->ClearAIPoint();
    }
    vehicle->Kill();
    vehicle->Despawn();
    ServiceLocator::SendMessage(MessageID::Challenges::AddProgress, this,
                                ChallengeType::DestroyThingsWithWormHoleAbility);
}

}
