#pragma once
#include "engine/core/List.h"
#include "engine/core/Ref.h"

namespace engine {
class AudioSource;
class Sceneling;
}

namespace App {

/// A sound source as it was before a pause.
struct AudioSourceDataHolder {
    explicit AudioSourceDataHolder(const engine::Ref<engine::AudioSource>& source);

    engine::Ref<engine::AudioSource> AudioSource;
    bool IsPlaying, IsMute, IsEnabled;
};

/// Silences the world behind the screens, but not the screens themselves, the music and the radio.
class AudioSourcePauseManager {
public:
    void SetPauseByView(bool isGameplayView);
    void Pause();
    void UnPause();
    bool IsActivated() const { return m_IsActivated; }

private:
    static bool CanPauseBelow(const engine::Ref<engine::Sceneling>& root);
    void Rollback();

    bool m_IsActivated = false;
    engine::List<AudioSourceDataHolder> AudioSources;
};

}
