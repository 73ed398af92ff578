/*
 * Runs the police's hunt for the hero: patrol cars, officers on foot, extra cars, spike traps and
 * radio calls. Update runs each frame for the radio and the spawn timers, while a slower timed
 * pass goes through the cars and then the people. Both note when he is seen, which CrimeManager
 * asks before it lets his criminality decay. Crimes and new stars raise the alertNearbyPolice
 * flag, and the next pass over the people spends it. The star count picks the limits for cars and
 * traps from SettingsByStar.
 */
#include "world/crime/CrimePolicePursuitManager.h"
#include "engine/audio/AudioClip.h"
#include "engine/audio/AudioSource.h"
#include "engine/core/Describe.h"
#include "engine/math/Random.h"
#include "engine/physics/Body.h"
#include "engine/scene/Blueprint.h"
#include "foundation/app/Tags.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/sound/CameraSounds.h"
#include "foundation/util/extensions/CollectionExtensions.h"
#include "world/ai/TargetsManager.h"
#include "world/characters/EnemyAgent.h"
#include "world/characters/PlayerAgent.h"
#include "world/combat/guns/ShotController.h"
#include "world/crime/CrimeManager.h"
#include "world/population/HumanSpawner.h"
#include "world/population/SpikeTrapsSpawner.h"
#include "world/population/VehicleSpawner.h"
#include "world/vehicles/Drivers.h"
#include "world/vehicles/traffic/CarAI.h"

// Single bits, so one sound can fit several conditions: 12 means both Lockpicking and
// FiredRecently.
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

// Height is left out, so a road on a bridge or a hill counts by its distance on the map.
float LevelDistance(Vector3 a, Vector3 b) { return (a - b).Flat().Length(); }

/// The width of a strip is the lanes' offset. Most lanes in a crossing have none: it would be 0 there.
bool HasWidthForSpikes(const RoadSegment& segment) {
    return !segment.road || segment.road->routes.First()->offset != 0;
}

}

// A unique_ptr can only destroy a complete type, and SpikeTrapsSpawner is complete here.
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
    // Sorts the clips once by the reasons that TryPlayPoliceRadioSound can give. A sound with
    // several of these flags goes into several lists; the other conditions get no list.
    for (const auto condition :
         {PlayConditions::Lockpicking, PlayConditions::FiredRecently, PlayConditions::HijackedRecently}) {
        Clips clips;
        for (const PoliceRadioSound& sound : RadioPoliceSounds2)
            if (int(sound.conditions) & int(condition)) clips.Add(sound.clip);
        prioritySounds.Set(condition, std::move(clips));
    }
    timedUpdateTimer.Run(TIMED_UPDATE_FREQUENCY);
    // Subscribed after the trap spawner exists, because OnPlayerSpawned uses it unchecked.
    ServiceLocator::SubscribeMessage(MessageID::Player::Spawned, this, &CrimePolicePursuitManager::OnPlayerSpawned);
    ServiceLocator::SubscribeMessage(MessageID::Crime::Commited, this, &CrimePolicePursuitManager::OnCrimeCommited);
}

// Undoes both subscriptions of OnInitialize. The trap spawner has to be deinitialized before its
// pointer is let go.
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
    // This class reports that crime itself while it goes through the people, and it must not raise
    // the alarm. A message without a crime type is treated the same way.
    if (data.ValueOr(CrimeType::DrivingStolenVehicle) == CrimeType::DrivingStolenVehicle) return;
    alertNearbyPolice = true;
    // Any other crime also puts off the next report of a stolen car.
    stolenVehicleSeenDelay = engine::Time::Now() + StolenVehicleReportFrequency;
}

// The entry's index is the number of stars, and the last entry serves for all higher counts: with
// three entries, four stars use index 2. Without entries the default level applies.
const CrimePursuitLevel& CrimePolicePursuitManager::Level() const {
    static const CrimePursuitLevel none;
    return SettingsByStar.IsEmpty() ? none
                                    : SettingsByStar[std::min(crimeManager->StarCount(), SettingsByStar.Count() - 1)];
}

// Each star takes a second off before the random factor. With an interval of 30 and three stars,
// 27 becomes something between 20.25 and 40.5 seconds.
float CrimePolicePursuitManager::RandomizedSpawnInterval() const {
    return (SpawnInterval - float(crimeManager->StarCount())) * Random::Range(0.75f, 1.5f);
}

// Stops the wait as well, so that no remainder of the old chase delays the next car. Traps are
// left to OnPlayerSpawned.
void CrimePolicePursuitManager::ResetStates() {
    DespawnAllPursuitForces();
    pursuitVehicleSpawnTimer.Stop();
}

void CrimePolicePursuitManager::Update(float) {
    if (!PursuitEnabled || !crimeManager || !m_GameplayDirector->Player()) return;
    const int stars = crimeManager->StarCount();
    // Compares with the count of the previous frame, so it must stay ahead of the exchange below
    // that overwrites it. Only a rise is announced and alerts the police.
    if (lastStarCount < stars) {
        PlayAnnoucementRadioSound();
        alertNearbyPolice = true;
    }
    TryPlayPoliceRadioSound(false);
    if (timedUpdateTimer.Done()) {
        TimedUpdate();
        timedUpdateTimer.Run(TIMED_UPDATE_FREQUENCY);
    }
    // Any change, up or down, starts a new wait, so a new star does not bring an extra car in the
    // same frame.
    if (std::exchange(lastStarCount, stars) != stars) pursuitVehicleSpawnTimer.Run(RandomizedSpawnInterval());
    TrySpawnPursuitExtraForces();
    TrySpawnSpikeTraps();
}

void CrimePolicePursuitManager::TimedUpdate() {
    ProcessSpawnedVehicles();
    ProcessSpawnedHumans();
    TryDespawnDistantTraps();
    // Stored last: ProcessSpawnedVehicles needs the position of the previous pass to tell whether
    // he has moved since.
    lastTargetPosition = m_GameplayDirector->Player()->Position();
}

// --- Cars of the traffic

void CrimePolicePursuitManager::ProcessSpawnedVehicles() {
    spawnedVehicles.Clear();
    if (vehicleSpawner) vehicleSpawner->GetSpawnedVehicles(spawnedVehicles);
    const auto player = m_GameplayDirector->Player();
    const bool isPlayerStanding = CarPursuit::IsStanding(Distance(player->Position(), lastTargetPosition),
                                                         player->CarDriver() && player->CarDriver()->Running());
    for (const auto& vehicle : spawnedVehicles)
        if (vehicle && vehicle->GetCurrentDriver()) ProcessPoliceCar(*vehicle, isPlayerStanding);
}

/// Whoever has lost him drives on along the streets, and may come across him: a car that waited would block its lane.
static void ReturnToPatrol(AIVehicleModesHandler& modes) {
    // Other modes are left alone, so a car already on patrol isn't set to it again on each pass.
    if (modes.mode == AIVehicleMode::Navmesh || modes.mode == AIVehicleMode::Manual)
        modes.SetMode(AIVehicleMode::Common);
}

// Decides for one police car per timed pass. The early returns sort out cars that cannot or need
// not chase; then the car's own Pursuit judges the situation, and its answer is turned into a
// driving mode, a brake or an order to get out.
void CrimePolicePursuitManager::ProcessPoliceCar(VehicleComponents& vehicle, bool isPlayerStanding) {
    const auto modes = vehicle.AIVehicleModesHandler;
    if (!vehicle.policeCarAI || !modes) return;
    const Ref<PlayerAgent> player = m_GameplayDirector->Player();
    const auto driver = vehicle.GetCurrentDriver();
    if (!driver->SittingInVehicle()) return; // no car drives off while he gets out
    const auto enemy = driver->Owner().As<EnemyAgent>();
    // With too few stars, a driver who already has the hero as his target still goes on with the
    // chase.
    if (crimeManager->StarCount() < NumberOfStarsToEnable && enemy && !enemy->TargetsManager()->HasTarget(player)) {
        ReturnToPatrol(*modes);
        return;
    }
    // The hero may be at the wheel of a police car himself, and it must not chase him.
    if (!vehicle.carNavmeshController || driver->Owner() == player) return;

    const float distance = Distance(player->Position(), vehicle.Position());
    // Noted before the judgement, so that PlayerSeenRecently below already takes this sighting
    // into account.
    if (CarPursuit::CanSee(distance)) PlayerIsSeenNow();
    // Read before the mode changes: once the car is set to Manual below, this would be false.
    const bool hasPulledUp = modes->mode == AIVehicleMode::Navmesh && vehicle.carNavmeshController->IsChasingPlayer();
    const auto state =
        vehicle.carNavmeshController->Pursuit.Judge(vehicle, distance, isPlayerStanding, PlayerSeenRecently());
    if (state == CarPursuit::State::GivesUp) return ReturnToPatrol(*modes);
    if (state == CarPursuit::State::Drives) {
        if (modes->mode != AIVehicleMode::Navmesh) Chase(vehicle);
        return;
    }
    // Two answers are left here, and both need the car off its route: one brakes it, the other
    // lets the driver out.
    if (modes->mode != AIVehicleMode::Manual) modes->SetMode(AIVehicleMode::Manual);
    if (state == CarPursuit::State::PullsUp) return vehicle.carNavmeshController->ForceBrake();
    driver->Stop();
    // From over there he may not notice him, and would get in again.
    if (enemy && hasPulledUp) enemy->TargetsManager()->SetAggression(player, AggressionType::CrimeReported, 0);
}

void CrimePolicePursuitManager::Chase(VehicleComponents& vehicle) const {
    // The target is set before the mode, so the car already has its goal when it switches to
    // Navmesh.
    vehicle.carNavmeshController->CustomTarget = m_GameplayDirector->Player()->Sceneling();
    if (vehicle.AIVehicleModesHandler) vehicle.AIVehicleModesHandler->SetMode(AIVehicleMode::Navmesh);
}

// --- People on foot

void CrimePolicePursuitManager::ProcessSpawnedHumans() {
    if (!humanSpawner) return;
    const Ref<IAttackableObject> player = m_GameplayDirector->Player();
    const auto& people = humanSpawner->SpawnedEnemies();
    bool hasReported = false;
    for (int i = 0; i < people.Count(); ++i) {
        const Ref<EnemyAgent> agent = people[i];
        if (!agent || !agent->IsAlive()) continue;
        if (IsStolenVehicleSeenBy(agent)) {
            crimeManager->MarkCrime(CrimeType::DrivingStolenVehicle, 0);
            // OnCrimeCommited skips this crime, so the delay is set here. It also silences the
            // remaining witnesses of this pass, and one sighting counts once.
            stolenVehicleSeenDelay = engine::Time::Now() + StolenVehicleReportFrequency;
        }
        // Quest guards count as no cop here: they are neither alerted nor does their target keep
        // the hero seen. They can still report a stolen car.
        const auto cop = agent.Is<CopQuestGuardAgent>() ? nullptr : agent.As<CopEnemyAgent>();
        if (!cop) continue;
        Alert(cop, hasReported);
        if (cop->GetTarget() == player) PlayerIsSeenNow();
    }
    // Cleared only after the whole loop, so that every officer near enough hears the same alert.
    alertNearbyPolice = false;
}

// Witnesses matter only below two stars, and gangsters report nothing. The hero must be sitting in
// a stolen vehicle with the witness near enough; no line of sight is tested.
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
    const auto controller = vehicle ? vehicle->carNavmeshController : nullptr;
    // A car that is just letting its officers out must not be sent off again.
    if (controller && !controller->Pursuit.IsLettingOut()) Chase(*vehicle);
    // The star count doesn't change until CrimeManager updates, so it would still be 0 for the
    // next officer in this loop. The shared flag prevents that: three officers add the default
    // weight of 100 once, not 300, and 100 is just enough for the first star.
    if (crimeManager->StarCount() == 0 && !std::exchange(hasReported, true))
        crimeManager->MarkCrime(CrimeType::StealPoliceVehicle, 0);
}

// --- More cars

void CrimePolicePursuitManager::TrySpawnPursuitExtraForces() {
    if (!pursuitVehicleSpawner || pursuitVehicleSpawnTimer.InProgress()) return;
    // Released vehicles have to go first, because the count below reads each one's type.
    spawnedPursuitVehicles.RemoveAll([](const auto& vehicle) { return !vehicle; });
    // Only cars fill the limit; pursuit vehicles of other types don't keep another car from
    // coming.
    const auto cars = std::ranges::count_if(spawnedPursuitVehicles,
                                            [](const auto& vehicle) { return vehicle->type == VehicleType::Car; });
    if (cars >= Level().MaxAdditionalPoliceCarsCount) return;
    const bool isComing = pursuitVehicleSpawner->TrySpawnPursuitVehicle(
        [self = Ref<CrimePolicePursuitManager>(this)](const auto& vehicle) {
            if (self && vehicle) self->OnPursuitVehicleSpawned(vehicle);
        });
    // When no car can come now, it asks again after a second instead of waiting the whole
    // interval.
    pursuitVehicleSpawnTimer.Run(isComing ? RandomizedSpawnInterval() : 1);
}

void CrimePolicePursuitManager::OnPursuitVehicleSpawned(const Ref<VehicleComponents>& vehicle) {
    // Starts the interval again on arrival, so the time spent loading doesn't shorten the gap to
    // the next car.
    pursuitVehicleSpawnTimer.Run(RandomizedSpawnInterval());
    TryPlayPoliceRadioSound(true);
    vehicle->Despawned().AddUnique(this, &CrimePolicePursuitManager::OnPursuitVehicleDespawned);
    vehicle->Sceneling()->SetName("Pursuit vehicle");
    spawnedPursuitVehicles.Add(vehicle);
}

void CrimePolicePursuitManager::OnPursuitVehicleDespawned(const Ref<VehicleComponents>& vehicle) {
    vehicle->Despawned().Remove(this, &CrimePolicePursuitManager::OnPursuitVehicleDespawned);
    spawnedPursuitVehicles.Remove(vehicle);
}

void CrimePolicePursuitManager::DespawnAllPursuitForces() {
    // Despawning may remove the vehicle from this list through OnPursuitVehicleDespawned, so the
    // loop runs backwards and checks the index again.
    for (int i = spawnedPursuitVehicles.Count(); i-- > 0;)
        if (i < spawnedPursuitVehicles.Count() && spawnedPursuitVehicles[i]) spawnedPursuitVehicles[i]->Despawn();
}

// --- Spikes

void CrimePolicePursuitManager::TrySpawnSpikeTraps() {
    if (trapsSpawnTimer.InProgress() || spikeTrapsSpawner->CurrentActiveTrapsCount() >= Level().MaxSpikeTrapsCount)
        return;
    const auto segment = FindRoadSegmentForSpikes();
    // The full interval follows only a trap that was really laid. Without a fitting road it looks
    // again after a second, when the hero may have moved on.
    trapsSpawnTimer.Run(segment && spikeTrapsSpawner->TrySpawnTrap(segment) ? RandomizedSpawnInterval() : 1);
}

Ref<RoadSegment> CrimePolicePursuitManager::FindRoadSegmentForSpikes() const {
    const Vector3 hero = m_GameplayDirector->Player()->Position();
    // A coin toss picks the end of the list to search from, because the first fitting segment wins
    // and would otherwise be the same one each time he is here.
    const bool isFromFirst = Random::Value() <= 0.5f;
    for (int i = 0, count = roadSegments.Count(); i < count; ++i) {
        const auto& segment = roadSegments[isFromFirst ? i : count - 1 - i];
        // A segment that is gone gets -1, which fails any minimum of 0 or more.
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
    // Reached when there are no traps at all, or when every one lies on another segment within
    // MinDistanceBetweenSpikes.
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
    // Null without camera sounds. Both radio methods stop then, which is why TryPlay can use
    // sounds unchecked.
    return sounds ? sounds->AudioSource() : nullptr;
}

bool CrimePolicePursuitManager::TryPlay(const Held<engine::AudioClip>& clip) {
    // The same clip is not played twice in a row; false lets the caller draw another.
    if (!clip || clip == lastRadioSound) return false;
    sounds->PlayOneShot(clip, 1);
    lastRadioSound = clip;
    return true;
}

void CrimePolicePursuitManager::PlayRandomRadioSound(const Clips& clips) {
    // Three draws at most. If the only clip is the one played last, all of them fail and the radio
    // stays silent.
    for (int tries = 3; tries-- > 0 && !clips.IsEmpty() && !TryPlay(clips[Random::Range(0, clips.Count())]);) {
    }
}

void CrimePolicePursuitManager::PlayAnnoucementRadioSound() {
    const auto source = RadioSource();
    // The count must match exactly. Without an entry for it, the current sound plays on and no
    // pause is set.
    const auto* announcement = RadioAnnoucementSounds.Find(
        [this](const CrimeRadioSound& sound) { return sound.StarCount == crimeManager->StarCount(); });
    if (!source || !announcement) return;
    if (source->IsPlaying()) source->Stop();
    PlayRandomRadioSound(announcement->Sounds);
    // Despite its name this holds the moment until which unforced calls must wait, so the
    // announcement gets three seconds without them.
    lastRadioSoundTime = engine::Time::Now() + 3;
}

void CrimePolicePursuitManager::TryPlayPoliceRadioSound(bool force) {
    const double now = engine::Time::Now();
    const auto source = RadioSource();
    // A forced call skips the star, the pause and the chance. Otherwise the chance is drawn anew
    // each frame once the pause is over, so the calls come irregularly.
    if (!source || (!force && (crimeManager->StarCount() < 1 || now <= lastRadioSoundTime ||
                               Random::Value() > PROPABILITY_OF_RADIO_SOUNDS)))
        return;
    if (force && source->IsPlaying()) source->Stop();

    const CrimeType last = crimeManager->LastCrimeType();
    const bool isFresh = now - crimeManager->LastCrimeTime() < 10;
    const auto guns = m_GameplayDirector->Player()->ShotController();
    // The first match wins: shots within the last three seconds outrank any crime, and a crime
    // counts for ten seconds and only while it is the latest one.
    const PlayConditions reason =
        guns && now < guns->LastShootingTime + 3 ? PlayConditions::FiredRecently
        : isFresh && (last == CrimeType::StealPoliceVehicle || last == CrimeType::StealVehicle)
            ? PlayConditions::HijackedRecently
        : isFresh && last == CrimeType::Lockpicking ? PlayConditions::Lockpicking
                                                    : PlayConditions::None;
    // None has no list of its own, so without a special reason the draw is from all the police
    // sounds.
    const Clips* fitting = prioritySounds.Find(reason);
    const int count = fitting ? fitting->Count() : RadioPoliceSounds2.Count();
    // Draws may hit the same clip again, so the tries are limited to the number of clips and to
    // ten.
    for (int tries = std::min(count, 10); tries-- > 0;) {
        const int i = Random::Range(0, count);
        if (TryPlay(fitting ? (*fitting)[i] : RadioPoliceSounds2[i].clip)) break;
    }
    // Half to one and a half times the usual delay, set even when no clip was played.
    lastRadioSoundTime = now + Random::Range(0.5f, 1.5f) * MIN_DELAY_BETWEEN_RADIO_SOUNDS;
}

}
