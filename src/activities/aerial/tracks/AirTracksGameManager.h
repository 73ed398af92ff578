#pragma once
#include "foundation/app/gameplay/GameplayManager.h"
#include "foundation/util/time/DurationTimer.h"

namespace App {
class EnvironmentManager;
class ThirdPersonCamera;
class VehicleComponents;
}

namespace App::AirTracks {

class SpawnController;
class TrackManager;

/// The car courses in the sky: their menu, the start of a run, and their records. The screens drive it by messages.
class AirTracksGameManager final : public GameplayManager {
    ENGINE_TYPE(AirTracksGameManager)
public:
    static constexpr int NUM_FAILS_TO_SKIP = 5; ///< respawns without a new checkpoint until a skip is offered

    const engine::Ref<TrackManager>& CurrentTrack() const { return tracks[size_t(selectedTrackId)]; }
    int SelectedTrackID() const { return selectedTrackId; }
    int GetTrackID(const engine::Ref<TrackManager>& track) const { return tracks.IndexOf(track); }
    const std::string& DoubleRewardAdInGameID() const { return m_DoubleRewardAdInGameID; }
    const std::string& SkipCheckpointAdInGameID() const { return m_SkipCheckpointAdInGameID; }

    void OnPlayerEnteredVehicle(const engine::Ref<VehicleComponents>& car);
    void OnRespawn();
    void OnCheckpointTaken() { currentFailCount = 0; }
    /// Called at the last checkpoint: leaving during the finish shot keeps the reward.
    void OnCourseFinished();
    int MoneyReward() const;
    void Pay();
    static void RepairCar(VehicleComponents& car);
    void ReturnToMenu();

    std::string MonsterTruckSettingsID;

private:
    void OnInitialize() override;
    void OnRun() override;
    void OnDeinitialize() override { m_IsOnGrid = false; }
    void OnFrame(float) override;
    void SwitchTrack(int trackId);
    void FreezePlayer();
    void ReleasePlayer();
    void OnTrackSelected();
    void SaveAirTracks();

    std::string m_DoubleRewardAdInGameID, m_SkipCheckpointAdInGameID;
    engine::Ref<EnvironmentManager> environment;
    engine::Ref<SpawnController> spawnController;
    engine::Ref<ThirdPersonCamera> cameraController;
    engine::List<engine::Ref<TrackManager>> tracks;
    int selectedTrackId = 0;
    float initCameraFarClippingDistace = 0; ///< metres
    std::array<float, 32> initCameraCullDistances{};
    int currentFailCount = 0;
    bool m_IsOnGrid = false;          ///< the hero walks among the cars
    DurationTimer failDetectionTimer; ///< blocks a second offer
    engine::Vector3 playerInitPosition;
};

}
