/*
 * Plays the spoken line of each dialogue page and lowers the music meanwhile. LoadAudio comes
 * first and fills the list that PlayAudioByPage indexes; stopping or releasing brings the music
 * back. The full music volume is always taken from the saved settings, so an interrupted fade
 * can't distort it.
 */
#include "activities/quests/dialogues/AudioDialogManager.h"
#include "engine/audio/AudioClip.h"
#include "engine/audio/AudioSource.h"
#include "engine/loop/Time.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/save/SaveEntities.h"
#include "foundation/sound/AudioVolumeManager.h"
#include "foundation/sound/CameraSounds.h"
#include "world/player/camera/CameraManager.h"

namespace App {

namespace {

constexpr float BackgroundVolumeMultiplier = 0.25f, LineVolume = 2;

engine::Runlet FadeMusicDown(engine::Ref<AudioVolumeManager> volumes, float volume) {
    // Takes about one second of real time, even if game time is slowed or paused. From 0.8 the
    // music passes 0.5 halfway and ends near 0.2.
    for (float progress = 0; progress < 1; progress += engine::Time::UnscaledDelta()) {
        volumes->SetMusicVolume(std::lerp(volume, volume * BackgroundVolumeMultiplier, progress));
        co_await engine::NextFrame();
    }
}

}

AudioDialogManager::AudioDialogManager(const engine::Ref<GameplayDirector>& director)
    : m_gameplayDirector(director),
      m_CameraSounds(director->CameraManager()->CameraSounds()),
      m_AudioVolumeManager(ServiceLocator::Get<AudioVolumeManager>(false)) {}

AudioDialogManager::~AudioDialogManager() = default;

void AudioDialogManager::LoadAudio(const engine::List<AudioData>& items) {
    Reset();
    for (const AudioData& item : items) {
        AudioLoadedData loaded{m_AudioLoadedDataItems.Count(), item, {}};
        if (item.AudioAssetReference().IsSet()) loaded.AudioClip = item.AudioAssetReference().Load();
        // An item without audio is added too, with an empty clip, so that index and page number
        // stay equal.
        m_AudioLoadedDataItems.Add(std::move(loaded));
    }
}

void AudioDialogManager::PlayAudioByPage(int page) {
    if (!IsLoadedAudio()) return;
    // Pages count from 0, and one past the end means that the dialogue has no more lines.
    if (page >= m_AudioLoadedDataItems.Count()) return StopAudio();
    const auto& clip = m_AudioLoadedDataItems[page].AudioClip;
    if (!clip) return;
    // Two fades at once would both set the volume.
    m_Fade.Stop();
    if (m_AudioVolumeManager)
        m_Fade = m_AudioVolumeManager->StartRunlet(
            FadeMusicDown(m_AudioVolumeManager, m_gameplayDirector->Saves()->settingsSave.musicVolume));
    m_CameraSounds->PlayOneShot(clip, LineVolume);
}

void AudioDialogManager::StopAudio() {
    if (m_CameraSounds && m_CameraSounds->AudioSource()) m_CameraSounds->AudioSource()->Stop();
    RestoreMusicVolume();
}

void AudioDialogManager::ReleaseAllAudio() {
    const auto source = m_CameraSounds ? m_CameraSounds->AudioSource() : nullptr;
    // The source would otherwise hold on to a clip after the list has dropped it.
    for (const AudioLoadedData& item : m_AudioLoadedDataItems)
        if (source && item.AudioClip && source->Clip() == item.AudioClip) source->SetClip({});
    Reset();
}

void AudioDialogManager::Reset() {
    m_AudioLoadedDataItems.Clear();
    RestoreMusicVolume();
}

void AudioDialogManager::RestoreMusicVolume() {
    // A fade still running would overwrite the restored volume in the next frame.
    m_Fade.Stop();
    if (m_AudioVolumeManager)
        m_AudioVolumeManager->SetMusicVolume(m_gameplayDirector->Saves()->settingsSave.musicVolume);
}

}
