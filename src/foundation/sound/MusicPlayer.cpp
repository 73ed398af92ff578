/*
 * Keeps one music source alive across scenes and feeds it songs. OnCitySceneInitialized builds the
 * playlist and asks for autoplay, after which OnFrame starts the next song once the source has
 * fallen silent. Autoplay, pause, the intro flag and the playlist together decide whether OnFrame
 * acts, so other methods steer it by setting these.
 */
#include "foundation/sound/MusicPlayer.h"
#include "engine/audio/AudioSource.h"
#include "engine/core/Describe.h"
#include "engine/math/Random.h"
#include "foundation/app/scene/DontDestroyOnLoadManager.h"
#include "foundation/save/SettingsSaveEntity.h"
#include "foundation/util/extensions/CollectionExtensions.h"

ENGINE_DESCRIBE(App::MusicPlayer) {
    ENGINE_FIELD(Clips);
    ENGINE_FIELD(StartIndex);
}

namespace App {

void MusicPlayer::OnObjectCreated() {
    if (DontDestroyOnLoadManager::HasInstance<MusicPlayer>()) return Sceneling()->Destroy();
    // Detached first, so that it no longer hangs under an object of the scene.
    Sceneling()->SetParent({});
    DontDestroyOnLoadManager::DontDestroyOnLoad(this);
    audio = FindComponent<engine::AudioSource>();
}

void MusicPlayer::SetSettings(SettingsSaveEntity& settings) { settingsSave = &settings; }

void MusicPlayer::OnCitySceneInitialized(SettingsSaveEntity& settings) {
    constexpr int LeastMemory = 1800; // MB
    SetSettings(settings);
    SetIsPaused(false); // the last city was left from its pause menu
    if (settings.memoryRam < LeastMemory) return;
    // Built only once, so later cities keep the shuffled order. `Clips` stays whole, because
    // disabled songs are saved as indexes into it.
    if (!Playlist) {
        Playlist = Clips;
        Playlist->RemoveAll([&](const Clip& clip) { return IsIgnoredClip(clip); });
    }
    SetIsAutoPlay(true);
    if (isAutoPlay && !audio->IsPlaying()) PlayTrack(StartIndex);
}

void MusicPlayer::OnFrame(float) {
    if (isPaused || isPlayingIntro || !Playlist || !audio || !isAutoPlay || audio->IsPlaying()) return;
    // trackIndex starts at -1, which makes position 0 the next. With 12 songs, position 11 is the
    // last: 12 >= 12 shuffles and starts over at 0.
    const bool isPlayedThrough = trackIndex + 1 >= Playlist->Count();
    if (isPlayedThrough) CollectionExtensions::Shuffle(*Playlist);
    PlayTrack(isPlayedThrough ? 0 : trackIndex + 1);
}

void MusicPlayer::Play(const Clip& clip) {
    audio->SetClip(clip);
    audio->Play();
}

void MusicPlayer::Stop() {
    isAutoPlay = isWanted = false;
    audio->Stop();
}

void MusicPlayer::SetIsAutoPlay(bool value) {
    // Kept apart from isAutoPlay, so that the wish is remembered while the player has music
    // switched off.
    isWanted = value;
    isAutoPlay = value && settingsSave && settingsSave->musicEnabled;
    if (isAutoPlay) ValidateAndFixCurrentTrack();
}

void MusicPlayer::SetIsPaused(bool value) {
    isPaused = value;
    value ? audio->Pause() : audio->Resume();
}

void MusicPlayer::PlayTrack(int index) {
    if (!Playlist || Playlist->IsEmpty()) return;
    trackIndex = std::clamp(index, 0, Playlist->Count() - 1);
    Play((*Playlist)[trackIndex]);
}

void MusicPlayer::ValidateAndFixCurrentTrack() {
    // A song dropped from the playlist, or a clip from outside it, gives way to a random song;
    // without a clip there is nothing to replace.
    if (!Playlist || !audio->Clip() || Playlist->Contains(audio->Clip())) return;
    audio->Stop();
    if (!Playlist->IsEmpty()) PlayTrack(engine::Random::Range(0, Playlist->Count()));
}

bool MusicPlayer::IsPlaying(const Clip& clip) const { return audio->IsPlaying() && audio->Clip() == clip; }

bool MusicPlayer::IsIgnoredClip(const Clip& clip) const {
    return settingsSave && Clips.Contains(clip) && settingsSave->disabledSongIndexes.Contains(Clips.IndexOf(clip));
}

void MusicPlayer::AddToPlaylist(int track) {
    if (Playlist) Playlist->Add(Clips[track]);
    settingsSave->disabledSongIndexes.Remove(track);
    settingsSave->Save();
}

void MusicPlayer::RemoveFromPlaylist(int track) {
    if (Playlist) Playlist->Remove(Clips[track]);
    settingsSave->disabledSongIndexes.Add(track);
    settingsSave->Save();
}

void MusicPlayer::PlayIntroMusic(const Clip& clip) {
    // Only the first of several intro tunes in a row stores the volume, or a doubled one would be
    // taken for the original. 0.4 becomes 0.8, while 0.7 stops at 1.
    if (!std::exchange(isPlayingIntro, true)) originalVolume = audio->Volume();
    isAutoPlay = false;
    audio->SetVolume(std::min(originalVolume * 2, 1.f));
    Play(clip);
}

void MusicPlayer::ResumeNormalMusic() {
    isPlayingIntro = false;
    audio->SetVolume(originalVolume);
    SetIsAutoPlay(true);
    if (isAutoPlay && !audio->IsPlaying()) PlayTrack(StartIndex);
}

}
