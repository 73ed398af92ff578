#pragma once
#include "engine/audio/AudioClip.h"
#include "engine/math/Curve.h"
#include "engine/scene/Component.h"

namespace engine {

/// Sources that share one volume.
class AudioGroup final : public Asset {
    ENGINE_TYPE(AudioGroup)
public:
    float m_Volume = 1;
};

/// Distance attenuation, from full volume at the minimum distance to silence at the maximum.
enum class AudioRolloff : uint8_t {
    Logarithmic, ///< as in the open: half at twice the distance
    Linear,
    Curve ///< drawn over 0..1 of the largest distance; linear while nothing is drawn
};

/// A positional sound source. Plays in real time, regardless of the time scale.
class AudioSource final : public Builtin {
    ENGINE_TYPE(AudioSource)
public:
    AudioSource();
    ~AudioSource() override;

    /// From the start or from the position set before; after a pause from where it was.
    void Play() { PlayDelayed(0); }
    void PlayDelayed(float seconds);
    /// Over whatever plays already. The volume factor may exceed 1.
    void PlayOneShot(const Held<AudioClip>& clip, float volume = 1);
    /// Ends the one-shots too.
    void Stop();
    void Pause();
    /// Unpauses; does not start playback.
    void Resume() { m_IsPaused = false; }
    /// Also while one-shots play; not while paused.
    bool IsPlaying() const;
    bool IsPaused() const { return m_IsPaused; }

    float PlayPosition() const; ///< seconds
    void SetPlayPosition(float seconds);
    /// The spectrum of the playing clip, audible or not; zeros while stopped.
    void Spectrum(std::span<float> into) const;

    const Held<AudioClip>& Clip() const { return m_Clip; }
    void SetClip(const Held<AudioClip>& clip);
    const Held<AudioGroup>& Group() const { return m_Group; }
    void SetGroup(const Held<AudioGroup>& group) { m_Group = group; }
    float Volume() const { return m_Volume; }
    void SetVolume(float volume) { m_Volume = std::clamp(volume, 0.0f, 1.0f); }
    float Pitch() const { return m_Pitch; }
    void SetPitch(float pitch) { m_Pitch = pitch; }
    bool IsLooping() const { return m_Loops; }
    void SetLooping(bool loops) { m_Loops = loops; }
    bool IsMuted() const { return m_IsMuted; }
    void SetMuted(bool isMuted) { m_IsMuted = isMuted; }
    bool PlaysByItself() const { return m_PlaysByItself; }
    void SetPlayingByItself(bool plays) { m_PlaysByItself = plays; }
    bool IsIgnoringListener() const { return m_IgnoresListener; }
    void SetIgnoringListener(bool ignores) { m_IgnoresListener = ignores; }
    float SpatialBlend() const { return m_SpatialBlend; }
    void SetSpatialBlend(float blend) { m_SpatialBlend = std::clamp(blend, 0.0f, 1.0f); }
    float Doppler() const { return m_Doppler; }
    void SetDoppler(float level) { m_Doppler = level; }
    int Priority() const { return m_Priority; }
    void SetPriority(int priority) { m_Priority = priority; }
    float MinDistance() const { return m_MinDistance; }
    void SetMinDistance(float metres) { m_MinDistance = metres; }
    float MaxDistance() const { return m_MaxDistance; }
    void SetMaxDistance(float metres) { m_MaxDistance = metres; }
    AudioRolloff Rolloff() const { return m_Rolloff; }
    void SetRolloff(AudioRolloff rolloff) { m_Rolloff = rolloff; }
    void SetRolloffCurve(Curve curve) { m_RolloffCurve = std::move(curve); }

    /// Attenuation at this distance, 0..1.
    float Fade(float distance) const;

private:
    friend class AudioMixer;
    void OnObjectEnabled() override;
    void OnObjectDisabled() override;
    void OnMarkedDestroyed() override { OnObjectDisabled(); }

    Held<AudioClip> m_Clip;
    Held<AudioGroup> m_Group;
    float m_Volume = 1;
    float m_Pitch = 1; ///< also the speed
    bool m_Loops = false;
    bool m_IsMuted = false;
    bool m_PlaysByItself = true;    ///< at every activation of its object
    bool m_IgnoresListener = false; ///< its volume and its switch
    float m_SpatialBlend = 0;       ///< 0: 2D, 1: 3D
    float m_Doppler = 1;            ///< 0..5
    int m_Priority = 128;           ///< 0 is heard first when there are too many, 256 last
    float m_MinDistance = 1, m_MaxDistance = 500;
    AudioRolloff m_Rolloff = AudioRolloff::Logarithmic;
    Curve m_RolloffCurve;

    std::vector<struct AudioVoice> m_Voices;
    float m_Position = 0; ///< seconds, where the clip starts next
    bool m_IsPaused = false;
    bool m_IsIn = false;
    bool m_HasPlace = false;
    Vector3 m_Place, m_Velocity;
};

}
