/*
 * Turns the bass of a playing clip into beat events, swings the camera while that is switched on,
 * and applies the volume settings of the dancing scene. Each frame the analyser walks the clip up
 * to the play position and compares the bass there with a running average. The volume manager
 * keeps the music above a floor.
 */
#include "activities/dancing/DancingAudio.h"
#include "engine/audio/AudioListener.h"
#include "engine/audio/AudioSource.h"
#include "engine/core/Describe.h"
#include "engine/render/Camera.h"

ENGINE_DESCRIBE(App::RhythmAnalyser) {
    ENGINE_FIELD(sensitivity);
    ENGINE_FIELD(m_Source);
    ENGINE_FIELD(m_CameraPivot);
    type.Event("Beat", &App::RhythmAnalyser::m_Beat);
}
ENGINE_DESCRIBE(App::DancingAudioVolumeManager) {
    ENGINE_FIELD(MusicPlayer);
    ENGINE_FIELD(NotesPlayer);
}

namespace App {

void RhythmAnalyser::OnFrame(float) {
    // The clip is sampled at a fixed step, so that the same beats are found at every frame rate.
    constexpr float Step = 0.02f, MaxCatchUp = 0.3f;
    if (!m_Source->IsPlaying()) return;
    const float position = m_Source->PlayPosition();
    // After a seek or a new clip the walk restarts here instead of running through the gap.
    if (std::abs(position - m_Analysed) > MaxCatchUp) m_Analysed = position;
    for (; m_Analysed <= position; m_Analysed += Step)
        if (IsBeatAt(m_Analysed)) m_Beat.Raise();
}

bool RhythmAnalyser::IsBeatAt(float seconds) {
    constexpr float Silence = 0.01f, AverageRate = 0.15f;
    std::array<float, 256> bands;
    m_Source->Clip()->Spectrum(seconds, false, bands);
    const float bass = bands[1] + bands[2] + bands[3];
    // At sensitivity 46 the factor is 1.1 + 54 / 200 = 1.37.
    const bool isLoud = bass > Silence + m_Average * (1.1f + (100 - sensitivity) / 200);
    m_Average = engine::Lerp(m_Average, bass, AverageRate);
    // The exchange stands on the left so that it runs for every sample; a long loud passage is one
    // beat.
    return !std::exchange(m_WasLoud, isLoud) && isLoud;
}

void RhythmAnalyser::OnLateFrame(float deltaTime) {
    constexpr float Speed = 0.35f, Degrees = 12;
    const auto camera = engine::Camera::Main();
    if (!steersCamera) m_SwingPhase = 0;
    if (!steersCamera || !camera) return;
    const float before = std::sin(m_SwingPhase);
    m_SwingPhase += Speed * deltaTime;
    // Turning by the change of the sine keeps the swing within 12 degrees of its start.
    camera->Sceneling()->RotateAround(m_CameraPivot->Position(), engine::Vector3::Up,
                                      (std::sin(m_SwingPhase) - before) * Degrees);
}

void DancingAudioVolumeManager::SetSoundsVolume(float) { engine::AudioListener::SetVolume(1); }

void DancingAudioVolumeManager::SetMusicVolume(float level) {
    MusicPlayer->SetIgnoringListener(true);
    MusicPlayer->SetVolume(std::clamp(level, 0.35f, 1.0f));
    NotesPlayer->SetIgnoringListener(true);
    NotesPlayer->SetVolume(1);
}

}
