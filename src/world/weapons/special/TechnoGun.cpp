/*
 * Drives a continuous beam weapon with an area effect and, further down, the status effect it
 * gives its victims. A shot aims the beam, shows the area effect and starts the music. The
 * per-frame update then switches the beam, lets the area effect run out after the last shot and,
 * once per second of fire, goes through the spawned agents and vehicles. Agents in range get the
 * status effect or have its time renewed; the effect hangs itself below its target, which is how
 * the gun finds it again. It animates the living and pushes the hips of the dead.
 */
#include "world/weapons/special/TechnoGun.h"
#include "engine/core/Describe.h"
#include "engine/effects/LightningBeam.h"
#include "engine/math/Random.h"
#include "engine/physics/Body.h"
#include "foundation/app/Layers.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/util/extensions/AudioSourceExtenions.h"
#include "foundation/util/extensions/CollectionExtensions.h"
#include "world/ai/machines/animals/Animal.h"
#include "world/animals/FarmingAnimalsSpawner.h"
#include "world/characters/EnemyAgent.h"
#include "world/characters/damage/StatusEffectsManager.h"
#include "world/hits/Hits.h"
#include "world/player/PlayerAnimatorHandler.h"
#include "world/population/HumanSpawner.h"
#include "world/props/DestroyableVegetation.h"
#include "world/vehicles/VehicleComponents.h"
#include "world/vehicles/VehiclesManager.h"
#include "world/weapons/VirtualTarget.h"

ENGINE_DESCRIBE(App::TechnoGun) {
    ENGINE_FIELD(m_Beam);
    ENGINE_FIELD(m_AreaEffect);
    ENGINE_FIELD(m_StatusEffectBlueprintRef);
    ENGINE_FIELD(m_MusicAudio);
}
ENGINE_DESCRIBE(App::DanceStatusEffect) {}

namespace App {

using engine::Random, engine::Ref, engine::Vector3;

namespace {

// One up and at most one along each horizontal axis, so the length varies between 1 and about
// 1.73. A caller that wants an even strength has to normalise it.
Vector3 RandomHop() { return {Random::Range(-1.0f, 1.0f), 1, Random::Range(-1.0f, 1.0f)}; }

}

void TechnoGun::OnInitialize() {
    FirearmWeapon::OnInitialize();
    m_Beam->m_MaxLength = Range();
    m_Beam->m_Layers = LayerMasks::TargetsOfProjectiles;
    m_Beam->m_RayRadius = 0.1f;
    m_Beam->m_HitsTriggers = false;
    m_Beam->Hit.Add(this, &TechnoGun::OnTargetHit);
    GameplayDirector()->StatusEffectsManager()->Register(m_StatusEffectBlueprintRef, 3);
}

void TechnoGun::OnShoot(const Ref<engine::Sceneling>&) {
    m_Beam->m_Direction = VirtualTarget()->GetDirection();
    m_AreaEffect->SetActive(true);
    m_AreaEffectTimer = 1;
    // Started only when silent, or each shot would begin the track anew.
    if (m_MusicAudio && !m_MusicAudio->IsPlaying()) m_MusicAudio->Play();
}

void TechnoGun::OnUpdate(float deltaTime) {
    FirearmWeapon::OnUpdate(deltaTime);
    m_Beam->Sceneling()->SetActive(IsShooting());
    if (m_AreaEffectTimer != 0) {
        // With frames of 0.02 s this stays at 0.98 during fire and reaches 0 about a second after
        // it ends. The clamp makes it land on exactly 0, so the music is stopped once and the
        // outer test skips this block from then on.
        m_AreaEffectTimer = std::max(0.0f, (IsShooting() ? 1 : m_AreaEffectTimer) - deltaTime);
        m_AreaEffect->SetActive(m_AreaEffectTimer > 0);
        if (m_AreaEffectTimer == 0) StopSafe(m_MusicAudio);
    }
    if (!IsShooting()) return;

    m_ChangeBeamTimer -= deltaTime;
    if (m_ChangeBeamTimer < 0) {
        m_Beam->m_WidthScale = Random::Range(0.15f, 1.0f);
        m_ChangeBeamTimer = Random::Range(0.1f, 3.0f);
    }
    m_CheckTargetsTimer -= deltaTime;
    // The timer starts at 0, so the first frame of fire checks at once. The second between checks
    // is shorter than DanceDuration, which keeps a dance going without gaps.
    if (m_CheckTargetsTimer < 0) {
        m_CheckTargetsTimer = 1;
        UpdateAreaEffects();
    }
}

void TechnoGun::OnTargetHit(const engine::RayHit& hit, Vector3 attackDir) { Deliver(hit, attackDir); }
void TechnoGun::HitZoneHit(const Ref<DestroyableVegetation>& plant, const Ref<HitZone>&, const HitData&) {
    plant->Burn();
}
void TechnoGun::HitZoneHit(const Ref<Agent>& agent, const Ref<HitZone>&, const HitData&) { agent->Yell(); }

void TechnoGun::UpdateAreaEffects() {
    const auto director = GameplayDirector();
    m_Vehicles.Clear();
    m_Agents.Clear();
    if (const auto vehicles = director->GetManager<VehiclesManager>()) vehicles->GetAllSpawnedVehiles(m_Vehicles);
    if (const auto animals = director->GetManager<FarmingAnimalsSpawner>())
        for (const auto& animal : animals->SpawnedAnimals()) AddNotNull(m_Agents, animal.As<Agent>());
    if (const auto humans = director->GetManager<HumanSpawner>()) AddRangeNotNull(m_Agents, humans->SpawnedEnemies());

    // Agents out of range are passed on too, because ProcessAgentTarget is what ends their dance.
    for (const auto& agent : m_Agents) ProcessAgentTarget(agent);
    for (const auto& vehicle : m_Vehicles)
        if (const auto body = vehicle ? vehicle->Rigidbody() : nullptr)
            body->AddForce(RandomHop(), engine::Push::VelocityChange);
}

void TechnoGun::ProcessAgentTarget(const Ref<Agent>& agent) {
    constexpr float DanceDuration = 2; // seconds
    const auto& effects = GameplayDirector()->StatusEffectsManager();
    // Other effects are left alone: ending a disease or a freeze would kill its victim.
    const Ref<StatusEffect> active = effects->GetActiveEffectOnTarget(agent);
    const auto dance = agent->FindInChildren<DanceStatusEffect>();
    if (Distance(agent->Position(), Position()) > Range()) {
        if (dance) dance->Deactivate();
        return;
    }
    // A passenger in range is enough: the vehicle's current driver is told to stop, whoever was
    // found.
    if (const auto human = agent.As<HumanAgent>(); human && human->IsSittingInAnyVehicle())
        if (const auto driver = human->GetVehicle()->GetCurrentDriver()) driver->Stop();
    // Comes before the return below, which also applies when the active effect is the dance
    // itself.
    if (dance) dance->RestartTimer();
    if (active) return;
    if (const auto effect = effects->GetInstance(m_StatusEffectBlueprintRef))
        effect->Activate(agent, Owner(), Settings(), DanceDuration);
}

void DanceStatusEffect::OnActivate(const Ref<IAttackableObject>& target) {
    constexpr int FirstDance = 551, LastDance = 553;
    NegativeStatusEffect::OnActivate(target);
    Sceneling()->SetParent(target->Sceneling());
    Sceneling()->SetLocalPosition({0, 3, 0});
    if (const auto hips = HipsOf(AgentTarget())) m_HipsRigidbody = hips->FindComponent<engine::Body>();
    // The + 1 lets LastDance be drawn as well, so the value is 551, 552 or 553.
    m_ChokeAnim = Random::Range(FirstDance, LastDance + 1);
}

void DanceStatusEffect::OnUpdate(float deltaTime) {
    if (!AgentTarget()) return;
    if (AgentTarget()->IsAlive()) {
        if (m_AnimatorHandler) m_AnimatorHandler->SetChoke(m_ChokeAnim);
        return;
    }
    // Only the dead get here. The timer starts at 0, so the first push follows on the first update
    // after death, later ones 0.25 to 1 second apart.
    m_Timer -= deltaTime;
    if (m_Timer > 0) return;
    m_Timer = Random::Range(0.25f, 1.0f);
    if (m_HipsRigidbody) m_HipsRigidbody->AddForce(RandomHop().Unit(), engine::Push::VelocityChange);
}

void DanceStatusEffect::OnDeactivate() {
    if (m_AnimatorHandler) m_AnimatorHandler->SetChoke(0);
    m_Timer = 0;
    // OnActivate sets this only if the target has hips, so a leftover would let a later activation
    // push the former victim.
    m_HipsRigidbody = {};
    NegativeStatusEffect::OnDeactivate();
}

}
