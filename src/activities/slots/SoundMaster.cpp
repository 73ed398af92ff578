/*
 * Plays the slot scene's music, one-shot clips and looping clip, and stores the switches and the
 * volume. Each one-shot gets a source of its own, which PlayOneShot destroys when the clip ends,
 * whereas music and loop keep theirs for reuse. Sources are made as children of this object, which
 * is how ApplyVolume and StopAllClip find them. Music changes its loudness through a single tween
 * that FadeMusic replaces.
 */
#include "activities/slots/SoundMaster.h"
#include "engine/core/Describe.h"
#include "engine/scene/Scene.h"
#include "engine/storage/Preferences.h"
#include "foundation/util/extensions/CustomVelmoExtensions.h"
#include "foundation/util/scene/QvAudioObject.h"

// Lists the configured fields; sources, the current music, the tween and the switches are state of
// the running scene and stay out.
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
    // Chooses the music without starting it; PlayCurrentMusic does that.
    currentMusic = music;
}

Ref<engine::AudioSource> SoundMaster::CreateSource(const char* name, bool loops) {
    const auto source = engine::Sceneling::Create(name, Sceneling())->AddComponent<engine::AudioSource>();
    source->SetPlayingByItself(false);
    source->SetSpatialBlend(0);
    source->SetLooping(loops);
    source->SetVolume(m_Volume);
    return source;
}

void SoundMaster::SoundPlayClipAtPos(float delay, const ClipAsset& clip, Vector3 position, float volumeMultiplier,
                                     Callback completion) {
    // Finished sources were destroyed but their entries remain. Without this step they would fill
    // the list up to audioSoucesMaxCount and no further clip would play.
    tempAudioSources.RemoveAll([](const auto& source) { return !source; });
    // A clip that still waits for its delay counts too, as its source is made right away.
    if (!m_SoundOn || tempAudioSources.Count() >= audioSoucesMaxCount) return;
    const auto source = tempAudioSources.Add(CreateSource("SoundMasterAudioSourceAtPos", false));
    source->Sceneling()->AddComponent<QvAudioObject>();
    source->Sceneling()->SetPosition(position);
    source->SetVolume(volumeMultiplier * m_Volume);
    source->SetClip(clip);
    StartRunlet(PlayOneShot(source, delay, std::move(completion)));
}

// `StopPlayAll` may destroy the source at any time.
Runlet SoundMaster::PlayOneShot(Ref<engine::AudioSource> source, float delay, Callback completion) {
    if (delay > 0) co_await engine::Seconds(delay);
    if (source && source->Clip()) source->Play();
    while (source && source->IsPlaying()) co_await engine::NextFrame();
    if (source) source->Sceneling()->Destroy();
    if (completion) completion();
}

void SoundMaster::SetMusic(bool isOn) {
    m_MusicOn = isOn;
    if (saveSettings) engine::Preferences::Shared().SetInt(saveNameMusic, isOn);
    PlayCurrentMusic();
}

void SoundMaster::SetSound(bool isOn) {
    m_SoundOn = isOn;
    if (saveSettings) engine::Preferences::Shared().SetInt(saveNameSound, isOn);
}

// The event is raised even if the clamped volume is the same as before.
void SoundMaster::SetVolume(float volume) {
    m_Volume = engine::Clamp01(volume);
    if (saveSettings) engine::Preferences::Shared().SetFloat(saveNameVolume, m_Volume);
    ApplyVolume();
    ChangeVolumeEvent.Raise(m_Volume);
}

void SoundMaster::ApplyVolume() {
    for (const auto& source : GetComponentsInChildrenSafe<engine::AudioSource>(Sceneling(), true))
        source->SetVolume(source == musicSource ? MusicVolume() : m_Volume);
    // A running fade still aims at the old volume, so it is replaced by one towards the new. With
    // music off, the fade to silence is left to finish.
    if (musicVolumeTween && m_MusicOn) FadeMusic(MusicVolume());
}

void SoundMaster::FadeMusic(float to, Callback done) {
    // Two tweens would both write the volume, so the old one goes first. The new one starts from
    // the level reached, which avoids a jump.
    musicVolumeTween.Cancel();
    musicVolumeTween =
        engine::Tweens::Run(this, musicSource->Volume(), to, 1,
                            [this](float volume) { musicSource->SetVolume(volume); }, {.done = std::move(done)});
}

void SoundMaster::PlayCurrentMusic() {
    if (!currentMusic) return;
    if (!m_MusicOn) return StopMusic();
    if (!musicSource) {
        musicSource = CreateSource("music", true);
        musicSource->Sceneling()->AddComponent<QvAudioObject>();
    }
    // A source at rest starts silent and fades in; one that is still fading out keeps its level
    // and rises from there.
    if (!musicSource->IsPlaying()) musicSource->SetVolume(0);
    // The same clip is not restarted while it plays, so repeated calls are harmless to the music's
    // position.
    if (!musicSource->IsPlaying() || musicSource->Clip().Get() != currentMusic.Get()) {
        musicSource->SetClip(currentMusic);
        musicSource->Play();
    }
    FadeMusic(MusicVolume());
}

void SoundMaster::StopMusic() {
    // The source is stopped when the fade has ended, as stopping at once would cut the music off.
    if (musicSource) FadeMusic(0, [this] { musicSource->Stop(); });
}

void SoundMaster::StopAllClip(bool stopMusic) {
    if (stopMusic) StopMusic();
    for (const auto& source : GetComponentsInChildrenSafe<engine::AudioSource>(Sceneling(), true))
        if (source != musicSource) source->Stop();
}

void SoundMaster::StopPlayAll() {
    // The tween writes to the music source, which carries the mark and is destroyed below, so it
    // has to be cancelled first. PlayCurrentMusic makes a new source later.
    musicVolumeTween.Cancel();
    List<Ref<QvAudioObject>> marked;
    engine::Scenes::FindAll(marked);
    for (const auto& marker : marked) marker->Sceneling()->Destroy();
    StopAllClip(false); // the loop carries no mark
}

void SlotSoundController::OnObjectCreated() {
    // A second controller is being destroyed, so it must neither load settings nor make a source.
    if (!Claim(this)) return;
    SoundMaster::OnObjectCreated();
    // Comes after the settings are loaded because CreateSource gives the source the current
    // volume.
    aSloop = CreateSource("loop", true);
}

void SlotSoundController::PlayLoopClip(float delay, const ClipAsset& clip, Callback completion) {
    // The completion is dropped as well when sound is off or there is no clip.
    if (!SoundOn() || !clip) return;
    aSloop->SetClip(clip);
    aSloop->PlayDelayed(delay);
    if (completion) StartRunlet(AwaitLoop(std::move(completion)));
}

Runlet SlotSoundController::AwaitLoop(Callback completion) {
    while (aSloop->IsPlaying()) co_await engine::NextFrame();
    completion();
}

void ButtonClickSound::OnFirstFrame() {
    FindComponent<engine::Button>()->Clicked().Add(this, [this] {
        // Looked up at each click, not once at the start, so a click without a controller does
        // nothing.
        if (!SlotSoundController::Instance) return;
        if (clickSound)
            SlotSoundController::Instance->PlayClip(0, clickSound);
        else
            SlotSoundController::Instance->SoundPlayClick(0);
    });
}

}
