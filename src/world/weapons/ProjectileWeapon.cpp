/*
 * Fires projectiles taken from the ProjectileManager, with which the blueprint is registered for
 * as long as the weapon is initialized. Arming works out the scatter for the present owner. Each
 * shot scatters the attack direction and spawns the projectile either guided, towards a target or
 * a point, or straight ahead. A straight shot is first pulled back if something stands between the
 * owner's shoulder and the start of the shot.
 */
#include "world/weapons/ProjectileWeapon.h"
#include "engine/core/Describe.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/render/Camera.h"
#include "foundation/app/Layers.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/settings/catalogues/WeaponSettings.h"
#include "world/characters/Agent.h"
#include "world/characters/AgentExtensions.h"
#include "world/hits/Hits.h"
#include "world/projectiles/MovingProjectile.h"
#include "world/projectiles/ProjectileManager.h"
#include "world/weapons/VirtualTarget.h"

ENGINE_DESCRIBE(App::ProjectileWeapon::Dispersion) {
    ENGINE_FIELD(X);
    ENGINE_FIELD(Y);
    ENGINE_FIELD(Z);
}
ENGINE_DESCRIBE(App::ProjectileWeapon) {
    ENGINE_FIELD(m_ProjectileBlueprintRef);
    ENGINE_FIELD(m_PreCacheProjectiles);
    ENGINE_FIELD(m_DispersionOverride);
    ENGINE_FIELD(m_Guidance);
    ENGINE_FIELD(m_IsMovingTargetTracking);
    ENGINE_FIELD(m_MaxTargetAngle);
    ENGINE_FIELD(m_CheckPhysics);
    ENGINE_FIELD(m_TargetMask);
}
ENGINE_DESCRIBE(App::ExplodableProjectileWeapon) {}

namespace App {

using engine::Ref;
using engine::Vector3;

void ProjectileWeapon::OnInitialize() {
    FirearmWeapon::OnInitialize();
    m_ProjectileManager = GameplayDirector()->GetManager<ProjectileManager>();
    m_TargetingManager = GameplayDirector()->GetManager<TargetingManager>();
    if (m_ProjectileManager) m_ProjectileManager->Register(m_ProjectileBlueprintRef, m_PreCacheProjectiles);
}

void ProjectileWeapon::OnDeinitialize() {
    FirearmWeapon::OnDeinitialize();
    if (m_ProjectileManager) m_ProjectileManager->Unregister(m_ProjectileBlueprintRef);
}

void ProjectileWeapon::OnArm() {
    constexpr float AIDispersion = 4;
    FirearmWeapon::OnArm();
    // An agent counts as AI unless he is the player. Without an agent the owner must be an enemy
    // vehicle, and no answer to that counts as no.
    const bool isAI = AgentOwner() ? !AgentExtensions::IsPlayer(AgentOwner()) : IsEnemyVehicle(Owner()).value_or(false);
    // With a dispersion of 1 in the settings, the player scatters by 1 and an AI by 5.
    m_Dispersion = Settings()->m_Dispersion + (isAI ? AIDispersion : 0);
}

Vector3 ProjectileWeapon::GetDispersion() const {
    // Comes first, so that IsIronsight removes the scatter of the override too.
    if (IsIronsight) return {};
    // One empty axis makes the whole override empty, so all three must be filled in for it to
    // apply.
    if (!m_DispersionOverride.IsEmpty()) return m_DispersionOverride.GetDispersion();
    const FloatRange range{-m_Dispersion, m_Dispersion};
    return Dispersion{range, range, range}.GetDispersion();
}

void ProjectileWeapon::OnShoot(const Ref<engine::Sceneling>& outer) {
    const auto projectile = m_ProjectileManager->GetProjectile(m_ProjectileBlueprintRef);
    if (!projectile) return;
    const auto settings = Settings();
    const float range = settings->m_Range;
    // A scatter of 4 on an axis at right angles to the shot adds 0.04 to the direction, which
    // turns it by about 2.3 degrees. Unit brings the length back to 1.
    const Vector3 direction = (GetAttackDir() + GetDispersion() / 100).Unit();

    // If the projectile is not a GuidedProjectile, the shot goes on as a straight one below.
    if (const auto guided = m_Guidance ? projectile.As<GuidedProjectile>() : nullptr) {
        const auto launch = [&](const auto& goal) {
            guided->Spawn(goal, outer->Position(), direction, range, Owner(), IsPlayerOwner(), settings,
                          GetLayerMask());
        };
        if (m_IsMovingTargetTracking)
            launch(m_TargetingManager->GetBestTarget(range, m_MaxTargetAngle, m_TargetMask, m_CheckPhysics));
        else
            launch(HomingPoint());
        return;
    }
    // With m_Guidance set the shot starts at `outer`, even if its projectile turned out not to be
    // guided.
    const auto& start = !m_Guidance && RaycastStart() ? RaycastStart() : outer;
    const engine::Ray way = BeforeObstacle({start->Position(), direction});
    projectile->Spawn(way.origin, way.direction, range, Owner(), IsPlayerOwner(), settings, GetLayerMask());
}

engine::Ray ProjectileWeapon::BeforeObstacle(const engine::Ray& shot) const {
    constexpr Vector3 Shoulder{0, 1.35f, 0};
    constexpr float Gap = 0.1f; // metres
    if (!AgentOwner()) return shot;
    const Vector3 from = AgentOwner()->Position() + Shoulder, barrel = shot.origin - from;
    // A hit means that the barrel already reaches into something, so a projectile spawned at its
    // end could begin behind the obstacle or inside it.
    const auto hit =
        engine::Physics::CastRay(from, barrel.Unit(), barrel.Length(),
                                 {.layers = GetLayerMask(), .hitsTriggers = false, .without = SparedBy(Owner())});
    // The shot now follows the line from shoulder to barrel instead of the aimed direction. With
    // an obstacle 0.6 m from the shoulder it starts at 0.5 m.
    return hit ? engine::Ray{hit.point - barrel.Unit() * Gap, barrel.Unit()} : shot;
}

Vector3 ProjectileWeapon::HomingPoint() const {
    // When the aim meets nothing, a point at full range stands in, so the projectile still has a
    // goal.
    if (VirtualTarget()->Hitting) return VirtualTarget()->Hit().point;
    return VirtualTarget()->Aim().At(Range());
}

engine::LayerMask ExplodableProjectileWeapon::GetLayerMask() const { return LayerMasks::TargetsOfEnemyProjectiles; }

}
