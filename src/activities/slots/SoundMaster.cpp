#include "activities/slots/SoundMaster.h"
#include "engine/core/Describe.h"
#include "engine/storage/Preferences.h"

ENGINE_DESCRIBE(App::Slots::SoundMaster) {
    ENGINE_FIELD(music);
    ENGINE_FIELD(buttonClick);
    ENGINE_FIELD(openWindow);
    ENGINE_FIELD(closeWindow);
    ENGINE_FIELD(audioSoucesMaxCount);
    ENGINE_FIELD(saveSettings);
    ENGINE_FIELD(saveNameSound);
    ENGINE_FIELD(saveNameMusic);
    ENGINE_FIELD(saveNameVolume);
    ENGINE_FIELD(musicVolumeMult);
}
ENGINE_DESCRIBE(App::Slots::SlotSoundController) {
    ENGINE_FIELD(winCoins);
    ENGINE_FIELD(slotRotation);
    ENGINE_FIELD(slotLoose);
    ENGINE_FIELD(reelStop);
    ENGINE_FIELD(winFreeSpin);
    ENGINE_FIELD(bonusGame);
}
ENGINE_DESCRIBE(App::Slots::ButtonClickSound) { ENGINE_FIELD(clickSound); }
ENGINE_DESCRIBE(App::Slots::StartSound) {
    ENGINE_FIELD(startClip);
    ENGINE_FIELD(delay);
}

namespace App::Slots {

void SoundMaster::OnObjectCreated() {
    if (auto& store = engine::Preferences::Shared(); saveSettings) {
        for (const std::string& key : {saveNameSound, saveNameMusic})
            if (!store.Has(key)) store.SetInt(key, 1);
        m_SoundOn = store.GetInt(saveNameSound) > 0;
        m_MusicOn = store.GetInt(saveNameMusic) > 0;
        SetVolume(store.GetFloat(saveNameVolume, 1));
    }
    musicSource = CreateSource("music", true);
}

Ref<engine::AudioSource> SoundMaster::CreateSource(const char* name, bool loops) {
    const auto source = engine::Sceneling::Create(name, Sceneling())->AddComponent<engine::AudioSource>();
    source->SetPlayingByItself(false);
    source->SetSpatialBlend(0);
    source->SetLooping(loops);
    source->SetVolume(m_Volume);
    return source;
}

void SoundMaster::PlayClip(float delay, const ClipAsset& clip, Callback completion) {
    if (m_SoundOn && m_OneShots < audioSoucesMaxCount) StartRunlet(PlayOneShot(delay, clip, std::move(completion)));
}

Runlet SoundMaster::PlayOneShot(float delay, ClipAsset clip, Callback completion) {
    const auto source = CreateSource("SoundMasterAudioSourceAtPos", false);
    ++m_OneShots;
    if (delay > 0) co_await engine::Seconds(delay);
    source->SetClip(clip);
    if (clip) source->Play();
    while (source->IsPlaying()) co_await engine::NextFrame();
    --m_OneShots;
    source->Sceneling()->Destroy();
    if (completion) completion();
}

void SoundMaster::SetSound(bool isOn) {
    m_SoundOn = isOn;
    if (saveSettings) engine::Preferences::Shared().SetInt(saveNameSound, isOn);
}

void SoundMaster::SetVolume(float volume) {
    m_Volume = engine::Clamp01(volume);
    if (saveSettings) engine::Preferences::Shared().SetFloat(saveNameVolume, m_Volume);
    for (const auto& source : AllBelow<engine::AudioSource>(Sceneling()))
        source->SetVolume(source == musicSource ? MusicVolume() : m_Volume);
    ChangeVolumeEvent.Raise(m_Volume);
}

void SoundMaster::FadeMusic(float to, Callback done) {
    musicVolumeTween.Cancel();
    musicVolumeTween =
        engine::Tweens::Run(this, musicSource->Volume(), to, 1,
                            [this](float volume) { musicSource->SetVolume(volume); }, {.done = std::move(done)});
}

void SoundMaster::PlayCurrentMusic() {
    if (!music) return;
    if (!m_MusicOn) return StopMusic();
    if (!musicSource->IsPlaying()) musicSource->SetVolume(0);
    if (!musicSource->IsPlaying() || musicSource->Clip().Get() != music.Get()) {
        musicSource->SetClip(music);
        musicSource->Play();
    }
    FadeMusic(MusicVolume());
}

void SoundMaster::StopMusic() {
    FadeMusic(0, [this] { musicSource->Stop(); });
}

void SoundMaster::StopAllClip(bool stopMusic) {
    if (stopMusic) StopMusic();
    for (const auto& source : AllBelow<engine::AudioSource>(Sceneling()))
        if (source != musicSource) source->Stop();
}

void SoundMaster::StopPlayAll() {
    musicVolumeTween.Cancel();
    musicSource->Stop();
    StopAllClip(false);
}

void SlotSoundController::OnObjectCreated() {
    if (!Claim(this)) return;
    SoundMaster::OnObjectCreated();
    aSloop = CreateSource("loop", true);
}

void SlotSoundController::PlayLoopClip(float delay, const ClipAsset& clip) {
    if (!SoundOn() || !clip) return;
    aSloop->SetClip(clip);
    aSloop->PlayDelayed(delay);
}

void ButtonClickSound::OnFirstFrame() {
    FindComponent<engine::Button>()->Clicked().Add(this, [this] {
        if (clickSound)
            SlotSoundController::Instance->PlayClip(0, clickSound);
        else
            SlotSoundController::Instance->SoundPlayClick(0);
    });
}

}
