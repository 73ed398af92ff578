#pragma once
#include "engine/core/List.h"
#include "engine/render/Material.h"
#include "foundation/app/gameplay/GameplayManager.h"

namespace engine {
class AudioSource;
}

namespace App {
class EnvironmentManager;
class PlayerAgent;
class ThirdPersonCamera;
class WingsuitData;
class WingsuitGlobalSettings;
}

namespace App::AerialMinigames::Wingsuit {

class TrackManager;
class WingsuitMembrane;

/// What the result screen shows. The reward is paid already.
struct ResultViewDataContext final : engine::Object {
    void AddRewards(int amount) { Reward += amount; }

    std::string Checkpoints;
    float Time = 0; ///< seconds
    int Reward = 0;
};

/// The wingsuit courses: the choice of course and suit, the run, and its three ends. The screens drive it by messages.
class WingsuitGameManager final : public GameplayManager {
    ENGINE_TYPE(WingsuitGameManager)
public:
    const engine::Ref<TrackManager>& CurrentTrack() const { return tracks[size_t(SelectedTrackId)]; }
    WingsuitData& CurrentWingsuit() const;
    const engine::Ref<engine::Sceneling>& SpawnPoint() const { return spawnPoint; }
    bool IsFinishResultsState() const { return isFinishResultsState; }
    /// Of the last flight that reached the finish line.
    const std::shared_ptr<ResultViewDataContext>& Result() const { return m_Result; }
    void Pay(int money);
    engine::Color SuitColor() const { return m_SuitColors[size_t(SelectedWingsuitId)]; }
    /// The higher, the greater the share of the rings.
    void PlayCheckpointSound(float fraction);
    void PlayStartSound();
    void PlayEndSound();

    int SelectedTrackId = 0, SelectedWingsuitId = 0;

private:
    struct BodyShape {
        engine::Vector3 center;
        engine::Vector2 radiusHeight;
        int direction = 1;
        float drag = 0;
    };

    void OnInitialize() override;
    void OnRun() override;
    void OnFrame(float deltaTime) override;
    void OnDeinitialize() override;
    void Subscribe();
    /// Returns the previous shape.
    BodyShape AdjustPlayerCapsuleCollider(const BodyShape& shape);
    void SwitchTrack(int step);
    void SwitchWingsuit(int step);
    void FreezePlayer();
    void ReleasePlayer();
    void OnWipeout();
    void OnFinishLine();
    void OnReturnToSelection();
    void OnExitClicked();
    void SaveWingsuit();

    engine::Ref<WingsuitGlobalSettings> settings;
    engine::Ref<EnvironmentManager> environment;
    engine::Ref<engine::Sceneling> spawnPoint, wingsuitAudio;
    engine::Ref<PlayerAgent> player;
    engine::Ref<WingsuitMembrane> m_Membrane;
    engine::Held<engine::Material> m_Cloth;   ///< of the membrane
    engine::List<engine::Color> m_SuitColors; ///< by suit
    engine::Ref<ThirdPersonCamera> cameraController;
    engine::List<engine::Ref<TrackManager>> tracks;
    engine::Vector3 anchorInitPosition;
    engine::Quaternion anchorInitRotation;
    BodyShape playerStartingShape;
    engine::Ref<engine::AudioSource> checkpointSound, letsGoSound, endSound, wipeoutSound;
    engine::CallHandle m_Reset;        ///< after a wipe-out
    bool isFinishResultsState = false; ///< from the finish line until the result is accepted
    bool m_IsFlying = false;
    bool m_IsChoosing = false; ///< course and suit
    float m_FlightTime = 0;    ///< seconds
    std::shared_ptr<ResultViewDataContext> m_Result;
};

}
