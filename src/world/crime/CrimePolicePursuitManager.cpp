#include "world/crime/CrimePolicePursuitManager.h"
#include "engine/audio/AudioClip.h"
#include "engine/audio/AudioSource.h"
#include "engine/core/Describe.h"
#include "engine/math/Random.h"
#include "engine/physics/Body.h"
#include "engine/physics/Physics.h"
#include "engine/scene/Blueprint.h"
#include "foundation/app/Layers.h"
#include "foundation/app/Tags.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/gameplay/IRunningQuest.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/gui/ITutorialDialog.h"
#include "foundation/input/InputActions.h"
#include "foundation/sound/CameraSounds.h"
#include "foundation/util/extensions/CollectionExtensions.h"
#include "world/ai/NavMeshUtils.h"
#include "world/ai/TargetsManager.h"
#include "world/ai/machines/Pursuit.h"
#include "world/characters/EnemyAgent.h"
#include "world/characters/PlayerAgent.h"
#include "world/characters/damage/Health.h"
#include "world/characters/ragdoll/RagdollHelper.h"
#include "world/combat/guns/ShotController.h"
#include "world/crime/Cover.h"
#include "world/crime/CrimeManager.h"
#include "world/crime/Restraint.h"
#include "world/player/PlayerController.h"
#include "world/population/HumanSpawner.h"
#include "world/population/SpikeTrapsSpawner.h"
#include "world/population/VehicleSpawner.h"
#include "world/vehicles/Drivers.h"
#include "world/vehicles/aircraft/HelicopterAI.h"
#include "world/vehicles/aircraft/HelicopterAIManager.h"
#include "world/vehicles/traffic/CarAI.h"

ENGINE_DESCRIBE_ENUM(App::PlayConditions) {
    type.isFlags = true;
    type.values = {{"None", 0},        {"InCar", 1},         {"OnFoot", 2},
                   {"Lockpicking", 4}, {"FiredRecently", 8}, {"HijackedRecently", 16}};
}
ENGINE_DESCRIBE(App::CrimePursuitLevel) {
    ENGINE_FIELD(MaxSpikeTrapsCount);
    ENGINE_FIELD(MaxAdditionalPoliceCarsCount);
}
ENGINE_DESCRIBE(App::CrimeRadioSound) {
    ENGINE_FIELD(StarCount);
    ENGINE_FIELD(Sounds);
}
ENGINE_DESCRIBE(App::PoliceRadioSound) {
    ENGINE_FIELD(clip);
    ENGINE_FIELD(conditions);
}
ENGINE_DESCRIBE(App::CrimePolicePursuitManager) {
    ENGINE_FIELD(PursuitEnabled);
    ENGINE_FIELD(NumberOfStarsToEnable);
    ENGINE_FIELD(SpawnInterval);
    ENGINE_FIELD(SettingsByStar);
    ENGINE_FIELD(PlayerSeenDelayTime);
    ENGINE_FIELD(AlertNearbyPoliceRadius);
    ENGINE_FIELD(StolenVehicleReportFrequency);
    ENGINE_FIELD(StolenVehicleDistanceCheck);
    ENGINE_FIELD(MinSpikeSpawnDistance);
    ENGINE_FIELD(MaxSpikeSpawnDistance);
    ENGINE_FIELD(MinDistanceBetweenSpikes);
    ENGINE_FIELD(DistanceToSpikeDespawn);
    ENGINE_FIELD(SpikeTrapBlueprint);
    ENGINE_FIELD(SpikeTrapTriggerBlueprint);
    ENGINE_FIELD(DebugSegment);
    ENGINE_FIELD(RadioAnnoucementSounds);
    ENGINE_FIELD(RadioPoliceSounds2);
}

namespace App {

using engine::Held;
using engine::Payload;
using engine::Random;
using engine::Ref;
using engine::Vector3;
using Clips = engine::List<Held<engine::AudioClip>>;

namespace {

float LevelDistance(Vector3 a, Vector3 b) { return (a - b).Flat().Length(); }

/// The width of a strip is the lanes' offset. The turns in a crossing have none: it would be 0 there.
bool HasWidthForSpikes(const RoadSegment& segment) {
    return !segment.road || segment.road->routes.First()->offset != 0;
}

}

CrimePolicePursuitManager::CrimePolicePursuitManager() = default;
CrimePolicePursuitManager::~CrimePolicePursuitManager() = default;

void CrimePolicePursuitManager::OnInitialize() {
    sounds = ServiceLocator::Get<CameraSounds>(false);
    pursuitVehicleSpawner = m_GameplayDirector->GetManager<AIPursuitPoliceSpawner>();
    crimeManager = m_GameplayDirector->GetManager<CrimeManager>();
    vehicleSpawner = m_GameplayDirector->GetManager<VehicleSpawner>();
    humanSpawner = m_GameplayDirector->GetManager<HumanSpawner>();
    spikeTrapsSpawner =
        std::make_unique<SpikeTrapsSpawner>(m_GameplayDirector, SpikeTrapBlueprint, SpikeTrapTriggerBlueprint);
    roadSegments.Clear();
    for (const auto& object : ServiceLocator::GetScenelings(Tags::RoadSegment))
        if (const auto segment = object->FindComponent<RoadSegment>(); segment && HasWidthForSpikes(*segment))
            roadSegments.Add(segment);
    for (const auto condition :
         {PlayConditions::Lockpicking, PlayConditions::FiredRecently, PlayConditions::HijackedRecently}) {
        Clips clips;
        for (const PoliceRadioSound& sound : RadioPoliceSounds2)
            if (int(sound.conditions) & int(condition)) clips.Add(sound.clip);
        prioritySounds.Set(condition, std::move(clips));
    }
    if (!m_Trail) m_Trail = engine::Sceneling::Create("Trail", Sceneling());
    timedUpdateTimer.Run(TIMED_UPDATE_FREQUENCY);
    ServiceLocator::SubscribeMessage(MessageID::Player::Spawned, this, &CrimePolicePursuitManager::OnPlayerSpawned);
    ServiceLocator::SubscribeMessage(MessageID::Crime::Commited, this, &CrimePolicePursuitManager::OnCrimeCommited);
}

void CrimePolicePursuitManager::OnDeinitialize() {
    if (spikeTrapsSpawner) spikeTrapsSpawner->Deinitialize();
    spikeTrapsSpawner = {};
    ServiceLocator::UnsubscribeMessage(MessageID::Player::Spawned, this, &CrimePolicePursuitManager::OnPlayerSpawned);
    ServiceLocator::UnsubscribeMessage(MessageID::Crime::Commited, this, &CrimePolicePursuitManager::OnCrimeCommited);
}

void CrimePolicePursuitManager::OnPlayerSpawned(const Payload&, const Payload&) {
    DespawnAllPursuitForces();
    spikeTrapsSpawner->DespawnAllTraps();
}

void CrimePolicePursuitManager::OnCrimeCommited(const Payload&, const Payload& data) {
    if (data.ValueOr(CrimeType::DrivingStolenVehicle) == CrimeType::DrivingStolenVehicle) return;
    alertNearbyPolice = true;
    stolenVehicleSeenDelay = engine::Time::Now() + StolenVehicleReportFrequency;
}

const CrimePursuitLevel& CrimePolicePursuitManager::Level() const {
    static const CrimePursuitLevel none;
    return SettingsByStar.IsEmpty() ? none
                                    : SettingsByStar[std::min(crimeManager->StarCount(), SettingsByStar.Count() - 1)];
}

float CrimePolicePursuitManager::RandomizedSpawnInterval() const {
    return (SpawnInterval - float(crimeManager->StarCount())) * Random::Range(0.75f, 1.5f);
}

void CrimePolicePursuitManager::ResetStates() {
    DespawnAllPursuitForces();
    pursuitVehicleSpawnTimer.Stop();
}

void CrimePolicePursuitManager::Update(float) {
    if (!PursuitEnabled || !crimeManager || !m_GameplayDirector->Player()) return;
    const int stars = crimeManager->StarCount();
    if (lastStarCount < stars) {
        PlayAnnoucementRadioSound();
        alertNearbyPolice = true;
        PlayerIsSeenNow(); // the radio says where, and every patrol turns round
        SendOfficers();
    }
    UpdateTrail();
    WatchHim();
    TryPlayPoliceRadioSound(false);
    if (timedUpdateTimer.Done()) {
        TimedUpdate();
        timedUpdateTimer.Run(TIMED_UPDATE_FREQUENCY);
    }
    constexpr float Sooner = 0.4f; // a new star is answered at once
    if (lastStarCount != stars)
        pursuitVehicleSpawnTimer.Run(RandomizedSpawnInterval() * (lastStarCount < stars ? Sooner : 1));
    lastStarCount = stars;
    TrySpawnPursuitExtraForces();
    TrySpawnSpikeTraps();
}

void CrimePolicePursuitManager::PlayerIsSeenNow() {
    constexpr float Sight = 3; // seconds that they can tell where he has gone
    playerSeenTimer.Run(PlayerSeenDelayTime);
    m_SightTimer.Run(Sight);
    m_LastSight = engine::Time::Now();
    UpdateTrail();
}

bool CrimePolicePursuitManager::IsPlayerChased() const {
    return PlayerIsInSight() && crimeManager && crimeManager->StarCount() > 0;
}

std::optional<Vector3> CrimePolicePursuitManager::PlaceToSearch() const {
    return PlayerIsInSight() || !PlayerSeenRecently() ? std::nullopt : std::optional(m_Trail->Position());
}

Ref<engine::Sceneling> CrimePolicePursuitManager::Quarry() const {
    return PlaceToSearch() ? m_Trail : m_GameplayDirector->Player()->Sceneling();
}

void CrimePolicePursuitManager::WatchHim() {
    const auto hero = m_GameplayDirector->Player();
    const auto input = ServiceLocator::GetInput();
    const auto tutorials = ServiceLocator::Get<ITutorialDialog>(false);
    const auto quest = m_GameplayDirector->GetManager<IRunningQuest>();
    const bool isDown = hero->RagdollHelper() && hero->RagdollHelper()->Ragdolled(); // that was not his choice
    const bool isBusy = !hero->PlayerController()->controlled ||
                        hero->PlayerController()->MoveVector() != engine::Vector2() || hero->GetVehicle() ||
                        !(hero->IsGrounded() || isDown) || !input || input->Attack.GetButton() || IsLoud(*hero) ||
                        hero->PlayerController()->IsAimingShooting() || (tutorials && tutorials->IsDialogVisible()) ||
                        (quest && quest->CallsPolice());
    if (isBusy || !IsPlayerChased()) m_MovedBeforeThem = engine::Time::Now();
}

/// Whoever has beaten those who came for him has not escaped yet: others come and look where he was.
void CrimePolicePursuitManager::SearchLastPlace() {
    constexpr float Around = 35;                 // metres
    constexpr double Longest = 45, Interval = 8; // seconds
    const double now = engine::Time::Now();
    const auto quest = m_GameplayDirector->GetManager<IRunningQuest>();
    m_IsWhereTheyLook = crimeManager->StarCount() > 0 && now < m_LastSight + Longest &&
                        !(quest && quest->CallsPolice()) && IsPlayerInSightOf(m_Trail->Position(), Around);
    if (m_IsWhereTheyLook && !PlayerIsInSight() && !m_IsOfficerNear && now > m_LastCall + Interval) SendOfficers();
}

bool CrimePolicePursuitManager::HasJustRammed() const {
    constexpr double Answer = 3; // seconds
    return engine::Time::Now() < m_LastRam + Answer;
}

/// At one star they only want him to stop.
bool CrimePolicePursuitManager::MayRam() const {
    constexpr double Longest = 13, Sooner = 2; // seconds
    const int stars = crimeManager ? crimeManager->StarCount() : 0;
    return stars > 1 && engine::Time::Now() > m_LastRam + Longest - Sooner * stars;
}

float CrimePolicePursuitManager::HeadStart() const {
    constexpr float Near = 80, Far = 400, Most = 3; // metres
    const auto player = m_GameplayDirector->Player();
    if (!player || PlayerIsInSight() || m_LastSight < 0) return 1;
    const float way = LevelDistance(player->Position(), m_Trail->Position());
    return engine::Lerp(1, Most, engine::Clamp01((way - Near) / (Far - Near)));
}

bool CrimePolicePursuitManager::PlayerIsHidden() const {
    const auto quest = m_GameplayDirector->GetManager<IRunningQuest>();
    return crimeManager && crimeManager->StarCount() > 0 && !crimeManager->Busted() && !PlayerIsInSight() &&
           !m_IsWhereTheyLook && !m_IsOfficerNear && m_GameplayDirector->Player() &&
           m_GameplayDirector->Player()->IsAlive() && !(quest && quest->CallsPolice()); // it has its own words
}

float CrimePolicePursuitManager::SpeedLimit() const {
    constexpr float Least = 38, ForEachStar = 6;
    return Least + ForEachStar * float(crimeManager ? crimeManager->StarCount() : 0);
}

void CrimePolicePursuitManager::UpdateTrail() {
    if (PlayerIsInSight()) m_Trail->SetPosition(m_GameplayDirector->Player()->Position());
}

void CrimePolicePursuitManager::TimedUpdate() {
    ProcessSpawnedVehicles();
    ProcessSpawnedHumans();
    LookOutOfHelicopters();
    SearchLastPlace();
    TryDespawnDistantTraps();
    lastTargetPosition = m_GameplayDirector->Player()->Position();
}

bool CrimePolicePursuitManager::IsPlayerInSightOf(Vector3 officer, float farthest) const {
    constexpr Vector3 Eyes{0, 1.6f, 0};
    const Vector3 hero = m_GameplayDirector->Player()->Position();
    return Distance(officer, hero) < farthest && !IsSubmerged(*m_GameplayDirector->Player()) &&
           !engine::Physics::CastLine(officer + Eyes, hero + Eyes,
                                      {.layers = LayerMasks::Of({Layers::Ground, Layers::Climbable, Layers::NotClimb}),
                                       .hitsTriggers = false});
}

void CrimePolicePursuitManager::LookOutOfHelicopters() {
    constexpr float Farthest = 110, Sight = 2.5f; // metres, seconds
    const auto manager = m_GameplayDirector->GetManager<HelicopterAIManager>();
    engine::List<Ref<HelicopterAI>> helicopters;
    if (manager) manager->GetSpawnedHelicopters(helicopters);
    const bool isSeen = std::ranges::any_of(
        helicopters, [&](const auto& helicopter) { return IsPlayerInSightOf(helicopter->Position(), Farthest); });
    if (!isSeen || IsUnderCover(m_GameplayDirector->Player()->Position())) return;
    PlayerIsSeenNow();
    const auto quest = m_GameplayDirector->GetManager<IRunningQuest>();
    if (!quest || !quest->CallsPolice()) m_AirSightTimer.Run(Sight); // a quest may ask him to stay in sight
}

// --- Cars of the traffic

void CrimePolicePursuitManager::ProcessSpawnedVehicles() {
    spawnedVehicles.Clear();
    if (vehicleSpawner) vehicleSpawner->GetSpawnedVehicles(spawnedVehicles);
    const auto player = m_GameplayDirector->Player();
    const float moved = Distance(player->Position(), lastTargetPosition);
    const float stopLimit = player->CarDriver() && player->CarDriver()->Running() ? TARGET_VEHICLE_MAGNITUDE_TO_STOP
                                                                                  : TARGET_WALK_MAGNITUDE_TO_STOP;
    m_StoodFor = moved < stopLimit ? m_StoodFor + 1 : 0;
    for (const auto& vehicle : spawnedVehicles)
        if (vehicle && vehicle->GetCurrentDriver()) ProcessPoliceCar(*vehicle, moved, stopLimit);
}

/// Whoever has lost him drives on along the streets, and may come across him: a car that waited would block its lane.
static void ReturnToPatrol(AIVehicleModesHandler& modes) {
    if (modes.mode == AIVehicleMode::Navmesh || modes.mode == AIVehicleMode::Manual)
        modes.SetMode(AIVehicleMode::Common);
}

void CrimePolicePursuitManager::ProcessPoliceCar(VehicleComponents& vehicle, float moved, float stopLimit) {
    const auto modes = vehicle.AIVehicleModesHandler;
    if (!vehicle.policeCarAI || !modes) return;
    const Ref<PlayerAgent> player = m_GameplayDirector->Player();
    const auto driver = vehicle.GetCurrentDriver();
    const auto enemy = driver->Owner().As<EnemyAgent>();
    if (crimeManager->StarCount() < NumberOfStarsToEnable && enemy && !enemy->TargetsManager()->HasTarget(player)) {
        ReturnToPatrol(*modes);
        return;
    }
    if (!vehicle.carNavmeshController || driver->Owner() == player) return;

    const float distance = Distance(player->Position(), vehicle.Position());
    // A patrol that is not after him yet must come across him, or each one in the traffic would keep the star alive.
    constexpr float Across = 28, Behind = 45; // metres; whoever has shaken off a car by more is rid of it
    if (IsPlayerInSightOf(vehicle.Position(), modes->mode == AIVehicleMode::Common ? Across : Behind))
        PlayerIsSeenNow();
    const bool isStanding = vehicle.Rigidbody() && vehicle.Rigidbody()->Velocity().Length() < 2;
    // For somebody on foot it brakes early, and anything may be in its way to his car: the officer walks the rest.
    const bool hasPulledUp = isStanding && distance < DISTANCE_TO_WALK;
    if (((distance < DISTANCE_TO_STOP || hasPulledUp) && moved < stopLimit) || IsAsNearAsCarsGet(vehicle, distance)) {
        if (modes->mode != AIVehicleMode::Manual) modes->SetMode(AIVehicleMode::Manual);
        vehicle.carNavmeshController->ForceBrake();
        // Whoever only turns round or bumps into something drives on at once, and the officer would be left behind.
        constexpr int Sure = 3; // seconds
        if (isStanding && (!player->GetVehicle() || m_StoodFor >= Sure)) driver->Stop();
    } else if (!PlayerSeenRecently() && !IsOnItsWay(vehicle)) {
        ReturnToPatrol(*modes);
    } else {
        Chase(vehicle);
    }
}

/// He stands in a field, in a yard or on a roof, or the street is blocked: the officer walks there.
bool CrimePolicePursuitManager::IsAsNearAsCarsGet(VehicleComponents& vehicle, float distance) const {
    constexpr float Farthest = 55, OffRoad = 14, Slack = 12; // metres
    constexpr double Patience = 4;                           // seconds
    const auto player = m_GameplayDirector->Player();
    if (distance > Farthest || !PlayerIsInSight() || player->GetVehicle()) return false;
    if (vehicle.carNavmeshController->SecondsInPlace() > Patience) return true;
    const Vector3 hero = player->Position();
    const float gap = (vehicle.carNavmeshController->NearestPlaceTo(hero) - hero).Flat().Length();
    return gap > OffRoad && distance < gap + Slack;
}

bool CrimePolicePursuitManager::IsOnItsWay(VehicleComponents& vehicle) const {
    return m_Arrival.InProgress() && spawnedPursuitVehicles.Contains(Ref(&vehicle));
}

void CrimePolicePursuitManager::Chase(VehicleComponents& vehicle) const {
    const auto modes = vehicle.AIVehicleModesHandler;
    if (modes && modes->mode != AIVehicleMode::Navmesh) modes->SetMode(AIVehicleMode::Navmesh);
    vehicle.carNavmeshController->CustomTarget =
        PlayerIsInSight() ? m_GameplayDirector->Player()->Sceneling() : m_Trail;
}

// --- People on foot

/// A car has soon passed them.
static bool IsPassingBy(const PlayerAgent& hero) {
    constexpr float Slow = 6; // metres a second
    const auto vehicle = hero.GetVehicle();
    return vehicle && vehicle->Rigidbody() && vehicle->Rigidbody()->Velocity().Length() > Slow;
}

/// Nobody is shot at without a star: either he gets one, or he is let go: at the wheel, and in a lesson or the
/// fight of a quest.
static void Justify(CopEnemyAgent& officer, GameplayDirector& director, CrimeManager& crimes) {
    constexpr float Recently = 1.5f, Beyond = 1.2f; // seconds; of where the star begins
    const auto quest = director.GetManager<IRunningQuest>();
    if (director.Player()->GetVehicle() || (quest && (quest->IsLesson() || quest->AsksForShots())))
        officer.TargetsManager()->RemoveTarget(director.Player(), true);
    else if (director.Player()->Health()->AttackedRecently(Recently))
        crimes.SetCrime(std::max(crimes.CriminalityValue(), Beyond * crimes.Threshold(0)));
}

void CrimePolicePursuitManager::ProcessSpawnedHumans() {
    constexpr float Near = 15, Range = 45; // metres
    if (!humanSpawner) return;
    const float sight = IsPassingBy(*m_GameplayDirector->Player()) ? 12 : Range;
    const Ref<IAttackableObject> player = m_GameplayDirector->Player();
    m_IsOfficerNear = false;
    const auto& people = humanSpawner->SpawnedEnemies();
    bool hasReported = false;
    for (int i = 0; i < people.Count(); ++i) {
        const Ref<EnemyAgent> agent = people[i];
        if (!agent || !agent->IsAlive()) continue;
        if (IsStolenVehicleSeenBy(agent)) {
            crimeManager->MarkCrime(CrimeType::DrivingStolenVehicle, 0);
            stolenVehicleSeenDelay = engine::Time::Now() + StolenVehicleReportFrequency;
        }
        if (agent.Is<CopQuestGuardAgent>()) { // looks for nobody, but whom he shoots at is not hidden
            if (crimeManager->StarCount() > 0 && agent->GetTarget() == player &&
                IsPlayerInSightOf(agent->Position(), Range))
                PlayerIsSeenNow();
            continue;
        }
        const auto cop = agent.As<CopEnemyAgent>();
        if (!cop) continue;
        Alert(cop, hasReported);
        m_IsOfficerNear |= Distance(cop->Position(), m_GameplayDirector->Player()->Position()) < Near;
        if (Notices(*cop)) cop->TargetsManager()->SetAggression(player, AggressionType::CrimeReported, 0);
        if (cop->GetTarget() != player) continue;
        if (!IsPlayerInSightOf(cop->Position(), sight)) {
            if (crimeManager->StarCount() > 0 && !PlayerSeenRecently())
                cop->TargetsManager()->RemoveTarget(player, true);
            continue;
        }
        PlayerIsSeenNow();
        if (crimeManager->StarCount() == 0) Justify(*cop, *m_GameplayDirector, *crimeManager);
    }
    alertNearbyPolice = false;
}

/// Whoever comes across a wanted hero goes after him, unless he drives by. Shots and powers make them turn round.
bool CrimePolicePursuitManager::Notices(const CopEnemyAgent& cop) const {
    constexpr float Ahead = 25, HalfAngle = 80; // metres, degrees
    const auto player = m_GameplayDirector->Player();
    if (crimeManager->StarCount() == 0 || cop.IsQuestCharacter() || cop.IsSittingInAnyVehicle() || cop.HasTarget() ||
        IsPassingBy(*player))
        return false;
    const float beside = IsLoud(*player) ? Ahead : 15; // metres
    const Vector3 way = player->Position() - cop.Position();
    const bool isAhead = Angle(way.Flat(), cop.Component::Sceneling()->Forward().Flat()) < HalfAngle;
    return IsPlayerInSightOf(cop.Position(), isAhead ? Ahead : beside);
}

bool CrimePolicePursuitManager::IsStolenVehicleSeenBy(const Ref<EnemyAgent>& agent) const {
    if (engine::Time::Now() <= stolenVehicleSeenDelay || crimeManager->StarCount() >= 2 ||
        agent.Is<GangsterEnemyAgent>())
        return false;
    const auto player = m_GameplayDirector->Player();
    const auto vehicle = player->IsSittingInAnyVehicle() ? player->GetVehicle() : nullptr;
    return vehicle && vehicle->IsStolen &&
           Distance(agent->Position(), player->Position()) <= StolenVehicleDistanceCheck;
}

void CrimePolicePursuitManager::Alert(const Ref<CopEnemyAgent>& cop, bool& hasReported) {
    const auto player = m_GameplayDirector->Player();
    if (!alertNearbyPolice || Distance(cop->Position(), player->Position()) > AlertNearbyPoliceRadius) return;
    cop->TargetsManager()->SetAggression(player, AggressionType::CrimeReported, 0);
    const auto vehicle = cop->GetVehicle();
    if (vehicle && vehicle->carNavmeshController) Chase(*vehicle);
    if (crimeManager->StarCount() == 0 && !std::exchange(hasReported, true))
        crimeManager->MarkCrime(CrimeType::StealPoliceVehicle, 0);
}

// --- More police

void CrimePolicePursuitManager::SendOfficers() {
    constexpr float Near = 45, Nearest = 24, Farthest = 55; // metres
    constexpr int Most = 3;
    const auto player = m_GameplayDirector->Player();
    const auto quest = m_GameplayDirector->GetManager<IRunningQuest>();
    m_LastCall = engine::Time::Now();
    if (!humanSpawner || !humanSpawner->CanSpawn()) return;
    if (quest && (quest->AsksForShots() || quest->CallsPolice())) return; // it has a cast of its own
    const Vector3 street = player->Position();
    int missing = std::min(crimeManager->StarCount(), Most);
    const auto call = [&](const Ref<EnemyAgent>& officer) {
        officer->TargetsManager()->SetAggression(player, AggressionType::CrimeReported, 0);
        --missing;
    };
    for (const auto& one : HumanSpawner::Agents(humanSpawner->SpawnedEnemies()))
        if (missing > 0 && one.Is<CopEnemyAgent>() && one->IsAlive() && !one->IsQuestCharacter() &&
            !one->IsSittingInAnyVehicle() && Distance(one->Position(), street) < Near)
            call(one);
    while (missing > 0) {
        const Vector3 place = NavMeshUtils::FindValidNavMeshPosition(
            {.Pivot = street,
             .StartDirection = engine::Quaternion::Euler(0, Random::Range(0.0f, 360.0f), 0) * Vector3::Forward,
             .MinScanDistance = Nearest,
             .MaxScanDistance = Farthest,
             .ScanAngle = 30,
             .ScanStep = 6,
             .Validate = [&](Vector3 point) { return humanSpawner->HasHiddenRoom(point); },
             .NavmeshFilter = Pursuit::HumanoidFilter()});
        const auto officer = IsSet(place) ? humanSpawner->Spawn(EnemyType::Police, place, true, false, {},
                                                                HumanSpawner::SpawnedSex::Random)
                                          : nullptr;
        if (!officer) return;
        call(officer);
    }
}

bool CrimePolicePursuitManager::HasEnoughOfficers() const {
    constexpr float Near = 60; // metres
    if (!humanSpawner) return false;
    const auto player = m_GameplayDirector->Player();
    int officers = 0;
    for (const auto& one : humanSpawner->SpawnedEnemies())
        officers += one.Is<CopEnemyAgent>() && one->IsAlive() && one->TargetsManager()->HasTarget(player) &&
                    Distance(one->Position(), player->Position()) < Near;
    return officers > crimeManager->StarCount();
}

void CrimePolicePursuitManager::TrySpawnPursuitExtraForces() {
    if (!pursuitVehicleSpawner || pursuitVehicleSpawnTimer.InProgress() || !(PlayerSeenRecently() || m_IsWhereTheyLook))
        return;
    if (HasEnoughOfficers()) return pursuitVehicleSpawnTimer.Run(1);
    spawnedPursuitVehicles.RemoveAll([](const auto& vehicle) { return !vehicle; });
    const auto cars = std::ranges::count_if(spawnedPursuitVehicles,
                                            [](const auto& vehicle) { return vehicle->type == VehicleType::Car; });
    if (cars >= Level().MaxAdditionalPoliceCarsCount) return;
    const bool isComing = pursuitVehicleSpawner->TrySpawnPursuitVehicle(
        [self = Ref<CrimePolicePursuitManager>(this)](const auto& vehicle) {
            if (self && vehicle) self->OnPursuitVehicleSpawned(vehicle);
        });
    pursuitVehicleSpawnTimer.Run(isComing ? RandomizedSpawnInterval() : 1);
}

void CrimePolicePursuitManager::OnPursuitVehicleSpawned(const Ref<VehicleComponents>& vehicle) {
    pursuitVehicleSpawnTimer.Run(RandomizedSpawnInterval());
    TryPlayPoliceRadioSound(true);
    vehicle->Despawned().AddUnique(this, &CrimePolicePursuitManager::OnPursuitVehicleDespawned);
    vehicle->Sceneling()->SetName("Pursuit vehicle");
    spawnedPursuitVehicles.Add(vehicle);
    constexpr float SearchTime = 15; // seconds
    m_Arrival.Run(SearchTime);
    const auto driver = vehicle->GetCurrentDriver();
    const auto officer = driver ? driver->Owner().As<EnemyAgent>() : nullptr;
    if (officer)
        officer->TargetsManager()->SetAggression(m_GameplayDirector->Player(), AggressionType::CrimeReported, 0);
    if (vehicle->carNavmeshController) Chase(*vehicle);
}

void CrimePolicePursuitManager::OnPursuitVehicleDespawned(const Ref<VehicleComponents>& vehicle) {
    vehicle->Despawned().Remove(this, &CrimePolicePursuitManager::OnPursuitVehicleDespawned);
    spawnedPursuitVehicles.Remove(vehicle);
}

void CrimePolicePursuitManager::DespawnAllPursuitForces() {
    for (int i = spawnedPursuitVehicles.Count(); i-- > 0;)
        if (i < spawnedPursuitVehicles.Count() && spawnedPursuitVehicles[i]) spawnedPursuitVehicles[i]->Despawn();
}

// --- Spikes

void CrimePolicePursuitManager::TrySpawnSpikeTraps() {
    if (trapsSpawnTimer.InProgress() || spikeTrapsSpawner->CurrentActiveTrapsCount() >= Level().MaxSpikeTrapsCount)
        return;
    const auto segment = FindRoadSegmentForSpikes();
    trapsSpawnTimer.Run(segment && spikeTrapsSpawner->TrySpawnTrap(segment) ? RandomizedSpawnInterval() : 1);
}

Ref<RoadSegment> CrimePolicePursuitManager::FindRoadSegmentForSpikes() const {
    const Vector3 hero = m_GameplayDirector->Player()->Position();
    const bool isFromFirst = Random::Value() <= 0.5f;
    for (int i = 0, count = roadSegments.Count(); i < count; ++i) {
        const auto& segment = roadSegments[isFromFirst ? i : count - 1 - i];
        const float distance = segment ? LevelDistance(segment->Position(), hero) : -1;
        if (distance >= MinSpikeSpawnDistance && distance <= MaxSpikeSpawnDistance && IsFreeForSpikes(segment))
            return segment;
    }
    return {};
}

/// The first trap with an answer decides: a lifted one still counts there.
bool CrimePolicePursuitManager::IsFreeForSpikes(const Ref<RoadSegment>& segment) const {
    for (const auto& trap : spikeTrapsSpawner->Traps()) {
        if (trap->AssignedSegment == segment) return false;
        if (!trap->AssignedSegment ||
            LevelDistance(trap->AssignedSegment->Position(), segment->Position()) > MinDistanceBetweenSpikes)
            return true;
    }
    return false;
}

void CrimePolicePursuitManager::TryDespawnDistantTraps() {
    for (const auto& trap : spikeTrapsSpawner->Traps())
        if (trap->IsSpawned && trap->AssignedSegment &&
            LevelDistance(trap->AssignedSegment->Position(), m_GameplayDirector->Player()->Position()) >
                DistanceToSpikeDespawn)
            trap->DespawnTrap();
}

// --- Radio

Ref<engine::AudioSource> CrimePolicePursuitManager::RadioSource() const {
    return sounds ? sounds->AudioSource() : nullptr;
}

bool CrimePolicePursuitManager::TryPlay(const Held<engine::AudioClip>& clip) {
    if (!clip || clip == lastRadioSound) return false;
    sounds->PlayOneShot(clip, 1);
    lastRadioSound = clip;
    return true;
}

void CrimePolicePursuitManager::PlayRandomRadioSound(const Clips& clips) {
    for (int tries = 3; tries-- > 0 && !clips.IsEmpty() && !TryPlay(clips[Random::Range(0, clips.Count())]);) {
    }
}

void CrimePolicePursuitManager::PlayAnnoucementRadioSound() {
    const auto source = RadioSource();
    const auto* announcement = RadioAnnoucementSounds.Find(
        [this](const CrimeRadioSound& sound) { return sound.StarCount == crimeManager->StarCount(); });
    if (!source || !announcement) return;
    if (source->IsPlaying()) source->Stop();
    PlayRandomRadioSound(announcement->Sounds);
    lastRadioSoundTime = engine::Time::Now() + 3;
}

void CrimePolicePursuitManager::TryPlayPoliceRadioSound(bool force) {
    const double now = engine::Time::Now();
    const auto source = RadioSource();
    if (!source || (!force && (crimeManager->StarCount() < 1 || now <= lastRadioSoundTime ||
                               Random::Value() > PROPABILITY_OF_RADIO_SOUNDS)))
        return;
    if (force && source->IsPlaying()) source->Stop();

    const CrimeType last = crimeManager->LastCrimeType();
    const bool isFresh = now - crimeManager->LastCrimeTime() < 10;
    const auto guns = m_GameplayDirector->Player()->ShotController();
    const PlayConditions reason =
        guns && now < guns->LastShootingTime + 3 ? PlayConditions::FiredRecently
        : isFresh && (last == CrimeType::StealPoliceVehicle || last == CrimeType::StealVehicle)
            ? PlayConditions::HijackedRecently
        : isFresh && last == CrimeType::Lockpicking ? PlayConditions::Lockpicking
                                                    : PlayConditions::None;
    const Clips* fitting = prioritySounds.Find(reason);
    const int count = fitting ? fitting->Count() : RadioPoliceSounds2.Count();
    for (int tries = std::min(count, 10); tries-- > 0;) {
        const int i = Random::Range(0, count);
        if (TryPlay(fitting ? (*fitting)[i] : RadioPoliceSounds2[i].clip)) break;
    }
    lastRadioSoundTime = now + Random::Range(0.5f, 1.5f) * MIN_DELAY_BETWEEN_RADIO_SOUNDS;
}

}
