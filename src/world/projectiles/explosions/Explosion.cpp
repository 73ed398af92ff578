/*
 * Carries out one blast, from the first sweep to its return to the pool. Explode stores the hit,
 * sweeps a sphere, plays the sound and reports the noise; UpdateStatus repeats the sweep if the
 * blast is periodic, and Deactivete hands the object back. A sweep sends colliders with a hit zone
 * through their owner, naming this object as listener so that the HitZoneHit overloads can react
 * to each kind of victim, and pushes the others as loose bodies. Both ways read the weapon's
 * settings from the stored hit, so nothing may sweep before Explode has run.
 */
#include "world/projectiles/explosions/Explosion.h"
#include "engine/audio/AudioSource.h"
#include "engine/loop/Time.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/settings/catalogues/WeaponSettings.h"
#include "world/characters/Agent.h"
#include "world/characters/FearData.h"
#include "world/characters/damage/Health.h"
#include "world/characters/damage/HitZone.h"
#include "world/characters/ragdoll/RagdollHelper.h"
#include "world/hits/Hits.h"
#include "world/props/BreakableItem.h"
#include "world/props/DestroyableVegetation.h"
#include "world/props/DormantProp.h"
#include "world/vehicles/VehicleComponents.h"
#include "world/vehicles/damage/FragmentablePart.h"

ENGINE_DESCRIBE(App::Explosion) {
    ENGINE_FIELD(m_Lifetime);
    ENGINE_FIELD(m_CanBreakTree);
    ENGINE_FIELD(m_IsPeriodic);
    ENGINE_FIELD(m_Interval);
}

namespace App {

using engine::Ref;

namespace {

constexpr float StandUpTime = 3; ///< seconds
constexpr float PropMassModifier = 0.5f;

}

void Explosion::Initialize(const std::string& assetGUID, const Ref<GameplayDirector>& director,
                           const ReturnToCache& returnToCache) {
    m_AssetGUID = assetGUID;
    m_GameplayDirector = director;
    m_ReturnToCache = returnToCache;
    m_AudioSource = FindComponent<engine::AudioSource>();
    OnInitialize();
}

// Reads through the stored hit without a null check: valid only once Explode has stored a hit that
// has weapon settings.
const ExplosionSettings& Explosion::Settings() const { return m_HitData.WeaponSettings->m_WeaponDamage.m_Explosion; }

void Explosion::Explode(const HitData& hitData, engine::LayerMask layerMask) {
    m_HitData = hitData;
    m_LayerMask = layerMask;
    m_IntervalTimer = m_IsPeriodic ? m_Interval : 0;
    m_Radius = Settings().m_Radius;
    // Only noted here. UpdateStatus does not look at it, so the caller has to end the blast: begun
    // at 40 s with a lifetime of 1, it is due at 41.
    EndTime = engine::Time::SinceSceneLoaded() + m_Lifetime;
    // Active before the sweep: chained blasts must get another instance from the pool.
    m_IsActive = true;
    // Must come before the sweep: the sphere is centred on the hit's position, but the pushes
    // start from Position().
    SetPosition(hitData.Position);
    SetActive(true);
    ProcessTargets(m_HitData, m_Radius, layerMask);
    if (m_AudioSource) m_AudioSource->Play();
    OnExplode();
    const auto initiator = m_HitData.Attacker ? m_HitData.Attacker->FindComponent<Agent>() : nullptr;
    NoiseData noise(NoiseType::Explosion, Position(), initiator);
    ServiceLocator::SendMessage(MessageID::Noise::Occurred, this, &noise);
}

// Sweeps at most once a call and drops the overshoot: with 0.02 s left and a step of 0.05, the
// timer restarts at the full interval, not 0.03 short of it.
void Explosion::UpdateStatus(float deltaTime) {
    OnUpdate(deltaTime);
    if (!m_IsPeriodic || (m_IntervalTimer -= deltaTime) > 0) return;
    m_IntervalTimer = m_Interval;
    ProcessTargets(m_HitData, m_Radius, m_LayerMask);
}

void Explosion::Deactivete() {
    OnDeactivate();
    m_Processed.Clear();
    SetActive(false);
    m_IsActive = false;
    // Last, because the pool may hand this object out again from here on.
    m_ReturnToCache(this);
}

// Takes the hit by value, so the listener is set on a copy and the stored hit stays as it came.
void Explosion::ProcessTargets(HitData hitData, float radius, engine::LayerMask layerMask) {
    // Forgets the last sweep's victims, so a periodic blast can hit them again.
    m_Processed.Clear();
    const int count = engine::Physics::FindInSphere(
        m_Colliders, hitData.Position, radius, {.layers = layerMask, .hitsTriggers = Settings().m_AllowTriggerCast});
    hitData.Listener = this;
    // Entries past the count are left over from earlier sweeps.
    for (const auto& collider : std::span(m_Colliders).first(count)) {
        if (!collider) continue;
        const auto zone = collider->FindComponent<HitZone>();
        if (!zone) {
            PushLooseBody(collider);
            continue;
        }
        // Also a part that belongs to nobody, such as a balloon.
        if (const auto fragile = zone.As<FragmentableHitZone>();
            fragile && fragile->FragmentablePart() && fragile->FragmentablePart()->Sceneling()->IsActiveSelf())
            fragile->FragmentablePart()->Explode(Position(), Settings().m_Force, m_Radius);
        // One hit per owner, through whichever of his zones comes first. A car with three fragile
        // zones in reach may lose three parts above, but is hit once here.
        if (const auto owner = zone->Owner(); owner && m_Processed.AddUnique(owner)) zone->Hit(hitData);
    }
}

void Explosion::PushLooseBody(const Ref<engine::Collider>& collider) {
    if (const auto dormant = collider->FindComponent<DormantProp>()) {
        // Asked before waking, so a prop that may not break stays dormant.
        const auto item = CanBreak(dormant->Falling()) ? dormant->Wake() : nullptr;
        if (item) OnBreakableItemHit(item, item->FindComponent<HitZone>());
        return;
    }
    const auto body = collider->FindComponent<engine::Body>();
    if (!body) return;
    const ExplosionSettings& settings = Settings();
    // By mass, a body of 20 with a multiplier of 30 gets 600, whatever the fixed force is.
    const float force =
        settings.m_CalculateFromMass ? body->Mass() * settings.m_MassToForceMultiplier : settings.m_Force;
    if (const auto item = collider->FindComponent<BreakableItem>())
        item->DestroyByExplosion((item->Sceneling()->Position() - Position()).Unit() * force, Position(), m_Radius,
                                 PropMassModifier);
    else if (!body->IsKinematic())
        body->AddExplosion(force, Position(), settings.m_Radius);
}

void Explosion::PushRagdoll(const Ref<Agent>& agent) {
    if (const auto ragdoll = agent->GetAgentComponent<RagdollHelper>())
        ragdoll->ApplyExplosionForce(Settings().m_Force, Position(), Settings().m_Radius, Settings().m_UpwardModifier,
                                     StandUpTime);
}

void Explosion::OnVehicleHit(const Ref<VehicleComponents>& vehicle, const Ref<HitZone>&, const HitData& data) {
    if (const auto body = vehicle->Rigidbody())
        body->AddExplosion(Settings().m_Force, Position(), m_Radius, Settings().m_UpwardModifier);
    // Other kinds of vehicle are pushed but keep their driver.
    const auto rider = vehicle->IsStreetVehicleOrMotorbike() ? ThrowOutDriver(vehicle) : nullptr;
    if (!rider) return;
    if (const auto health = rider->Health())
        health->ApplyDamage(data.AgentDamage, data.AgentDamageType, data.Attacker, {}, 0);
    PushRagdoll(rider);
}

void Explosion::OnVegetationHit(const Ref<DestroyableVegetation>& plant) {
    plant->Explode(Settings().m_Force, Position(), m_Radius, Settings().m_UpwardModifier, true);
}

// Only trees need the flag; other items break in any case.
bool Explosion::CanBreak(const Ref<BreakableItem>& item) const { return m_CanBreakTree || !item.Is<BreakableTree>(); }

void Explosion::HitZoneHit(const Ref<BreakableItem>& item, const Ref<HitZone>& zone, const HitData&) {
    if (CanBreak(item)) OnBreakableItemHit(item, zone);
}

void Explosion::OnBreakableItemHit(const Ref<BreakableItem>& item, const Ref<HitZone>& zone) {
    // The direction runs from the blast to the zone, and distance does not weaken it: an offset of
    // (3, 0, 4) at force 100 gives (60, 0, 80).
    item->DestroyByExplosion((zone->Position() - Position()).Unit() * Settings().m_Force, Position(), m_Radius,
                             PropMassModifier);
}

}
