/*
 * Fires instant shots by casting a sphere along the attack direction. OnShoot hands a hit to the
 * struck HitZone, if there is one, with this weapon as the listener, and then calls OnHit.
 * HitZoneHit forwards to separate hooks for agents and vehicles, which FireExtinguisher uses to
 * make people choke. OnShoot and OnUpdate share a timer that keeps the effects on.
 */
#include "world/weapons/RayWeapon.h"
#include "engine/audio/AudioSource.h"
#include "engine/core/Describe.h"
#include "engine/effects/Particles.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "foundation/settings/catalogues/WeaponSettings.h"
#include "foundation/util/extensions/AudioSourceExtenions.h"
#include "foundation/util/extensions/CustomVelmoExtensions.h"
#include "world/characters/Agent.h"
#include "world/characters/damage/HitZone.h"
#include "world/hits/Hits.h"
#include "world/player/PlayerAnimatorHandler.h"
#include "world/projectiles/effects/ParticlesGroup.h"

ENGINE_DESCRIBE(App::RayWeapon) {
    ENGINE_FIELD(m_SphereCastRadius);
    ENGINE_FIELD(m_RayEffect);
}
ENGINE_DESCRIBE(App::LaserWeapon) {}
ENGINE_DESCRIBE(App::Flamethrower) {}
ENGINE_DESCRIBE(App::FireExtinguisher) {}

namespace App {

using engine::Ref;

void RayWeapon::OnInitialize() {
    FirearmWeapon::OnInitialize();
    m_ParticlesGroup = FindInChildren<ParticlesGroup>(true);
}

void RayWeapon::OnShoot(const Ref<engine::Sceneling>& outer) {
    // Set before the cast, so a miss shows the effects too. Shots less than 0.25 s apart refill
    // the timer before it runs out, which keeps the effects on without a break.
    m_ShootingTimer = 0.25f;
    const engine::Vector3 direction = GetAttackDir();
    const engine::Filter filter{
        .layers = GetLayerMask(), .hitsTriggers = Settings()->m_AllowTriggerCast, .without = SparedBy(Owner())};
    const engine::RayHit hit =
        engine::Physics::CastSphere(outer->Position(), m_SphereCastRadius, direction, Range(), filter);
    if (!hit) return;
    if (const auto zone = hit.collider->FindComponent<HitZone>()) zone->Hit(GetHitData(zone, hit, direction));
    OnHit(hit);
}

HitData RayWeapon::GetHitData(const Ref<HitZone>&, const engine::RayHit& hit, engine::Vector3 direction) {
    return HitData::GetHitData(Ref(this), Settings(), Owner(), IsPlayerOwner(), hit, direction);
}

void RayWeapon::OnUpdate(float deltaTime) {
    FirearmWeapon::OnUpdate(deltaTime);
    // Zero means that the effects are already off. The clamp below ends at exactly 0, so
    // ShowEffects(false) runs once when the time is up and later frames return here.
    if (m_ShootingTimer == 0) return;
    m_ShootingTimer = std::max(0.0f, m_ShootingTimer - deltaTime);
    ShowEffects(m_ShootingTimer > 0);
}

void RayWeapon::ShowEffects(bool isOn) {
    SetPlaying(m_AudioSource, isOn);
    if (m_ParticlesGroup) {
        // The group is stopped while its object is still active, and played only after the object
        // has been activated.
        if (!isOn) m_ParticlesGroup->Stop();
        m_ParticlesGroup->Sceneling()->SetActive(isOn);
        if (isOn) m_ParticlesGroup->Play();
    }
    SetActiveSafe(m_RayEffect, isOn);
}

void FireExtinguisher::OnActivatePreviewMode() {
    engine::List<Ref<engine::Particles>> systems;
    Sceneling()->FindAllInChildren(systems);
    for (const auto& system : systems) system->Stop();
}

void FireExtinguisher::OnAgentHitZoneHit(const Ref<Agent>& agent, const Ref<HitZone>&, const HitData&) { Choke(agent); }

void FireExtinguisher::OnVehicleHitZoneHit(const Ref<VehicleComponents>& vehicle, const Ref<HitZone>&, const HitData&) {
    // The rider leaves the vehicle first; if there is nobody to throw off, Choke gets an empty
    // agent and does nothing.
    Choke(ThrowOffRider(vehicle));
}

void FireExtinguisher::Choke(const Ref<Agent>& agent) {
    const auto animator = agent ? agent->GetAgentComponent<PlayerAnimatorHandler>() : nullptr;
    // A value other than 0 means that he is choking already, so further hits must not start it
    // again or repeat the yell.
    if (!animator || animator->Choke() != 0) return;
    // The qualifier is needed: a plain Choke would name this method and call it again.
    App::Choke(agent);
    agent->Yell();
}

}
