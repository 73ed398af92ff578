#pragma once
#include "engine/audio/AudioClip.h"
#include "engine/core/Event.h"
#include "foundation/app/gameplay/GameplayManager.h"
#include "foundation/util/time/DurationTimer.h"

namespace engine {
class AudioSource;
}

namespace App {

class MusicPlayer;

/// The car radio. While it plays the background music rests.
class RadioPlayer final : public GameplayManager, public IUpdatableComponent {
    ENGINE_TYPE(RadioPlayer)
public:
    using Clips = engine::List<engine::Held<engine::AudioClip>>;
    struct Station {
        ENGINE_RECORD(Station)
        std::string Name;
        RadioPlayer::Clips Clips;
    };

    /// Starts after this delay, on the last station or on any.
    void StarRadio(float delay, bool randomStation);
    void Stop();
    void SetNextStation() { SetStation(true); }
    void SetPreviousStation() { SetStation(false); }

    bool IsStopped() const { return m_IsStopped; }
    /// "OFF" when it is.
    std::string Name() const;
    float Volume() const;
    void SetVolume(float volume);
    engine::Event<>& Changed() { return changed; }

    bool CanUpdate() const override;
    void Update(float deltaTime) override;

private:
    void OnInitialize() override;
    void Play();
    void SetStation(bool isForward);
    /// The next station with something to play, whose songs are then at hand; -1 when there is none.
    int GetStation(bool isForward, Clips& clips) const;
    /// Those enabled by the player.
    bool GetPlayableClips(int station, Clips& clips) const;

    engine::List<Station> stations;
    bool m_IsStopped = true;
    engine::Ref<MusicPlayer> musicPlayer; ///< may be missing
    engine::Ref<engine::AudioSource> audio;
    int currentStationIndex = -1;
    Clips stationClips; ///< the one played last stands first
    DurationTimer startTimer;
    engine::Event<> changed;
};

}
