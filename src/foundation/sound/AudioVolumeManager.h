#pragma once
#include "engine/scene/Component.h"

namespace engine {
class AudioSource;
}

namespace App {

/// Applies the player's volumes, 0..1: that of sounds to all that is heard, that of music to the music player, which
/// does not follow the first.
class AudioVolumeManager : public engine::Component {
    ENGINE_TYPE(AudioVolumeManager)
public:
    virtual void SetSoundsVolume(float volume);
    virtual void SetMusicVolume(float volume);
    bool IsPaused() const { return isPaused; }
    /// Silences all but the music.
    void SetIsPaused(bool isPaused);

private:
    void OnObjectCreated() override { Init(); }
    void Init();

    engine::Ref<engine::AudioSource> musicSource; ///< may be missing
    bool initialized = false;
    bool isPaused = false;
    float volume = 1; ///< of sounds, as last set
};

}
