#pragma once
#include "engine/scene/Component.h"

namespace engine {
class AudioSource;
class Collider;
class Particles;
class Renderer;
}

namespace App {
class CameraAnimationBase;
class SpawnPoint;
class VehicleComponents;
}

namespace App::AirTracks {

class AirTracksGameManager;
class CheckPoint;
class Finish;
class MovingPlatform;

/// Where a car is put back after a fall.
class RespawnPoint final : public engine::Component {
    ENGINE_TYPE(RespawnPoint)
public:
    void PlayRespawnParticles();

    engine::Ref<engine::Particles> RespawnParticles; ///< may be missing
    engine::Ref<RespawnPoint> NextRespawnPoint;
};

/// The start line: the first car across starts the clock.
class StartTrigger final : public engine::Component {
    ENGINE_TYPE(StartTrigger)
public:
    void ResetTrigger() { used = false; }

private:
    void OnTriggerEnter(const engine::Ref<engine::Collider>& other) override;

    bool used = false;
};

/// One car course. Its checkpoints and respawn points count in hierarchy order.
class TrackManager final : public engine::Component {
    ENGINE_TYPE(TrackManager)
public:
    void Initialize(const engine::Ref<AirTracksGameManager>& gameManager);
    void StartTrack(const engine::Ref<VehicleComponents>& car);
    /// Nothing that was due from this attempt happens any more.
    void EndAttempt();
    /// The player's car unless one is given.
    void RespawnCar(engine::Ref<VehicleComponents> car = {});
    void TakeCheckpoint();
    /// Takes the checkpoints up to the next respawn point.
    void TrySkipRespawnPoint();
    /// A disabled course is hidden and parked far below.
    void SetTrackEnabled(bool isEnabled);
    void ResetMovingPlatforms();
    bool IsActiveTrack() const;
    bool AreAllTaken() const { return TakenCheckpointsCount >= checkPoints.Count(); }
    bool CanSkipCheckpoint() const { return TakenCheckpointsCount > 0 && !AreAllTaken(); }

    int TrackNameTextID = 0; ///< also its key in the save
    bool IsMonsterTruckTrack = false;
    int MoneyReward = 300, ExperienceReward = 1000;
    bool IsFinished = false;
    float BestTime = 0; ///< seconds of the latest finished run
    int TakenCheckpointsCount = 0;
    engine::Ref<CameraAnimationBase> TrackPreviewAnimation;
    engine::Ref<SpawnPoint> TrackSpawnPoint;
    engine::Ref<VehicleComponents> PlayersCar;
    engine::Ref<RespawnPoint> CurrentRespawnPoint;

private:
    using Sound = engine::Ref<engine::AudioSource>;
    void CheckFinish();
    void SetFenced(bool isFenced);
    void PlayAreYouReadySound();
    void PlayRespawnSound();
    void PlayCheckpointSound();
    void PlayLetsGoSound();
    void PlayEndSound();
    void PlaySuccessSound();

    engine::Ref<AirTracksGameManager> GameManager;
    engine::Ref<Finish> FinishAnimation;
    engine::Ref<RespawnPoint> initRespawnPoint;
    engine::List<engine::Ref<CheckPoint>> checkPoints;
    engine::List<engine::Ref<MovingPlatform>> movingPlatforms;
    engine::List<engine::Ref<engine::Renderer>> trackRenderers;
    engine::List<engine::Ref<engine::Collider>> m_Fences; ///< keep the hero on the grid until he drives
    engine::List<Sound> trackAudioSources, successSounds;
    Sound checkpointSound, respawnSound, areYouReadySound, letsGoSound, endSound;
    engine::CallHandle m_FinishCheck;
    float initYpos = 0;
};

/// The vehicle that owns this door trigger; course pieces react to no others.
engine::Ref<VehicleComponents> CarOf(const engine::Ref<engine::Collider>& collider);
bool IsDrivenByPlayer(const engine::Ref<VehicleComponents>& car);

}
