/*
 * Gives four of the novelty shots what they do on a hit; the freezing shot only has its fields
 * described here. The balloon ties itself through the hit zone callbacks, which run before OnHit,
 * and leaves OnHit to deal with colliders that have no hit zone. The frog is placed from OnHit
 * alone. Gas and bubble shots do not call the base OnHit: they set m_IsDone, start a countdown and
 * despawn themselves from OnUpdate. Instances are pooled, so whatever a hit changes has to be put
 * back before the next flight.
 */
#include "world/projectiles/NoveltyProjectiles.h"
#include "engine/effects/Particles.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "engine/render/MeshRenderer.h"
#include "foundation/app/Layers.h"
#include "foundation/app/Tags.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/util/extensions/CollectionExtensions.h"
#include "world/abilities/effects/BalloonController.h"
#include "world/abilities/effects/Frog.h"
#include "world/characters/EnemyAgent.h"
#include "world/characters/damage/HitZone.h"
#include "world/characters/damage/StatusEffectsManager.h"
#include "world/characters/ragdoll/RagdollHelper.h"
#include "world/hits/Hits.h"
#include "world/population/HumanSpawner.h"
#include "world/projectiles/effects/SpawnTimed.h"
#include "world/vehicles/Drivers.h"
#include "world/vehicles/VehicleComponents.h"

ENGINE_DESCRIBE(App::BalloonProjectile) {
    ENGINE_FIELD(destroyParticle);
    ENGINE_FIELD(balloonJoint);
}

ENGINE_DESCRIBE(App::FrogProjectile) { ENGINE_FIELD(m_FrogBlueprint); }

ENGINE_DESCRIBE(App::PigGunProjectile) {
    ENGINE_FIELD(m_ProjectileParticles);
    ENGINE_FIELD(m_ExplosionParticles);
    ENGINE_FIELD(m_GasParticles);
    ENGINE_FIELD(m_InfectionRadius);
    ENGINE_FIELD(m_StatusEffectRef);
}

ENGINE_DESCRIBE(App::BubbleGunProjectile) {}

ENGINE_DESCRIBE(App::FreezingProjectile) {
    ENGINE_FIELD(m_FrozenEffect);
    ENGINE_FIELD(m_OnHitEffect);
}

namespace App {

using engine::Color, engine::RayHit, engine::Ref, engine::Vector3;

// Balloon

const std::array<Color, 6> BalloonProjectile::Colors{
    Color::Red, Color::Black, Color::Blue, Color::Green, Color{1, 235 / 255.0f, 4 / 255.0f, 1}, Color::White};

void BalloonProjectile::OnInitialize() { m_MeshRenderer = FindInChildren<engine::MeshRenderer>(true); }

// Picks a new colour for each flight, since the instance is reused. This runs before the object is
// shown, so the old colour is not seen. Tie later hands the same m_Color to the balloon.
void BalloonProjectile::OnSpawn() {
    MovingProjectile::OnSpawn();
    m_Color = GetRandomElement(Colors);
    if (m_MeshRenderer) m_MeshRenderer->Values().SetColor("_Color", m_Color);
}

// A target keeps one BalloonController: a second balloon finds the first one's controller and only
// adds a connection. The blueprints are therefore set just once, when the controller is created.
// Without a body there is nothing to pull on, and no controller is added.
void BalloonProjectile::Tie(const Ref<engine::Sceneling>& target, const Ref<engine::Body>& body, Vector3 point) {
    if (!body) return;
    auto controller = target->FindComponent<BalloonController>();
    if (!controller) {
        controller = target->AddComponent<BalloonController>();
        controller->balloonJoint = balloonJoint;
        controller->destroyParticle = destroyParticle;
    }
    controller->ConnectBalloon(body, point, m_Color);
}

// The balloon goes to the hips whichever zone was hit, so the zone and the hit data are not used.
// An agent without a ragdoll or hips gets no balloon.
void BalloonProjectile::OnAgentHitZoneHit(const Ref<Agent>& agent, const Ref<HitZone>&, const HitData&) {
    const auto ragdoll = agent->GetAgentComponent<RagdollHelper>();
    if (const auto hips = ragdoll ? ragdoll->hipsBone : nullptr)
        Tie(agent->Sceneling(), hips->FindComponent<engine::Body>(), hips->Position());
}

void BalloonProjectile::OnVehicleHitZoneHit(const Ref<VehicleComponents>& vehicle, const Ref<HitZone>& zone,
                                            const HitData& data) {
    const auto rider = vehicle->IsStreetVehicleOrMotorbike() ? vehicle->GetCurrentDriver() : nullptr;
    // With no driver to pull out, or on another kind of vehicle, the balloon is tied to the
    // vehicle itself, at the point of the zone's bounds nearest to the shot.
    if (!rider)
        return Tie(vehicle->Sceneling(), vehicle->Rigidbody(),
                   zone->Collider()->WorldBounds().ClosestPoint(Position()));
    // The driver is taken out of his seat first, then provoked against the shooter, and the
    // balloon lifts him instead of the vehicle.
    rider->Stop();
    Provoke(rider->Owner()->Sceneling(), m_AgentOwner, DamageTypes::Shot);
    OnAgentHitZoneHit(rider->Owner(), zone, data);
}

void BalloonProjectile::OnHit(const RayHit& hit) {
    // Colliders with a hit zone are left to the callbacks above; tying here too would give them a
    // second balloon. For the rest, the walk up the parents looks for an object tagged as a
    // vehicle, because the collider may sit deep inside it. If none with a body is found, the
    // balloon pops.
    if (hit && !hit.collider->FindComponent<HitZone>()) {
        auto wreck = hit.object;
        while (wreck && wreck->Tag() != Tags::Vehicle) wreck = wreck->Parent();
        if (const auto body = wreck ? wreck->FindComponent<engine::Body>() : nullptr)
            Tie(wreck, body, hit.collider->ClosestPoint(Position()));
        else
            SpawnTimed(destroyParticle, Position());
    }
    MovingProjectile::OnHit(hit);
}

// Frog

void FrogProjectile::OnHit(const RayHit& hit) {
    // Only the ground layer yields a frog; on anything else the shot just ends. The base call
    // comes last, because a despawn clears m_AgentOwner, which the frog needs.
    if (hit && hit.collider->Sceneling()->Layer() == Layers::Ground) {
        const auto object = SpawnTimed(m_FrogBlueprint, Position(), engine::Quaternion::Look(Forward().Flat()), 0);
        if (const auto frog = object ? object->FindComponent<Frog>() : nullptr) frog->Initialize(m_AgentOwner);
    }
    MovingProjectile::OnHit(hit);
}

// Pig gas

void PigGunProjectile::OnInitialize() { m_HumanSpawner = m_GameplayDirector->GetManager<HumanSpawner>(); }

void PigGunProjectile::OnSpawned() { m_GasParticles->Stop(true, true); }

void PigGunProjectile::ShowGas(bool isGas) {
    m_GasParticles->Sceneling()->SetActive(isGas);
    m_ExplosionParticles->Sceneling()->SetActive(isGas);
    m_ProjectileParticles->Sceneling()->SetActive(!isGas);
}

// The shot stays where it is as a cloud for 5 seconds. The duration and looping are set before
// Play, and ShowGas activates the particle object before it is started.
void PigGunProjectile::OnHit(const RayHit&) {
    m_IsDone = true;
    m_GasLifetime = 5;
    m_GasParticles->m_Duration = 3;
    m_GasParticles->m_Loops = false;
    ShowGas(true);
    m_GasParticles->Play();
}

void PigGunProjectile::OnUpdate(float deltaTime) {
    // A lifetime of 0 means that the shot is still in flight. The return after Despawn matters, as
    // the owner and weapon settings are cleared by then. The check timer starts at 0, so people
    // are infected on the first update after the hit and then about every half second.
    if (m_GasLifetime <= 0) return;
    if ((m_GasLifetime -= deltaTime) <= 0) return Despawn();
    if ((m_CheckTargetsTimer -= deltaTime) > 0) return;
    m_CheckTargetsTimer = 0.5f;
    if (m_HumanSpawner) InfectPeople();
}

void PigGunProjectile::InfectPeople() {
    const auto effects = m_GameplayDirector->StatusEffectsManager();
    const auto& people = m_HumanSpawner->SpawnedEnemies();
    for (int i = 0; i < people.Count(); ++i) {
        const auto person = people[i];
        if (!person || Distance(person->Position(), Position()) > m_InfectionRadius) continue;
        if (const auto driver = person->GetActiveVehicleDriver()) {
            // Drivers of other kinds of vehicle are out of the gas's reach; those in street
            // vehicles or on motorbikes are stopped first and then infected.
            if (!driver->Vehicle() || !driver->Vehicle()->IsStreetVehicleOrMotorbike()) continue;
            driver->Stop();
        }
        // An effect already active on the person is prolonged, not stacked. A new one receives the
        // time that the cloud has left: someone who walks in 2 seconds after the hit gets about 3.
        if (const auto running = effects->GetActiveEffectOnTarget(person))
            running->RestartTimer();
        else if (const auto effect = effects->GetInstance(m_StatusEffectRef))
            effect->Activate(person, m_Owner, m_WeaponSettings, m_GasLifetime);
    }
}

void PigGunProjectile::OnResetToDefault() {
    MovingProjectile::OnResetToDefault();
    // Zero marks the next flight as not yet a cloud, and lets its first check happen without
    // delay.
    m_GasLifetime = m_CheckTargetsTimer = 0;
    ShowGas(false);
}

// Bubbles

void BubbleGunProjectile::SetLooping(bool loops) {
    for (const auto& system : m_ParticlesList) system->m_Loops = loops;
}

// Undoes the last hit, which had turned looping off on these same particle systems.
void BubbleGunProjectile::OnSpawn() {
    MovingProjectile::OnSpawn();
    SetLooping(true);
    m_DespawnTimer = 0;
    m_ParticlesDisabled = false;
}

// Looping ends at once, but the object stays for DespawnDelay, 4 seconds, so that bubbles already
// in the air can fade out.
void BubbleGunProjectile::OnHit(const RayHit&) {
    m_IsDone = true;
    m_DespawnTimer = DespawnDelay;
    SetLooping(false);
}

void BubbleGunProjectile::OnUpdate(float deltaTime) {
    if (!m_IsDone) return;
    m_DespawnTimer -= deltaTime;
    if (m_DespawnTimer <= ParticlesDisableTime && !std::exchange(m_ParticlesDisabled, true)) SetLooping(false);
    if (m_DespawnTimer < 0) Despawn();
}

void BubbleGunProjectile::OnDespawn() {
    m_DespawnTimer = 0;
    m_ParticlesDisabled = false;
}

}
