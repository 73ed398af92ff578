/*
 * Gives enemies and street characters their targets, fears and quest ties on top of HumanAgent,
 * with variations for police, quest guards, gangsters and civilians. Damage, sightings and
 * messages become aggression in the targets manager; its callback ends a running mission, informs
 * the behaviour tree and may write a fear into the enemy's own blackboard. The lifecycle overrides
 * call their base first, and since agents are pooled, message subscriptions last only from spawn
 * to despawn.
 */
#include "world/characters/EnemyAgent.h"
#include "engine/audio/AudioSource.h"
#include "engine/core/Describe.h"
#include "engine/loop/OfRun.h"
#include "engine/loop/Time.h"
#include "engine/math/Random.h"
#include "engine/navigation/NavAgent.h"
#include "engine/navigation/Navigation.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "foundation/app/Layers.h"
#include "foundation/app/Tags.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/settings/catalogues/AgentSettings.h"
#include "world/abilities/CrawlController.h"
#include "world/ai/AICharacterController.h"
#include "world/ai/BehaviourTree.h"
#include "world/ai/BossManager.h"
#include "world/ai/EarsSensor.h"
#include "world/ai/EnemyBlackboard.h"
#include "world/ai/TargetsManager.h"
#include "world/characters/AgentExtensions.h"
#include "world/characters/FearData.h"
#include "world/characters/PlayerAgent.h"
#include "world/characters/damage/AttackZone.h"
#include "world/characters/damage/Health.h"
#include "world/characters/ragdoll/RagdollHelper.h"
#include "world/combat/melee/LimbController.h"
#include "world/crime/CrimeManager.h"
#include "world/dogs/Dog.h"
#include "world/jobs/MissionManager.h"
#include "world/player/PlayerAnimatorHandler.h"
#include "world/population/DestroySceneling.h"
#include "world/population/HumanSpawner.h"
#include "world/vehicles/Drivers.h"
#include "world/weapons/WeaponBase.h"
#include "world/weapons/WeaponsComponent.h"

ENGINE_DESCRIBE(App::EnemyAgent) {}
ENGINE_DESCRIBE(App::CopEnemyAgent) {}
ENGINE_DESCRIBE(App::CopQuestGuardAgent) {}
ENGINE_DESCRIBE(App::GangsterEnemyAgent) {}
ENGINE_DESCRIBE(App::CivilianEnemyAgent) {}
ENGINE_DESCRIBE(App::RescuerEnemyAgent) {}

namespace App {

using engine::Payload;
using engine::Ref;
using engine::Vector3;
using Key = EnemyBlackboardKey;

// Defaulted here, where the includes complete the classes behind the unique_ptr members, as their
// destruction requires.
EnemyAgent::EnemyAgent() = default;
EnemyAgent::~EnemyAgent() = default;

void EnemyAgent::GetAgentComponents(engine::List<Ref<IAgentComponent>>& components) {
    HumanAgent::GetAgentComponents(components);
    // m_Ears keeps ownership; the list receives the bare pointer, through which the agent drives
    // the sensor like its other features.
    m_Ears = std::make_unique<EarsSensor>();
    components.Add(m_Ears.get());
}

void EnemyAgent::OnInitialize() {
    HumanAgent::OnInitialize();
    // Null when the settings are of another class, which is why OnSpawn checks before it reads the
    // temperament.
    m_EnemySettings = Agent::Settings().As<EnemySettingsItem>();
    DestroySceneling = GetAgentComponent<App::DestroySceneling>();
    LimbController = GetAgentComponent<App::LimbController>();
    m_BlackboardBT = FindComponent<engine::BehaviourBlackboard>();
    m_AICharacterController = FindComponent<App::AICharacterController>();
    m_BTOwner = FindComponent<engine::BehaviourTreeOwner>();
    m_Blackboard = std::make_unique<EnemyBlackboard>();
    // The manager reports a change of target through this callback, so a call such as
    // SetAggression can run OnTargetChanged, and with it SetFear, before it returns.
    m_TargetsManager = std::make_unique<App::TargetsManager>(
        *this, [this](const Ref<IAttackableObject>& target) { OnTargetChanged(target); });

    ImpactTrigger = Component::Sceneling()->FindOrAdd<engine::BoxCollider>();
    ImpactTrigger->SetSize({2, 1.5f, 2});
    ImpactTrigger->SetCenter({0, 1, 0});
    ImpactTrigger->SetTrigger(true);
    ImpactTrigger->SetEnabled(true);
    // Kinematic and without gravity, the body is not moved by physics forces; ResetToDefault makes
    // it kinematic again.
    if (const auto body = Rigidbody()) {
        body->SetFrozen(engine::Freeze::Rotation);
        body->SetUsesGravity(false);
        body->SetKinematic(true);
    }
    // AddUnique keeps the handler from being registered twice; OnDeinitialize removes it, so it
    // stays through all spawns in between.
    if (RagdollHelper()) RagdollHelper()->OnStandUpDone().AddUnique(this, &EnemyAgent::OnOnStandUpFromRagdollDone);
    if (AttackZone()) AttackZone()->AddTargetTag(Tags::Dog);
}

void EnemyAgent::OnDeinitialize() {
    HumanAgent::OnDeinitialize();
    if (RagdollHelper()) RagdollHelper()->OnStandUpDone().Remove(this, &EnemyAgent::OnOnStandUpFromRagdollDone);
    if (m_Blackboard) m_Blackboard->Deinitialize();
}

// --- From pool to pool

void EnemyAgent::OnSpawn() {
    HumanAgent::OnSpawn();
    // One generator shared by all enemies, as it is static; each spawn draws a new pitch between
    // 0.88 and 1.12.
    static engine::OfRun<std::minstd_rand> chance;
    if (Audio()) Audio()->SetPitch(std::uniform_real_distribution<float>(0.88f, 1.12f)(*chance)); // his own voice
    if (DestroySceneling) DestroySceneling->SetEnabled(true);
    // Set anew at each spawn, as a pooled enemy may carry a changed value from its last life.
    // Subclasses that choose their own must do so after this call.
    if (m_EnemySettings) m_Temperament = m_EnemySettings->Temperament();
    if (LimbController) LimbController->ResetStates();
    ServiceLocator::SubscribeMessage(MessageID::Player::Respawned, this, &EnemyAgent::OnPlayerRespawned);
}

void EnemyAgent::OnDespawn() {
    HumanAgent::OnDespawn();
    ServiceLocator::UnsubscribeMessage(MessageID::Player::Respawned, this, &EnemyAgent::OnPlayerRespawned);
}

void EnemyAgent::OnPlayerRespawned(const Payload&, const Payload& data) {
    // The second payload is read as the object to forget, so the enemy does not go on pursuing
    // someone who has just respawned.
    m_TargetsManager->RemoveTarget(data.As<IAttackableObject>(), true);
}

void EnemyAgent::ResetToDefault() {
    HumanAgent::ResetToDefault();
    m_TargetsManager->Clear();
    if (AttackZone()) AttackZone()->SetState(false);
    ResetBlackboards();
    if (DestroySceneling) DestroySceneling->SetEnabled(true);
    if (Rigidbody()) Rigidbody()->SetKinematic(true);
}

// Two blackboards are reset: the behaviour tree's, which may be missing, and the enemy's own. In
// the first, values are written only where they differ from the default, except Wait and Speed,
// whose defaults are not zero and are always written.
void EnemyAgent::ResetBlackboards() {
    if (m_BlackboardBT) {
        using B = BTBlackboardVariables;
        for (const engine::Name name : {engine::Name(B::MyVehicle), engine::Name(B::PassengerVehicle),
                                        engine::Name(B::VictimToInspect), engine::Name(B::TargetVehicle)})
            if (m_BlackboardBT->Get<Ref<engine::Object>>(name)) m_BlackboardBT->SetVariableValue(name, Payload());
        for (const engine::Name name : {engine::Name(B::Destination), engine::Name(B::FearPosition)})
            if (m_BlackboardBT->Get<Vector3>(name) != Vector3()) m_BlackboardBT->SetVariableValue(name, Vector3());
        if (m_BlackboardBT->Get<float>(B::CrouchTime) != 0)
            m_BlackboardBT->SetVariableValue(B::CrouchTime, Payload(0.0f));
        m_BlackboardBT->SetVariableValue(B::Wait, Payload(0.1f));
        m_BlackboardBT->SetVariableValue(B::Speed, Payload(0.5f));
        if (m_BlackboardBT->Get<bool>(B::Despawn)) m_BlackboardBT->SetVariableValue(B::Despawn, Payload(false));
    }
    m_Blackboard->ResetToDefault();
}

void EnemyAgent::OnResurrected() {
    HumanAgent::OnResurrected();
    // Old opponents are forgotten, so he does not get up into the fight that killed him.
    m_TargetsManager->Clear();
    if (LimbController) LimbController->ResetStates();
    if (const auto crawling = GetAgentComponent<CrawlController>()) crawling->Stop();
}

void EnemyAgent::OnDie(const Ref<engine::Sceneling>& killer, DamageTypes kind) {
    HumanAgent::OnDie(killer, kind);
    TryCancelRunningMission();
}

// Mission 0 means none. The number is cleared before the manager is told, so if finishing the
// mission leads back here, the second call returns at once. Clearing it also means that
// IsQuestCharacter depends on the quest ID alone from then on.
void EnemyAgent::TryCancelRunningMission() {
    const int mission = m_Blackboard->GetValue<int>(Key::MissionID);
    if (mission == 0) return;
    m_Blackboard->SetValue(Key::MissionID, 0);
    const auto missions = GameplayDirector() ? GameplayDirector()->GetManager<MissionManager>() : nullptr;
    if (missions) missions->FinishMission(mission, false);
}

// --- Friends, enemies and fears

void EnemyAgent::OnUpdate(float deltaTime) {
    HumanAgent::OnUpdate(deltaTime);
    // Those without a tree have their module switcher for it.
    AutoBlend* stance = m_BTOwner && PlayerAnimatorHandler() ? &PlayerAnimatorHandler()->IdleSubBlend() : nullptr;
    // The blend advances every frame to stay smooth; the checks below run only about twice a
    // second.
    if (stance) stance->Update(deltaTime);
    // The timer must fall below zero, and the overshoot is dropped on restart: with frames of 0.2
    // s it goes 0.3, 0.1, -0.1, so the checks run every third frame, after 0.6 s.
    if ((m_AttackZoneCheckTimer -= deltaTime) >= 0) return;
    m_AttackZoneCheckTimer = 0.5f;
    // Weakness is the missing part of health: 0.3 left gives 0.7. The dead get 0.
    if (PlayerAnimatorHandler()) PlayerAnimatorHandler()->SetWeakness(IsAlive() ? 1 - Health()->GetCurrentHealth() : 0);
    const bool isReady = GetIsReadyForMeleeCombat();
    if (AttackZone()) AttackZone()->SetState(isReady);
    const auto weapon = WeaponsComponent ? WeaponsComponent->CurrentWeapon() : nullptr;
    // Fists go up only for an enemy ready for melee without an armed weapon in hand. The blend is
    // started only when its goal changes, not at each check.
    const bool hasFistsUp = isReady && !(weapon && weapon->IsArmed());
    if (stance && stance->TargetValue() != float(hasFistsUp)) stance->BlendTo(hasFistsUp);
}

void EnemyAgent::OnDamageTaken(float damage, DamageTypes kind, const Ref<engine::Sceneling>& aggressor) {
    HumanAgent::OnDamageTaken(damage, kind, aggressor);
    // Harm without an aggressor causes no reaction beyond that of the base class.
    if (!aggressor) return;
    auto attacker = aggressor->FindComponent<IAttackableObject>();
    if (attacker) {
        // Harm from a friend stops here, before weapons are released or aggression is noted. The
        // test sees the vehicle itself, as the driver takes its place only afterwards.
        if (AgentExtensions::IsFriend(this, attacker)) return;
        const auto vehicle = attacker.As<VehicleComponents>();
        if (const auto driver = vehicle ? vehicle->GetCurrentDriver() : nullptr) attacker = driver->Owner();
    }
    // Harm from anyone but a friend releases the weapons, even if the attacker does not become a
    // target below. GetIsReadyForMeleeCombat then requires the target to be within melee range.
    m_Blackboard->SetValue(Key::CanUseWeapons, true);
    if (attacker.Is<PlayerAgent>() || attacker.Is<Dog>() || attacker.Is<Boss>())
        m_TargetsManager->SetAggression(attacker, kind, 0);
    // Must follow SetAggression, because it judges the current target by the aggression recorded
    // there.
    TryRemoveFear();
}

/// Brave people do not flee from their opponents.
void EnemyAgent::TryRemoveFear() {
    if (m_Temperament != AITemperament::Brave) return;
    const TargetData* target = m_TargetsManager->GetCurrentTargetData(); // may frighten it only now
    auto* fear = m_Blackboard->GetValueData<FearData>(Key::FearData);
    // Only a fear still running is wiped, and only for attacks by range, melee or ability; a
    // vehicle collision is not among them.
    if (target && fear && fear->Value.EndTime >= engine::Time::Now() &&
        target->ContainsAggression(AggressionType::RangeAttack | AggressionType::MeleeAttack |
                                   AggressionType::AbilityAttack))
        fear->Value = {};
}

void EnemyAgent::OnTargetChanged(const Ref<IAttackableObject>& target) {
    if (!target) return;
    // Comes before SetFear on purpose: a character on a mission counts as a quest character, and
    // SetFear ignores those. With the mission cancelled, only a quest ID still shields him from
    // fear.
    TryCancelRunningMission();
    if (m_BTOwner) m_BTOwner->SendEvent(BTEvents::TargetChanged);
    const TargetData* data = m_TargetsManager->GetTargetData(target);
    if (!data || !CanBeScared(*data)) return;
    // Where the target offers no aiming point, its own position serves as the place of the fear.
    const auto aim = target->TargetPosition();
    SetFear({FearType::GunFire, aim ? aim->Position() : target->Sceneling()->Position(), target,
             float(engine::Time::Now())});
}

void EnemyAgent::SetFear(const FearData& fear) {
    // Quest characters must keep to their role, so no fear reaches their vehicle or blackboard.
    if (IsQuestCharacter()) return;
    const auto vehicle = GetVehicle();
    if (vehicle && vehicle->IsStreetVehicle()) {
        const bool isPoliceman = Ref<EnemyAgent>(this).Is<CopEnemyAgent>();
        // Reaction 0 stops the driver, 1 throws him out, and anything else lets the vehicle carry
        // on. Police always take 0. The fear is recorded below in each case.
        const int reaction = isPoliceman ? 0 : engine::Random::Range(0, 3);
        if (reaction == 1)
            vehicle->KickOffCurrentDriver(true, false, false);
        else if (const auto driver = reaction == 0 ? GetDriver(vehicle) : nullptr)
            driver->Stop();
    }
    auto* known = m_Blackboard->GetValueData<FearData>(Key::FearData);
    if (!known) return;
    // Must be read before the old fear is overwritten. The tree hears only of a fear that starts
    // after the last one ran out: if the old one ends at 12 and it is now 10, the data is replaced
    // without an event.
    const bool isNew = known->Value.EndTime < engine::Time::Now();
    known->Value = fear;
    if (isNew && m_BTOwner) m_BTOwner->SendEvent(BTEvents::FearTriggered);
}

bool EnemyAgent::IsScared() {
    auto* fear = m_Blackboard ? m_Blackboard->GetValueData<FearData>(Key::FearData) : nullptr;
    return fear && fear->Value.IsValid();
}

Ref<Agent> EnemyAgent::Owner() const { return const_cast<EnemyAgent*>(this); }
Ref<IAttackableObject> EnemyAgent::GetTarget() const {
    return m_TargetsManager ? m_TargetsManager->GetTarget() : nullptr;
}
bool EnemyAgent::IsQuestCharacter() const {
    return m_Blackboard && (m_Blackboard->GetValue<int>(Key::MissionID) >= 1 ||
                            !m_Blackboard->GetValue<std::string>(Key::QuestID).empty());
}
bool EnemyAgent::IsProtectedByQuest() const {
    // IsQuestCharacter comes first because it also proves that the blackboard exists. Protection
    // ends once he has a target or is himself the target of a quest.
    return IsQuestCharacter() && !HasTarget() && !m_Blackboard->GetValue<bool>(Key::IsQuestTarget);
}
void EnemyAgent::OnKickedOutFromVehicleByPlayer(const Ref<VehicleComponents>&, const Ref<IAttackableObject>& attacker) {
    // Being thrown out counts as a melee attack, which for a gangster is a direct attack and so no
    // cause for fear.
    m_TargetsManager->SetAggression(attacker, AggressionType::MeleeAttack, 0);
}

bool EnemyAgent::GetIsReadyForMeleeCombat() const {
    const auto target = IsSittingInAnyVehicle() ? nullptr : GetTarget();
    if (!target) return false;
    // Distances are compared as squares, which saves a root. An enemy who may not use weapons is
    // ready at any distance; a missing entry reads as permission.
    return (target->Sceneling()->Position() - Position()).LengthSquared() <= MELEE_COMBAT_RANGE_SQR ||
           !m_Blackboard->GetValue<bool>(Key::CanUseWeapons, true);
}

bool EnemyAgent::IsOnNavMesh() const {
    // The exchange stores this frame and returns the one of the last query, so the navigation mesh
    // is asked at most once per frame. Later calls in the same frame get the stored answer, even
    // if he has moved since.
    if (std::exchange(m_LastGroundCheckFrame, engine::Time::Frame()) != engine::Time::Frame())
        m_IsGrounded = Agent::IsOnNavMesh(0.25f, -1);
    return m_IsGrounded;
}

/// Under the ground he could never get back to the street: kill him without an attacker.
void EnemyAgent::OnOnStandUpFromRagdollDone() {
    // Both casts must agree. With this point at height -2.75 and the street at 0, the ray from
    // 47.25 down hits the street, and the ray on to -7.75 finds no floor. Someone under a bridge
    // has ground above too, but also ground below, and lives.
    const Vector3 start = GetTargetPosition()->Position() + 0.25f * Vector3::Up;
    const engine::Filter ground{.layers = LayerMasks::Of({Layers::Ground}), .hitsTriggers = false};
    if (engine::Physics::CastLine(start + 50 * Vector3::Up, start, ground) &&
        !engine::Physics::CastLine(start, start - 5 * Vector3::Up, ground))
        Health()->ApplyDamage(Health()->MaxHealth(), DamageTypes::Internal, {}, {}, 0);
}

// --- Police

template <class F>
void CopEnemyAgent::ForEachDriver(F call) {
    // Subscribing and unsubscribing both go through here, so they cover the same events; a missing
    // driver part is skipped.
    if (CarDriver()) call(CarDriver()->OnKickOutDriver());
    if (BikeDriver()) call(BikeDriver()->OnKickOutDriver());
}

void CopEnemyAgent::OnInitialize() {
    EnemyAgent::OnInitialize();
    m_CrimeManager = GameplayDirector() ? GameplayDirector()->GetManager<CrimeManager>() : nullptr;
}

void CopEnemyAgent::OnSpawn() {
    EnemyAgent::OnSpawn();
    ForEachDriver([this](auto& event) { event.AddUnique(this, &CopEnemyAgent::OnKickedOutDriverFromVehicle); });
    ServiceLocator::SubscribeMessage(MessageID::Crime::Removed, this, &CopEnemyAgent::OnCrimeRemoved);
}

void CopEnemyAgent::OnDespawn() {
    EnemyAgent::OnDespawn();
    ForEachDriver([this](auto& event) { event.Remove(this, &CopEnemyAgent::OnKickedOutDriverFromVehicle); });
    ServiceLocator::UnsubscribeMessage(MessageID::Crime::Removed, this, &CopEnemyAgent::OnCrimeRemoved);
}

void CopEnemyAgent::OnUpdate(float deltaTime) {
    EnemyAgent::OnUpdate(deltaTime);
    ScanForCriminals(deltaTime);
}

void CopEnemyAgent::ScanForCriminals(float deltaTime) {
    // Without stars the timer stands still, because the test stops before the subtraction. A crime
    // manager can only have come from the director, so the director is used below without a check.
    if (!m_CrimeManager || m_CrimeManager->StarCount() == 0 || (m_CrimeCheckiTmer -= deltaTime) > 0) return;
    m_CrimeCheckiTmer = ScanInterval;
    if (const auto player = GameplayDirector()->Player(); IsTargetVisible(player)) TrySetAggression(player);
}

bool CopEnemyAgent::IsTargetVisible(const Ref<Agent>& target) const {
    if (!target) return false;
    const Vector3 way = target->Position() - Position();
    // Sight is distance and angle alone, with no ray cast: within 20 units and, on level ground,
    // up to 60 degrees to either side of forward, whose cosine is 0.5.
    return way.Length() <= 20 && Dot(Component::Sceneling()->Forward().Flat(), way.Unit().Flat()) >= 0.5f;
}

void CopEnemyAgent::TrySetAggression(const Ref<Agent>& target) {
    // A known target is raised to at least 15 and never lowered: 4 becomes 15, 30 stays. Its mask
    // is left alone, so someone known for an attack is not marked as merely reported.
    if (TargetData* data = TargetsManager()->GetTargetData(target))
        data->Aggression = std::max(data->Aggression, 15.0f);
    else
        TargetsManager()->SetAggression(target, AggressionType::CrimeReported, 0);
}

void CopEnemyAgent::OnCrimeRemoved(const Payload&, const Payload&) {
    const auto player = GameplayDirector()->Player();
    const TargetData* data = TargetsManager()->GetTargetData(player);
    // The hero is dropped only if the reported crime is the sole reason for the aggression. If he
    // also attacked this cop, the mask holds more and he remains a target.
    if (data && data->AggressionMask == AggressionType::CrimeReported) TargetsManager()->RemoveTarget(player, true);
}

void CopEnemyAgent::OnKickedOutDriverFromVehicle(const Ref<Agent>& kicked) {
    // Only the hero can be busted; other people pulled from a vehicle have no effect here.
    if (m_CrimeManager && kicked.Is<PlayerAgent>()) m_CrimeManager->SetBusted(true);
}

void CopQuestGuardAgent::OnInitialized() {
    CopEnemyAgent::OnInitialized();
    m_humanSpawner = GameplayDirector() ? GameplayDirector()->GetManager<HumanSpawner>() : nullptr;
    // Attached once the features are initialised and kept until OnDeinitialize, so unlike the
    // police subscriptions it outlasts each despawn.
    Health()->OnDamage().AddUnique(this, &CopQuestGuardAgent::Health_OnDamage);
}

void CopQuestGuardAgent::OnDeinitialize() {
    CopEnemyAgent::OnDeinitialize();
    Health()->OnDamage().Remove(this, &CopQuestGuardAgent::Health_OnDamage);
}

// The base version is not called, so stars play no part for a guard: he looks for gangsters among
// the spawned enemies and turns on each one he can see, not just the nearest.
void CopQuestGuardAgent::ScanForCriminals(float deltaTime) {
    if (!m_humanSpawner || (m_GanstersCheckiTmer -= deltaTime) > 0) return;
    m_GanstersCheckiTmer = ScanInterval;
    for (const auto& enemy : m_humanSpawner->SpawnedEnemies())
        if (enemy.Is<GangsterEnemyAgent>() && IsTargetVisible(enemy)) TrySetAggression(enemy);
}

void CopQuestGuardAgent::Health_OnDamage(float, DamageTypes, const Ref<engine::Sceneling>& aggressor, float) {
    const auto agent = aggressor ? aggressor->FindComponent<Agent>() : nullptr;
    // EnemyAgent::OnDamageTaken makes no target of a gangster, so the guard needs this handler to
    // strike back at one.
    if (agent.Is<PlayerAgent>() || agent.Is<GangsterEnemyAgent>()) TrySetAggression(agent);
}

// --- Others

void GangsterEnemyAgent::OnInitialize() {
    EnemyAgent::OnInitialize();
    m_DirectAttackMask = AggressionType::RangeAttack | AggressionType::MeleeAttack | AggressionType::VehicleCollision |
                         AggressionType::AbilityAttack;
}

bool GangsterEnemyAgent::CanBeScared(const TargetData& target) {
    // A gangster under direct attack stands his ground; a target known for other reasons, such as
    // a reported crime, can still scare him.
    return !target.ContainsAggression(m_DirectAttackMask);
}

void CivilianEnemyAgent::OnSpawn() {
    EnemyAgent::OnSpawn();
    // Must follow the base call, which writes the temperament from the settings. The draw is
    // repeated at each spawn, so the same pooled civilian may be brave in one life and fearful in
    // the next.
    m_Temperament = engine::Random::Range(0, 2) == 0 ? AITemperament::Brave : AITemperament::Fearful;
}

}
