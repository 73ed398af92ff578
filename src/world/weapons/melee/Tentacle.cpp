/*
 * Drives tentacles that strike at nearby victims while the owner attacks. Two repeating calls
 * prepare the work: `SetTargetsInRadius` refreshes the victims and `SetAttackMatrix` rolls which
 * tentacles strike next. `OnUpdate` combines both with the pause timer and moves the IK targets,
 * either out through `Strike` or back to rest. `IKTargets`, `targetsInitialPos` and
 * `attackIKMatrix` share one index for each tentacle, so their sizes have to agree.
 */
#include "world/weapons/melee/Tentacle.h"
#include "engine/core/Describe.h"
#include "engine/loop/Time.h"
#include "engine/math/Math.h"
#include "engine/math/Random.h"
#include "engine/physics/Collider.h"
#include "foundation/app/WhoIs.h"
#include "foundation/input/InputModeProvider.h"
#include "world/characters/Agent.h"
#include "world/characters/damage/Health.h"
#include "world/combat/melee/MeleeWeaponController.h"
#include "world/hits/Hits.h"
#include "world/player/PlayerAnimatorHandler.h"

ENGINE_DESCRIBE(App::Tentacle) {
    ENGINE_FIELD(attackTimeMin);
    ENGINE_FIELD(attackTimeMax);
    ENGINE_FIELD(animators);
    ENGINE_FIELD(IKTargets);
}
ENGINE_DESCRIBE(App::TentaclesWeapon) { ENGINE_FIELD(m_Colliders); }

namespace App {

using engine::Random;
using engine::Ref;
using engine::Vector3;

namespace {

constexpr size_t MaxTentacleVictims = 4;
constexpr float TentacleStrikeChance = 0.35f;
constexpr float TentacleReach = 2;    ///< metres in front of the owner
constexpr float TentacleSpeed = 0.5f; ///< m/s at which a target drifts back

}

std::string Tentacle::GetGunName() const {
    return InputModeProvider::IsMobilePlatform() ? KnockDownWeapon::GetGunName() : std::string();
}

void Tentacle::OnWeaponAssigned(const Ref<Agent>& owner) {
    KnockDownWeapon::OnWeaponAssigned(owner);
    // Kept for `OnObjectEnabled`, which hangs the weapon on the hips bone. If the object is
    // enabled before an owner is assigned, that step is skipped.
    playerAnimatorHandler = owner->GetAgentComponent<PlayerAnimatorHandler>();
}

void Tentacle::OnObjectEnabled() {
    if (AgentOwner() && playerAnimatorHandler && playerAnimatorHandler->Animator()) {
        Sceneling()->SetParent(playerAnimatorHandler->Animator()->Bone(engine::HumanBone::Hips), false);
        Sceneling()->SetLocalPosition({});
        Sceneling()->SetLocalEulerAngles({0, 0, 90});
    }
    attackIKMatrix = engine::List<bool>(IKTargets.size());
    targetsInitialPos.Clear();
    for (const SceneRef& target : IKTargets) targetsInitialPos.Add(target->LocalPosition());
    for (int i = 0; i < animators.Count(); ++i) animators[i]->SetInteger("Position", i);
    m_SearchCall = CallRepeating(0.1f, 1, [this] { SetTargetsInRadius(); });
    m_RollCall = CallRepeating(1, 0.1f, [this] { SetAttackMatrix(); });
}

void Tentacle::OnObjectDisabled() {
    // Restores the rest pose, because the next enabling records whatever positions it finds. A
    // strike cut short would otherwise become the new rest pose.
    for (int i = 0; i < targetsInitialPos.Count(); ++i)
        if (IKTargets[i]) IKTargets[i]->SetLocalPosition(targetsInitialPos[i]);
    m_SearchCall.Cancel();
    m_RollCall.Cancel();
}

void Tentacle::SetTargetsInRadius() {
    targets.Clear();
    if (!AgentOwner()) return;
    std::array<ColliderRef, 64> colliders;
    // With a `maxDistance` of 8 the search radius is 4, and at most 64 colliders are taken. The
    // later distance test measures to the object's own position, which can lie farther off than
    // the collider that was found.
    const int count = engine::Physics::FindInSphere(colliders, Position(), maxDistance * 0.5f,
                                                    {.layers = targetMask, .hitsTriggers = false, .without = Owner()});
    const WhoIsMasks& masks = WhoIs::Masks();
    Ref<Health> dead;
    for (const ColliderRef& collider : std::span(colliders).first(count)) {
        // Vehicles are tried first; the human masks are consulted in turn until one of them yields
        // an object.
        const SceneRef vehicle = WhoIs::Resolve(collider, masks.AllVehicles()).sceneling;
        SceneRef object = vehicle;
        for (const WhoIsMask* humans : {&masks.AllHumans(), &masks.AllRagdollableHumans(), &masks.Boss()})
            if (!object) object = WhoIs::Resolve(collider, *humans).sceneling;
        const auto health = object ? object->FindComponent<Health>() : nullptr;
        if (!health) continue;
        // A dead body is merely a fallback for when nobody alive is in reach, and the last one
        // found is kept. Destroyed vehicles do not qualify.
        if (health->Dead() && !vehicle) dead = health;
        // One victim may own several of the colliders, hence the unique insertion; otherwise he
        // could fill all four places.
        if (!health->Dead() && targets.size() < MaxTentacleVictims &&
            Distance(object->Position(), Position()) <= maxDistance)
            targets.AddUnique(health);
    }
    if (targets.IsEmpty() && dead) targets.Add(dead);
}

bool Tentacle::IsAttacking() const {
    return meleeWeaponController && meleeWeaponController->IsInAttackState() && !targets.IsEmpty();
}

// With a pause of 0.8 s after a strike at 10.0, a share of 1 is reached after 10.8 and a share of
// 0.5 after 10.4.
bool Tentacle::HasPaused(float share) const {
    return engine::Time::PhysicsNow() > attackLastTime + attackOffTime * share;
}

void Tentacle::SetAttackMatrix() {
    // The choice is frozen during the pause of a running attack. An empty matrix has to leave
    // here, since the loop below could never find a striking tentacle in it and would not end.
    if (attackIKMatrix.IsEmpty() || (IsAttacking() && !HasPaused(1))) return;
    // Rolls again until at least one tentacle strikes. With three tentacles, 0.65³ or about 27% of
    // the rolls come out empty and are repeated.
    do {
        for (bool& strikes : attackIKMatrix) strikes = Random::Value() < TentacleStrikeChance;
    } while (!attackIKMatrix.Contains(true));
}

void Tentacle::OnSwing() { attackOffTime = Random::Range(attackTimeMin, attackTimeMax); }

void Tentacle::OnUpdate(float deltaTime) {
    // Victims can vanish between two searches. They must go before `IsAttacking` is asked, because
    // it vouches for a non-empty list, on which the index `Count() - 1` below relies.
    targets.RemoveAll([](const Ref<Health>& victim) { return !victim; });
    const bool canStrike = IsAttacking() && HasPaused(1);
    int strikes = 0;
    for (int i = 0; i < attackIKMatrix.Count(); ++i) {
        // Victims are handed out in order and the last one takes the surplus: three striking
        // tentacles and two victims give the indexes 0, 1, 1. The others drift home once half the
        // pause is over.
        if (canStrike && attackIKMatrix[i])
            Strike(i, targets[std::min(strikes++, targets.Count() - 1)], deltaTime);
        else if (HasPaused(0.5f))
            IKTargets[i]->SetLocalPosition(
                MoveTowards(IKTargets[i]->LocalPosition(), targetsInitialPos[i], TentacleSpeed * deltaTime));
    }
    // Set after the loop, so that a strike does not stop the tentacles behind it from drifting
    // back in the same frame.
    if (strikes > 0) attackLastTime = engine::Time::PhysicsNow();
}

void Tentacle::Strike(int tentacle, const Ref<Health>& victim, float deltaTime) {
    engine::Sceneling& wielder = *Owner();
    const Vector3 angles = wielder.EulerAngles();
    // Only the yaw turns towards the victim; pitch and roll are kept. With several strikes in a
    // frame, the wielder ends up facing the last victim.
    wielder.SetEulerAngles(
        {angles.x,
         engine::Quaternion::Look(meleeWeaponController->GetTargetPosition(victim->Sceneling()) - wielder.Position())
             .EulerAngles()
             .y,
         angles.z});
    engine::Sceneling& target = *IKTargets[tentacle];
    // The IK target jumps to full reach at once. The move that follows shifts it by at most 0.5 ×
    // `deltaTime`, which is 0.01 for a step of 0.02 s.
    target.SetPosition(wielder.Position() + wielder.Forward() * TentacleReach);
    target.SetLocalPosition(MoveTowards(
        target.LocalPosition(), targetsInitialPos[tentacle] + wielder.Forward() * TentacleReach - wielder.Right(),
        TentacleSpeed * deltaTime));
    playRandomSound(swingSounds);
}

void Tentacle::OnTrigger(const ColliderRef& other, const ColliderRef& weapon) {
    Batter(other, Position());
    Smash(other, weapon);
}

TentaclesWeapon::TentaclesWeapon() {
    maxDistance = 7;
    animationCountBaseAttack = animationCountExtraAttack = 0;
    weaponRigidBodyForce = 0;
}

}
