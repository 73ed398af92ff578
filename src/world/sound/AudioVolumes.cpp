/*
 * Applies the player's sound and music volumes, and silences sources while a view other than
 * gameplay is shown. One component follows the saved music settings by event. AudioVolumeManager
 * sets the listener's volume for sounds, while its music source ignores the listener and has a
 * volume of its own. AudioSourcePauseManager records the state of the sources in Pause and puts it
 * back in UnPause, so the two have to alternate.
 */
#include "engine/audio/AudioListener.h"
#include "engine/audio/AudioMixer.h"
#include "engine/core/Describe.h"
#include "foundation/app/Tags.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/gameplay/GameplayObject.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/save/SaveEntities.h"
#include "foundation/sound/AudioSourcePauseManager.h"
#include "foundation/sound/AudioVolumeManager.h"
#include "foundation/sound/CameraSounds.h"
#include "foundation/sound/MusicPlayer.h"
#include "world/sound/AudioManager.h"
#include "world/sound/RadioPlayer.h"

using engine::AudioListener;
using engine::AudioSource;
using engine::Ref;

namespace App {
namespace {

/// Keeps the sound source beside it at the volume of music.
class MusicVolumeAudioSource final : public GameplayObject {
    ENGINE_TYPE(MusicVolumeAudioSource)

    void OnInitialize() override {
        musicSource = FindComponent<AudioSource>();
        settingsSave = &gameplayDirector->Saves()->settingsSave;
        settingsSave->PropertySavedEvent.Add(this, &MusicVolumeAudioSource::Refresh);
        // The event tells only of later saves, so the present volume is set here.
        Refresh();
    }
    void OnDeinitialize() override {
        if (settingsSave) settingsSave->PropertySavedEvent.Remove(this, &MusicVolumeAudioSource::Refresh);
    }
    // Music that is switched off is set to volume 0; its source is not stopped.
    void Refresh() { musicSource->SetVolume(settingsSave->musicEnabled ? settingsSave->musicVolume : 0); }

    Ref<AudioSource> musicSource;
    Ref<SettingsSaveEntity> settingsSave;
};

}

// --- The player's volumes

void AudioVolumeManager::Init() {
    // The search for the music source runs once, and its result is kept even if there was none.
    if (std::exchange(initialized, true)) return;
    const auto player = ServiceLocator::GetSceneling(Tags::MusicPlayer, false);
    if (player) musicSource = player->FindComponent<AudioSource>();
    // Otherwise the volume of sounds would scale the music too, and SetIsPaused would silence it.
    if (musicSource) musicSource->SetIgnoringListener(true);
}

void AudioVolumeManager::SetSoundsVolume(float newVolume) {
    volume = newVolume;
    // During a pause the new volume is only remembered; SetIsPaused(false) applies it.
    if (!isPaused) AudioListener::SetVolume(volume);
}

void AudioVolumeManager::SetMusicVolume(float newVolume) {
    Init();
    if (musicSource) musicSource->SetVolume(newVolume);
}

void AudioVolumeManager::SetIsPaused(bool isNowPaused) {
    isPaused = isNowPaused;
    AudioListener::SetVolume(isPaused ? 0 : volume);
}

// --- Behind the screens

AudioSourceDataHolder::AudioSourceDataHolder(const Ref<engine::AudioSource>& source)
    : AudioSource(source), IsPlaying(source->IsPlaying()), IsMute(source->IsMuted()), IsEnabled(source->IsEnabled()) {}

void AudioSourcePauseManager::SetPauseByView(bool isGameplayView) {
    // Acts only on a change: back to gameplay while paused, or away from it while not. A second
    // Pause in a row would record the muted sources as if they had been so before.
    if (isGameplayView == m_IsActivated) isGameplayView ? UnPause() : Pause();
}

void AudioSourcePauseManager::Pause() {
    AudioSources.Clear();
    AudioSources.Reserve(50);
    // Each holder reads its source's state when it is made, so all are made before any source is
    // paused or muted.
    for (AudioSource* source : engine::AudioMixer::Sources())
        if (CanPauseBelow(source->Sceneling()->Root())) AudioSources.Add(AudioSourceDataHolder(source));
    for (const auto& held : AudioSources) {
        held.AudioSource->Pause();
        // Muted as well, so that a source started again during the pause is not heard.
        held.AudioSource->SetMuted(true);
    }
    m_IsActivated = true;
}

void AudioSourcePauseManager::UnPause() {
    Rollback();
    m_IsActivated = false;
}

/// Sources under the same root as a player of interface sounds or music keep playing.
bool AudioSourcePauseManager::CanPauseBelow(const Ref<engine::Sceneling>& root) {
    // A player that does not exist protects no root.
    const auto isAbove = [&](const auto& player) { return player && player->Sceneling()->Root() == root; };
    return !isAbove(ServiceLocator::Get<AudioManager>(false)) && !isAbove(ServiceLocator::Get<CameraSounds>(false)) &&
           !isAbove(ServiceLocator::Get<MusicPlayer>(false)) && !isAbove(ServiceLocator::Get<RadioPlayer>(false));
}

void AudioSourcePauseManager::Rollback() {
    for (const auto& held : AudioSources) {
        // The source may have been destroyed since Pause.
        if (!held.AudioSource) continue;
        // What was silent before stays so, and so does what has been switched off in the meantime.
        if (held.IsPlaying && held.AudioSource->IsActiveAndEnabled()) {
            if (held.AudioSource->IsPaused())
                held.AudioSource->Resume(); // perhaps no more than a short sound over its silent clip
            else
                held.AudioSource->Play();
        }
        // Back to its earlier value instead of simply off, as the source may have been muted
        // before the pause. This holds for sources that were not playing too.
        held.AudioSource->SetMuted(held.IsMute);
    }
    AudioSources.Clear();
}

}

ENGINE_DESCRIBE(App::AudioVolumeManager) {}
ENGINE_DESCRIBE(App::MusicVolumeAudioSource) {}
