#pragma once
#include "engine/audio/AudioClip.h"
#include "engine/core/List.h"
#include "engine/scene/Component.h"

namespace engine {
class AudioSource;
}

namespace App {

class SettingsSaveEntity;

/// The background music of the city. One exists for the whole run; its playlist is shuffled each time it has played
/// through.
class MusicPlayer final : public engine::Component {
    ENGINE_TYPE(MusicPlayer)
public:
    using Clip = engine::Held<engine::AudioClip>;

    void OnCitySceneInitialized(SettingsSaveEntity& settings);
    /// Those of the running scene: each scene has its own.
    void SetSettings(SettingsSaveEntity& settings);
    /// Goes on with the playlist, unless the player has switched music off.
    void Play() { SetIsAutoPlay(true); }
    /// Plays it now, outside the order of the playlist.
    void Play(const Clip& clip);
    void Stop();
    bool IsAutoplay() const { return isAutoPlay; }
    /// Not beside a car's radio, nor where a scene has its own music; the player may have switched it off all the same.
    bool IsWanted() const { return isWanted; }
    void SetIsAutoPlay(bool value);
    bool IsPaused() const { return isPaused; }
    void SetIsPaused(bool value);
    /// By its position in the playlist, which is clamped.
    void PlayTrack(int index);
    bool IsPlaying(const Clip& clip) const;
    /// The player has switched this song off.
    bool IsIgnoredClip(const Clip& clip) const;
    // By the index in `Clips`; both are saved.
    void AddToPlaylist(int track);
    void RemoveFromPlaylist(int track);
    void PlayIntroMusic(const Clip& clip);
    void ResumeNormalMusic();

    engine::List<Clip> Clips;
    int StartIndex = 11;                        ///< position in the playlist
    std::optional<engine::List<Clip>> Playlist; ///< the songs that are on; never built on a device with little memory

private:
    void OnObjectCreated() override;
    void OnFrame(float) override;
    void ValidateAndFixCurrentTrack();

    engine::Ref<engine::AudioSource> audio;
    engine::Ref<SettingsSaveEntity> settingsSave;
    int trackIndex = -1; ///< the position last started
    bool isPaused = false, isAutoPlay = false, isWanted = false, isPlayingIntro = false;
    float originalVolume = 1; ///< before the intro tune
};

}
