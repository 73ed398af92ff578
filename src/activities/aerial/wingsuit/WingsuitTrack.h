#pragma once
#include "engine/assets/Assets.h"
#include "engine/scene/Component.h"

namespace engine {
class Renderer;
}

namespace App {
class CameraMovingTargetLerp;
}

namespace App::AerialMinigames::Wingsuit {

class Checkpoint;
class OutOfBounds;
class WingsuitGameManager;

class WingsuitTrackData final : public engine::Asset {
    ENGINE_TYPE(WingsuitTrackData)
public:
    int trackNameTextId = 0; ///< also its key in the save
    int targetTime = 35;     ///< seconds
    int moneyReward = 300;   ///< for every ring within the target time
};

/// One wingsuit course: rings, one finish line, and a tube that must not be left.
class TrackManager final : public engine::Component {
    ENGINE_TYPE(TrackManager)
public:
    void Initialise(const engine::Ref<WingsuitGameManager>& manager);
    void SetTrackEnabled(bool isEnabled);
    void PlayPreviewAnimation();
    void StopPreviewAnimation();
    void StartTrack();
    /// Lights the rings again and disarms the tube.
    void ResetTrack();
    void CheckpointTaken();
    /// Runs the camera move at the finish, and then asks for the result.
    void TrackFinished();
    /// Half for the time and half for the rings. It also keeps the best score.
    int CalculateReward(float seconds);
    int TrackNameTextId() const { return trackData ? trackData->trackNameTextId : -1; }
    /// For every ring within the target time.
    int MoneyReward() const { return trackData->moneyReward; }
    int TotalCheckpoints() const { return checkpoints.Count() - 1; }

    bool IsFinished = false;
    int BestScore = 0;
    int takenCheckpointsCount = 0;

private:
    /// The next ring ahead of him stands out.
    void OnFrame(float) override;
    float RingShare(int rings) const { return float(rings) / float(std::max(TotalCheckpoints(), 1)); }
    void ToggleCheckpoints(bool isOn);
    void ToggleOutOfBounds(bool isOn);
    void SetupFinishAnimation();
    void FinishTrack();

    engine::Held<WingsuitTrackData> trackData;
    engine::Ref<CameraMovingTargetLerp> previewAnimation, finishAnimation; ///< both may be missing
    engine::Ref<WingsuitGameManager> wingsuitGameManager;
    engine::Ref<OutOfBounds> outOfBounds; ///< may be missing
    engine::List<engine::Ref<Checkpoint>> checkpoints;
    engine::List<engine::Ref<engine::Renderer>> trackRenderers;
    bool m_IsFlown = false;
};

}
