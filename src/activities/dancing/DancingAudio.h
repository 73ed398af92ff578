#pragma once
#include "engine/core/Event.h"
#include "foundation/sound/AudioVolumeManager.h"

namespace App {

/// Detects beats in the bass of what a source plays, audibly or not. Between songs it also swings the camera.
class RhythmAnalyser final : public engine::Component {
    ENGINE_TYPE(RhythmAnalyser)
public:
    float sensitivity = 46; ///< 0..100; the higher, the smaller a rise in loudness that counts as a beat
    bool steersCamera = true;

private:
    void OnFrame(float) override;
    void OnLateFrame(float deltaTime) override;
    bool IsBeatAt(float seconds);

    engine::Ref<engine::AudioSource> m_Source;
    engine::Ref<engine::Sceneling> m_CameraPivot; ///< the camera swings round it
    engine::Event<> m_Beat;
    float m_Analysed = 0; ///< seconds into the clip
    float m_Average = 0;  ///< of the recent bass level
    bool m_WasLoud = false;
    float m_SwingPhase = 0; ///< radians
};

/// The songs stay audible whatever the volume settings are.
class DancingAudioVolumeManager final : public AudioVolumeManager {
    ENGINE_TYPE(DancingAudioVolumeManager)
public:
    void SetSoundsVolume(float) override;
    void SetMusicVolume(float level) override;

private:
    engine::Ref<engine::AudioSource> MusicPlayer, NotesPlayer;
};

}
