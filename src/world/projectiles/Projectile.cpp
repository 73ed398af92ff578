/*
 * Runs the life of a pooled shot: Initialize once, then Spawn, frames and Despawn for each flight.
 * OnFrame calls the subclass's OnUpdate and ends the flight beyond its range, while ProcessHit
 * turns a set of ray hits into damage or an impact, an explosion, a noise and finally OnHit.
 * Subclasses hook into each stage. Any of these calls may end the flight, so a LifeRef taken
 * beforehand tells whether this is still the same one.
 */
#include "world/projectiles/Projectile.h"
#include "engine/audio/AudioSource.h"
#include "engine/effects/Line.h"
#include "engine/physics/Collider.h"
#include "foundation/app/Layers.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/gui/ActiveScreen.h"
#include "foundation/settings/catalogues/WeaponSettings.h"
#include "foundation/util/physics/PhysicsUtils.h"
#include "world/characters/Agent.h"
#include "world/characters/FearData.h"
#include "world/characters/damage/HitZone.h"
#include "world/projectiles/ExplosionManager.h"
#include "world/projectiles/ImpactEffectsManager.h"

ENGINE_DESCRIBE(App::Projectile) {
    ENGINE_FIELD(m_ExplosionBlueprintRef);
    ENGINE_FIELD(m_CustomImpactEffect);
    ENGINE_FIELD(m_CustomWaterImpactEffect);
    ENGINE_FIELD(m_ignoreOwner);
}

namespace App {

using engine::RayHit, engine::Ref, engine::Vector3;

void Projectile::Initialize(const Ref<GameplayDirector>& director, ReturnToCache returnToCache) {
    m_GameplayDirector = director;
    m_ReturnToCache = std::move(returnToCache);
    m_ImpactManager = director->GetManager<ImpactEffectsManager>();
    m_Audio = FindComponent<engine::AudioSource>();
    m_TrailRenderer = FindInChildren<engine::Trail>(true);
    if (m_ExplosionBlueprintRef.IsSet()) director->ExplosionManager()->Register(m_ExplosionBlueprintRef, 1);
    // Called after the director and components are set, so that overrides can look up their
    // managers through m_GameplayDirector.
    OnInitialize();
    m_IsInitialized = true;
}

void Projectile::Deinitialize() {
    OnDeinitialize();
    m_IsInitialized = false;
}

void Projectile::Spawn(Vector3 position, Vector3 forward, float range, const Ref<engine::Sceneling>& owner,
                       bool isPlayer, const Ref<WeaponSettingsItem>& weaponSettings, engine::LayerMask layerMask) {
    m_Owner = owner;
    m_StartPos = position;
    m_MaxRange = range;
    m_AgentOwner = owner ? owner->FindComponent<Agent>() : nullptr;
    m_IsPlayer = isPlayer;
    m_WeaponSettings = weaponSettings;
    Sceneling()->SetPose(position, engine::Quaternion::Look(forward));
    m_CurrentDistance = 0;
    m_LayerMask = layerMask;
    // OnSpawn sees the owner, settings and pose of the new flight while the object is still
    // hidden; OnSpawned follows once it is active and marked as spawned.
    OnSpawn();
    SetActive(true);
    if (m_Audio && m_Audio->Clip()) m_Audio->Play();
    m_IsSpawned = true;
    OnSpawned();
}

// The order matters. OnDespawn can still read the owner and settings, which the reset then clears.
// EndLife makes the LifeRefs of this flight empty, and only a fully reset shot goes back to the
// pool. OnDespawned runs after that return, so it finds nothing of the flight left.
void Projectile::Despawn() {
    OnDespawn();
    SetActive(false);
    ResetToDefault();
    EndLife();
    if (m_ReturnToCache) m_ReturnToCache(this);
    OnDespawned();
}

void Projectile::ResetToDefault() {
    m_CurrentDistance = m_MaxRange = 0;
    m_StartPos = {};
    m_WeaponSettings = {};
    m_Owner = {};
    m_AgentOwner = {};
    m_IsSpawned = false;
    // Otherwise the trail could draw a streak from the old end point to the next start.
    if (m_TrailRenderer) m_TrailRenderer->Clear();
    OnResetToDefault();
}

void Projectile::OnFrame(float deltaTime) {
    if (!m_IsSpawned) return;
    // A menu silences the world, but nothing below the managers.
    if (m_Audio) IsMenuShown() ? m_Audio->Pause() : m_Audio->Resume();
    const engine::LifeRef<Projectile> flight(this);
    OnUpdate(deltaTime);
    // Without this check a shot despawned by OnUpdate would be measured against its cleared start
    // and a range of 0, and be despawned a second time.
    if (!flight) return;
    m_CurrentDistance = Distance(Position(), m_StartPos);
    // Measured in a straight line from the start. With a range of 100 it still flies at exactly
    // 100 and ends on the first frame beyond.
    if (m_CurrentDistance <= m_MaxRange) return;
    if (m_ExplosionBlueprintRef.IsSet()) ExplodeOnMaxRangeReached();
    if (flight) Despawn();
}

HitData Projectile::GetHitData(const RayHit& hit) {
    return HitData::GetHitData(this, m_WeaponSettings, m_Owner, m_IsPlayer, hit, Forward());
}

void Projectile::ProcessHit(std::span<const RayHit> hits, int hitsCount) {
    const RayHit hit = PhysicsUtils::GetClosestHit(hits, hitsCount);
    if (!hit) return;
    // What it hits may end the flight, for example by tearing down the weapon.
    const engine::LifeRef<Projectile> flight(this);
    const bool isOnWaterSurface = hit.collider->Sceneling()->Layer() == Layers::WaterSurface;

    if (const auto zone = hit.collider->FindComponent<HitZone>()) {
        // An invalid target leaves the shot untouched: no damage, explosion, noise or OnHit, so it
        // flies on.
        if (!IsValidTarget(zone->Owner())) return;
        HitData data = GetHitData(hit);
        data.CustomImpactEffect = m_CustomImpactEffect;
        zone->Hit(data);
    } else if (m_ImpactManager) {
        m_ImpactManager->Spawn(hit, m_WeaponSettings->m_IgnoreImpactEffect, m_CustomImpactEffect,
                               m_CustomWaterImpactEffect);
    }
    // A water surface gets its impact, noise and OnHit, but does not set off the explosion. OnHit
    // comes last because by default it despawns the shot, which would clear the settings and owner
    // that the explosion and noise use.
    if (flight && !isOnWaterSurface) Explode(hit.point, hit.normal);
    NoiseData noise(NoiseType::ProjectileImpact, hit.point, m_AgentOwner);
    if (flight) ServiceLocator::SendMessage(MessageID::Noise::Occurred, this, &noise);
    if (flight) OnHit(hit);
}

void Projectile::Explode(Vector3 position, Vector3 normal) {
    if (!m_ExplosionBlueprintRef.IsSet()) return;
    // The blast carries the shooter, weapon settings and layer mask of the shot, so it has to be
    // set off before the reset. If the manager has no instance to give, nothing explodes.
    if (const auto explosion = m_GameplayDirector->ExplosionManager()->GetInstance(m_ExplosionBlueprintRef))
        explosion->Explode(HitData::GetHitData({}, m_WeaponSettings, m_Owner, m_IsPlayer, position, normal, Forward()),
                           m_LayerMask);
}

}
