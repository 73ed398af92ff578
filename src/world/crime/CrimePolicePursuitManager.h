/*
 * Holds the settings, timers and state by which a number of stars becomes a police response. The
 * limits for each star say how many extra cars and spike traps may be out, and separate timers
 * pace the cars, the traps and the steps that need not run each frame. Other code steers it from
 * outside: it reports that the hero has been seen, switches pursuit on or off, or has the forces
 * cleared away. Cars that were sent stay listed, so that they can be counted and removed again.
 */
#pragma once
#include "engine/assets/Assets.h"
#include "engine/core/Map.h"
#include "foundation/app/gameplay/GameplayManager.h"
#include "foundation/util/time/DurationTimer.h"

namespace engine {
class AudioClip;
class AudioSource;
class Blueprint;
class Payload;
}

namespace App {

/// Triggers of police radio lines.
enum class PlayConditions : int32_t {
    None = 0,
    InCar = 1,
    OnFoot = 2,
    Lockpicking = 4,
    FiredRecently = 8,
    HijackedRecently = 16
};

/// The police response at one number of stars.
struct CrimePursuitLevel {
    ENGINE_RECORD(CrimePursuitLevel)
    int MaxSpikeTrapsCount = 0;
    int MaxAdditionalPoliceCarsCount = 0;
};

struct CrimeRadioSound {
    ENGINE_RECORD(CrimeRadioSound)
    int StarCount = 0;
    engine::List<engine::Held<engine::AudioClip>> Sounds;
};

struct PoliceRadioSound {
    ENGINE_RECORD(PoliceRadioSound)
    engine::Held<engine::AudioClip> clip;
    PlayConditions conditions{};
};

class AIPursuitPoliceSpawner;
class CameraSounds;
class CopEnemyAgent;
class CrimeManager;
class EnemyAgent;
class HumanSpawner;
class RoadSegment;
class SpikeTrapsSpawner;
class VehicleComponents;
class VehicleSpawner;

/// Turns wanted stars into police: cars that chase, officers who turn on him, spikes on the road, police radio.
class CrimePolicePursuitManager final : public GameplayManager, public IUpdatableComponent {
    ENGINE_TYPE(CrimePolicePursuitManager)
public:
    CrimePolicePursuitManager();
    // Defined out of line because spikeTrapsSpawner is a unique_ptr to a type that is only
    // declared here; deleting it needs the full type.
    ~CrimePolicePursuitManager() override;

    /// While true, crime does not decay.
    bool PlayerSeenRecently() const { return playerSeenTimer.InProgress(); }
    // Runs the timer that PlayerSeenRecently reads, for 20 seconds by default. Garrison calls it
    // at an alarm, so the hero counts as seen even with no officer near.
    void PlayerIsSeenNow() { playerSeenTimer.Run(PlayerSeenDelayTime); }
    // Stores the flag and nothing more: cars already out stay until something like
    // DespawnAllPursuitForces removes them.
    void SetPursuitEnabled(bool isEnabled) { PursuitEnabled = isEnabled; }
    // Counts the cars sent for the pursuit, not those in spawnedVehicles.
    int CurrentExtrasCount() const { return spawnedPursuitVehicles.Count(); }
    float RandomizedSpawnInterval() const; ///< seconds, shorter with each star
    void ResetStates();
    void DespawnAllPursuitForces();

    // Does not look at PursuitEnabled, so switching pursuit off does not by itself stop Update
    // from being called.
    bool CanUpdate() const override { return true; }
    void Update(float deltaTime) override;

private:
    static constexpr float MIN_DELAY_BETWEEN_RADIO_SOUNDS = 25, PROPABILITY_OF_RADIO_SOUNDS = 0.4f,
                           TIMED_UPDATE_FREQUENCY = 1;

    void OnInitialize() override;
    void OnDeinitialize() override;
    void OnPlayerSpawned(const engine::Payload& sender, const engine::Payload& data);
    void OnCrimeCommited(const engine::Payload& sender, const engine::Payload& data);
    const CrimePursuitLevel& Level() const;

    void TimedUpdate();
    void ProcessSpawnedVehicles();
    void ProcessPoliceCar(VehicleComponents& vehicle, bool isPlayerStanding);
    void ProcessSpawnedHumans();
    bool IsStolenVehicleSeenBy(const engine::Ref<EnemyAgent>& agent) const;
    // The flag goes by reference, so what is set for one officer is still known when the next one
    // is handled.
    void Alert(const engine::Ref<CopEnemyAgent>& cop, bool& hasReported);
    void Chase(VehicleComponents& vehicle) const;

    void TrySpawnPursuitExtraForces();
    void OnPursuitVehicleSpawned(const engine::Ref<VehicleComponents>& vehicle);
    void OnPursuitVehicleDespawned(const engine::Ref<VehicleComponents>& vehicle);
    void TrySpawnSpikeTraps();
    engine::Ref<RoadSegment> FindRoadSegmentForSpikes() const;
    bool IsFreeForSpikes(const engine::Ref<RoadSegment>& segment) const;
    void TryDespawnDistantTraps();

    engine::Ref<engine::AudioSource> RadioSource() const;
    void PlayAnnoucementRadioSound();
    void TryPlayPoliceRadioSound(bool force);
    void PlayRandomRadioSound(const engine::List<engine::Held<engine::AudioClip>>& clips);
    bool TryPlay(const engine::Held<engine::AudioClip>& clip);

    bool PursuitEnabled = true;
    int NumberOfStarsToEnable = 2; ///< from here on police cars in traffic keep chasing by themselves
    float SpawnInterval = 20;      ///< seconds
    // Counted from no star at index 0, six entries reach five stars.
    engine::List<CrimePursuitLevel> SettingsByStar{6}; ///< the first is for no star
    float PlayerSeenDelayTime = 20;                    ///< seconds
    float AlertNearbyPoliceRadius = 25;                ///< metres, like all distances here; those of spikes are level
    float StolenVehicleReportFrequency = 10;           ///< seconds
    float StolenVehicleDistanceCheck = 20;
    // A trap set at the farthest, 280, still has 100 metres to go before it counts as distant at
    // 380; with equal limits it could vanish as soon as it was laid.
    float MinSpikeSpawnDistance = 120, MaxSpikeSpawnDistance = 280, MinDistanceBetweenSpikes = 40,
          DistanceToSpikeDespawn = 380;
    std::string SpikeTrapBlueprint; ///< address of one spike
    engine::Held<engine::Blueprint> SpikeTrapTriggerBlueprint;
    engine::Ref<RoadSegment> DebugSegment;
    engine::List<CrimeRadioSound> RadioAnnoucementSounds;
    engine::List<PoliceRadioSound> RadioPoliceSounds2;

    DurationTimer timedUpdateTimer, pursuitVehicleSpawnTimer, trapsSpawnTimer, playerSeenTimer;
    engine::Ref<CameraSounds> sounds;
    engine::Ref<AIPursuitPoliceSpawner> pursuitVehicleSpawner;
    engine::List<engine::Ref<VehicleComponents>> spawnedPursuitVehicles, spawnedVehicles;
    double lastRadioSoundTime = 0; ///< game time; no chatter before it
    engine::Held<engine::AudioClip> lastRadioSound;
    int lastStarCount = 0;
    engine::Ref<CrimeManager> crimeManager;
    engine::Ref<VehicleSpawner> vehicleSpawner;
    engine::Ref<HumanSpawner> humanSpawner;
    std::unique_ptr<SpikeTrapsSpawner> spikeTrapsSpawner;
    engine::Vector3 lastTargetPosition; ///< of the hero, a second ago
    engine::List<engine::Ref<RoadSegment>> roadSegments;
    double stolenVehicleSeenDelay = 0; ///< game time; no report before it
    bool alertNearbyPolice = false;
    // The key is the whole value: sounds stored under a combination such as 9 are not found under
    // 1 or 8.
    engine::Map<PlayConditions, engine::List<engine::Held<engine::AudioClip>>> prioritySounds;
};

}
