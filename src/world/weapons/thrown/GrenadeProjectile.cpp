/*
 * Flies a launched shell and finds its impact by sphere tests in the physics step. Start stores
 * the callback that marks the shell as flying and clears the old speed, so the launcher has to set
 * a velocity afterwards. Strike ends the flight, gives back shell and effect, and reports the
 * point.
 */
#include "world/weapons/thrown/GrenadeProjectile.h"
#include "engine/effects/Particles.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "foundation/app/Layers.h"
#include "world/projectiles/effects/SpawnTimed.h"

ENGINE_DESCRIBE(App::GrenadeProjectile) {
    ENGINE_FIELD(impactParticle);
    ENGINE_FIELD(projectileParticle);
    ENGINE_FIELD(muzzleParticle);
    ENGINE_FIELD(colliderRadius);
}

namespace App {

void GrenadeProjectile::Start(std::function<void(engine::Vector3)> onImpact) {
    const auto shell = Sceneling();
    m_OnImpact = std::move(onImpact);
    m_FlightEffect = SpawnTimed(projectileParticle, shell->Position(), shell->Rotation(), 0, {.parent = shell});
    SpawnTimed(muzzleParticle, shell->Position(), shell->Rotation(), 1.5f);
    const auto sphere = FindComponent<engine::SphereCollider>();
    radius = (sphere ? sphere->Radius() : colliderRadius) * 1.5f;
    m_Rigidbody = FindComponent<engine::Body>();
    m_Rigidbody->SetVelocity({});
}

void GrenadeProjectile::OnPhysicsStep(float step) {
    if (!m_OnImpact) return;
    const engine::Filter filter{
        .layers = LayerMasks::Of({Layers::Default, Layers::Impact, Layers::Enemy, Layers::Climbable, Layers::Ground}),
        .hitsTriggers = false,
        .without = Sceneling()};
    // With a collider radius of 1 m, radius is 1.5 and reach 2.25. A step of 0.02 s at 50 m/s
    // covers 1 m and needs no sweep; at 150 m/s it covers 3 m and is swept.
    const float reach = radius * 1.5f;
    const engine::Vector3 position = m_Rigidbody->Position(), way = m_Rigidbody->Velocity() * step;
    if (!engine::Physics::IsSphereFree(position, reach, filter)) return Strike(position);
    // A fast shell would be through a wall before the next look.
    if (way.Length() <= reach) return;
    if (const auto hit = engine::Physics::CastSphere(position, reach, way.Unit(), way.Length(), filter))
        Strike(position + way.Unit() * hit.distance);
}

void GrenadeProjectile::Strike(engine::Vector3 position) {
    // Emptying the callback first stops later steps from striking again, and lets the launcher
    // start the same shell anew inside the call.
    const auto onImpact = std::exchange(m_OnImpact, {});
    SpawnTimed(impactParticle, position, {}, 3.5f);
    ReturnOrDestroy(std::exchange(m_FlightEffect, {}));
    ReturnOrDestroy(Sceneling());
    onImpact(position);
}

}
