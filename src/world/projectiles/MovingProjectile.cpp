/*
 * Moves projectiles in physics steps. A step first sweeps a sphere over the distance about to be
 * flown, blanks the hits that do not count, and then either moves the shot or passes the rest to
 * `ProcessHit`. `Move` flies straight or with gravity and calls hooks before and after; the guided
 * kind uses the first to turn its nose, so the new direction already counts in the same move.
 * State of a flight is cleared in `OnResetToDefault`, so that a reused projectile starts afresh.
 */
#include "world/projectiles/MovingProjectile.h"
#include "engine/animation/Skeleton.h"
#include "engine/loop/Time.h"
#include "engine/math/Random.h"
#include "engine/physics/Collider.h"
#include "foundation/settings/catalogues/WeaponSettings.h"
#include "foundation/util/physics/PhysicsUtils.h"
#include "world/characters/Agent.h"
#include "world/characters/damage/HitZone.h"
#include "world/characters/ragdoll/RagdollHelper.h"
#include "world/hits/Hits.h"

ENGINE_DESCRIBE(App::MovingProjectile) {
    ENGINE_FIELD(m_IgnoreDespawnOnHit);
    ENGINE_FIELD(m_SphereCastRadius);
    ENGINE_FIELD(m_ApplyGravity);
    ENGINE_FIELD(m_ApplyGravityAt);
    ENGINE_FIELD(m_ApplyRadialMovement);
    ENGINE_FIELD(m_ObjectToRotate);
    ENGINE_FIELD(m_RandomDirection);
    ENGINE_FIELD(m_Radius);
    ENGINE_FIELD(m_FullRadiusTime);
    ENGINE_FIELD(m_AnimationDuration);
    ENGINE_FIELD(m_ApplyRandomOffset);
}

ENGINE_DESCRIBE(App::GuidedProjectile) {
    ENGINE_FIELD(m_StartGuidingDistance);
    ENGINE_FIELD(m_TurnSpeed);
    ENGINE_FIELD(m_MinDistance);
}

namespace App {

using engine::HumanBone, engine::Physics, engine::Random, engine::RayHit, engine::Ref, engine::Vector3;

void MovingProjectile::OnSpawn() {
    if (m_ApplyGravity) {
        // A range of 200 metres and a share of 0.25 give 50 metres of straight flight before it
        // starts to drop.
        m_ApplyGravityDistance = m_WeaponSettings->m_Range * m_ApplyGravityAt;
        m_Velocity = Forward() * m_WeaponSettings->m_ProjectileSpeed;
    }
    if (m_ApplyRadialMovement && m_RandomDirection) m_RadialMovementDirection = Random::Value() < 0.5f ? 1 : -1;
    if (m_ApplyRandomOffset) m_Offset = Random::Value();
}

void MovingProjectile::OnResetToDefault() {
    // Left set, it would make `OnPhysicsStep` return at once, and a reused shot would hang in the
    // air.
    m_IsDone = false;
    m_LayerMask = {};
    m_Velocity = {};
    m_RadialMovementDirection = 1;
    m_ApplyGravityDistance = m_ElapsedTime = m_Offset = 0;
}

// A shot without an agent as owner may hit anyone.
bool MovingProjectile::IsValidTarget(const Ref<IHitZoneOwner>& owner) const {
    return !m_AgentOwner || owner != m_AgentOwner;
}

void MovingProjectile::OnHit(const RayHit& hit) {
    if (m_IgnoreDespawnOnHit) return;
    // Set before `Despawn`, so that the current step and later ones leave the shot at the point of
    // impact.
    m_IsDone = true;
    SetPosition(hit.point);
    Despawn();
}

void MovingProjectile::OnPhysicsStep(float step) {
    if (!IsSpawned() || m_IsDone) return;
    m_ElapsedTime += step;
    // A falling shot is faster than it started: the sweep covers the whole move, or it would skip thin ground.
    const float speed = std::max(m_WeaponSettings->m_ProjectileSpeed, m_Velocity.Length());
    // This buffer is shared, so its entries count only until `ClearHitList` below. At 100 metres a
    // second and a step of 0.02 seconds the sweep is 2 metres long.
    const auto hits = PhysicsUtils::HitList.Span();
    const int count =
        Physics::CastSphere(hits, Position(), m_SphereCastRadius, m_ApplyGravity ? m_Velocity.Unit() : Forward(),
                            step * speed, {.layers = m_LayerMask, .hitsTriggers = false});
    if (count == 0 || !DropOwnHits(hits.first(count))) return Move(step);

    // `ProcessHit` may end the life of this projectile. The reference tells afterwards whether its
    // members may still be read.
    const engine::LifeRef<MovingProjectile> flight(this);
    ProcessHit(hits, count);
    PhysicsUtils::ClearHitList();
    // A shot that flies through its targets makes its move here, since the early return above was
    // not taken.
    if (flight && m_IgnoreDespawnOnHit && !m_IsDone) Move(step);
}

bool MovingProjectile::DropOwnHits(std::span<RayHit> hits) const {
    const auto own = SparedBy(m_Owner);
    bool isAnyLeft = false;
    for (RayHit& hit : hits) {
        // A hit on the shooter's own zone does nothing, and would hold the shot in place step after step.
        const auto zone = hit.collider->FindComponent<HitZone>();
        // Blanked entries keep their places, so `ProcessHit` still gets the full count and meets
        // empty hits among the others. The zone test applies even when `m_ignoreOwner` is off.
        if ((m_ignoreOwner && own && hit.object->IsChildOf(own)) || (zone && !IsValidTarget(zone->Owner())))
            hit = {};
        else
            isAnyLeft = true;
    }
    return isAnyLeft;
}

void MovingProjectile::Move(float deltaTime) {
    OnMoveStart(deltaTime);
    if (m_ApplyGravity) {
        // Velocity changes before position, so the pull shows in the same step. With 9.81 metres
        // per second squared, a step of 0.02 seconds adds about 0.2 metres a second downwards.
        if (m_CurrentDistance > m_ApplyGravityDistance) m_Velocity += Physics::Gravity() * deltaTime;
        SetPosition(Position() + m_Velocity * deltaTime);
    } else {
        SetPosition(Position() + Forward() * (m_WeaponSettings->m_ProjectileSpeed * deltaTime));
        if (m_ApplyRadialMovement && m_ObjectToRotate) PlaceCirclingChild();
    }
    OnMoved(deltaTime);
}

void MovingProjectile::PlaceCirclingChild() {
    // The circle widens from nothing: with 0.1 metres and 0.5 seconds it has 0.05 metres after
    // 0.25 seconds. A time of 0 avoids the division and keeps a tenth of the radius throughout.
    const float radius = m_Radius * (m_FullRadiusTime > 0 ? engine::Clamp01(m_ElapsedTime / m_FullRadiusTime) : 0.1f);
    // The angle follows the global clock, so shots with equal settings circle in step unless a
    // random offset of up to 1 radian sets them apart.
    const double angle = engine::Time::Now() * m_RadialMovementDirection * m_AnimationDuration + m_Offset;
    m_ObjectToRotate->SetLocalPosition(
        {radius * float(std::cos(angle)), radius * float(std::sin(angle)), m_ObjectToRotate->LocalPosition().z});
}

// Guided

void GuidedProjectile::Spawn(Vector3 targetPos, Vector3 position, Vector3 forward, float range,
                             const Ref<engine::Sceneling>& owner, bool isPlayer,
                             const Ref<WeaponSettingsItem>& weaponSettings, engine::LayerMask layerMask) {
    // Only the point is set; with `m_Target` empty, `OnMoveStart` does not overwrite it.
    m_TargetPos = targetPos;
    Spawn(position, forward, range, owner, isPlayer, weaponSettings, layerMask);
}

void GuidedProjectile::Spawn(const Ref<IAttackableObject>& target, Vector3 position, Vector3 forward, float range,
                             const Ref<engine::Sceneling>& owner, bool isPlayer,
                             const Ref<WeaponSettingsItem>& weaponSettings, engine::LayerMask layerMask) {
    Spawn(position, forward, range, owner, isPlayer, weaponSettings, layerMask);
    SetTarget(target);
}

// For an agent the first bone found becomes the target, in the order chest, upper chest, hips. An
// agent without a `RagdollHelper` leaves the previous target in place.
void GuidedProjectile::SetTarget(const Ref<IAttackableObject>& target) {
    const auto agent = target.As<Agent>();
    if (!agent) {
        m_Target = target ? target->Sceneling() : nullptr;
        return;
    }
    const auto ragdoll = agent->GetAgentComponent<RagdollHelper>();
    if (!ragdoll) return;
    for (const HumanBone bone : {HumanBone::Chest, HumanBone::UpperChest, HumanBone::Hips})
        if ((m_Target = ragdoll->GetBoneTransform(bone))) break;
}

void GuidedProjectile::OnResetToDefault() {
    MovingProjectile::OnResetToDefault();
    // A reused projectile would otherwise steer towards the target of its last flight.
    m_Target = {};
    m_TargetPos.reset();
}

void GuidedProjectile::OnMoveStart(float deltaTime) {
    constexpr float MinAlignment = 0.1f;                  // cosine: about 84 degrees off the nose
    if (m_Target && !m_Target->IsActive()) m_Target = {}; // back in its pool: keep to where it was last
    // Copied in each step while the target is active, so the last known point remains to steer by
    // once it is gone.
    if (m_Target) m_TargetPos = m_Target->Position();
    if (!m_TargetPos || m_CurrentDistance < m_StartGuidingDistance) return;

    const Vector3 toTarget = *m_TargetPos - Position(), direction = toTarget.Unit();
    const float alignment = Dot(direction, Forward());
    // A target beside or behind the shot is given up for this step: it flies straight on and does
    // not circle back.
    if (alignment < MinAlignment) return;
    // The turn is faster the further the target lies off the nose. At 60 degrees the alignment is
    // 0.5, giving 7.5 radians a second, or about 8.6 degrees in 0.02 seconds; nearly straight
    // ahead the minimum of 1 radian a second applies.
    const float radians = std::max(m_TurnSpeed.Min, (1 - alignment) * m_TurnSpeed.Max) * deltaTime;
    // Close in, a limited turn could carry the shot around the target, so the nose is set straight
    // at it.
    Sceneling()->SetForward(toTarget.Length() < m_MinDistance
                                ? direction
                                : RotateTowards(Forward(), direction, radians * engine::ToDegrees));
}

}
