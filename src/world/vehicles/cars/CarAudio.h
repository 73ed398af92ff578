#pragma once
#include "engine/audio/AudioSource.h"

namespace engine {
class Body;
}

namespace App {

class ISoundableCar;
class RealisticEngineSound;

/// The short sounds of a car; each may be missing.
class CarSounds : public engine::Component {
    ENGINE_TYPE(CarSounds)
public:
    engine::Ref<engine::AudioSource> crash, openDoor, closeDoor;
    engine::Ref<engine::AudioSource> horn; ///< of drivers who are held up or hit
};

/// A plain engine sound from the revs, and the crash sound. It leaves the engine to a `RealisticEngineSound` where the
/// car has one.
class CarAudio final : public engine::Component {
    ENGINE_TYPE(CarAudio)
public:
    enum class EngineAudioOptions : int32_t { Simple, FourChannel };

private:
    void OnObjectCreated() override;
    void OnObjectDisabled() override { StopSound(); }
    void OnFrame(float) override;
    void OnContactEnter(const engine::Contact&) override;
    void StartSound();
    void StopSound();
    void UpdateSound();
    engine::Ref<engine::AudioSource> AddEngineSource(const engine::Held<engine::AudioClip>& clip);

    EngineAudioOptions engineSoundStyle = EngineAudioOptions::FourChannel;
    /// `Simple` plays `highAccelClip`.
    engine::Held<engine::AudioClip> lowAccelClip, lowDecelClip, highAccelClip, highDecelClip;
    float pitchMultiplier = 1;
    float lowPitchMin = 1; ///< at no revs
    float lowPitchMax = 6; ///< at full revs
    float highPitchMultiplier = 0.25f;
    float maxRolloffDistance = 500; ///< metres to the camera; farther away it has no sources
    float dopplerLevel = 1;
    bool useDoppler = true;

    engine::Ref<engine::AudioSource> m_LowAccel, m_LowDecel, m_HighAccel, m_HighDecel;
    bool m_StartedSound = false;
    engine::Ref<ISoundableCar> soundableCar;
    engine::Ref<CarSounds> carSounds;
    engine::Ref<engine::Body> _rigidbody;
    engine::Ref<RealisticEngineSound> realEngineSounds;
};

}
