/*
 * Manages the voices of one sound source: at most one for its clip, plus one for each one-shot. An
 * enabled source stands in the mixer's list, and starting, stopping and seeking work by editing
 * its voices; one that is cut off here goes through AudioMixer::Silence before it is dropped.
 * While no clip voice exists, m_Position holds the place where the next start begins.
 */
#include "engine/audio/AudioSource.h"
#include "engine/audio/AudioMixer.h"
#include "engine/loop/OfRun.h"

namespace engine {

AudioSource::AudioSource() = default;
AudioSource::~AudioSource() { OnObjectDisabled(); }

void AudioSource::OnObjectEnabled() {
    m_IsIn = true;
    m_HasPlace = false;
    m_Voices.reserve(4); // avoids early allocations
    AudioMixer::Sources().push_back(this);
    // Last, because playing is refused until m_IsIn is set.
    if (m_PlaysByItself) Play();
}

void AudioSource::OnObjectDisabled() {
    // Disabling, marking as destroyed and the destructor all lead here; only the first call does
    // the work.
    if (!std::exchange(m_IsIn, false)) return;
    Stop();
    std::erase(AudioMixer::Sources(), this);
}

/// In the world nothing sounds twice exactly alike. The game's own chances stay as they are. Never slower than
/// recorded: who waits for its length hears its end.
static void Vary(AudioVoice& voice) {
    static OfRun<std::minstd_rand> chance;
    static std::uniform_real_distribution<float> part(0, 1);
    constexpr float Pitch = 0.08f, Loudness = 0.1f; // shares; a decibel up or down
    voice.pitch += Pitch * part(*chance);
    // A draw of 0 gives a factor of 0.9, a draw of 0.75 one of 1.05.
    voice.volume *= 1 + Loudness * (2 * part(*chance) - 1);
}

// A paused clip voice goes on where it was and the delay is ignored; one that is not paused is
// replaced, so the clip starts over. One-shots are left alone, though the pause ends for them too.
void AudioSource::PlayDelayed(float seconds) {
    if (!m_IsIn) return;
    const bool wasPaused = std::exchange(m_IsPaused, false);
    const auto playing = std::ranges::find_if(m_Voices, [](const AudioVoice& voice) { return !voice.isOneShot; });
    if (playing != m_Voices.end()) {
        if (wasPaused) return;
        AudioMixer::Silence(*playing);
        m_Voices.erase(playing);
    }
    if (!m_Clip) return;
    m_Clip->Prepare();
    AudioVoice voice{m_Clip};
    voice.delay = std::max(seconds, 0.0f);
    // The set position counts for one start: 1.5 s at 48000 frames a second puts the cursor at
    // 72000, and the start after that begins at 0 again.
    voice.cursor = double(std::exchange(m_Position, 0.0f)) * m_Clip->Rate();
    if (m_SpatialBlend > 0 && !m_Loops && !m_Clip->IsStreamed()) Vary(voice);
    m_Voices.push_back(std::move(voice));
}

void AudioSource::PlayOneShot(const Held<AudioClip>& clip, float volume) {
    if (!m_IsIn || !clip) return;
    clip->Prepare();
    AudioVoice voice{clip, true, std::max(volume, 0.0f)};
    if (m_SpatialBlend > 0) Vary(voice);
    m_Voices.push_back(std::move(voice));
}

void AudioSource::Stop() {
    for (AudioVoice& voice : m_Voices) AudioMixer::Silence(voice);
    m_Voices.clear();
    m_IsPaused = false;
    m_Position = 0;
}

void AudioSource::Pause() { m_IsPaused = !m_Voices.empty(); }
bool AudioSource::IsPlaying() const { return !m_Voices.empty() && !m_IsPaused; }

float AudioSource::PlayPosition() const {
    for (const AudioVoice& voice : m_Voices)
        if (!voice.isOneShot) return float(voice.cursor / voice.clip->Rate());
    return m_Position;
}

void AudioSource::SetPlayPosition(float seconds) {
    seconds = m_Clip ? std::clamp(seconds, 0.0f, m_Clip->Length()) : 0;
    for (AudioVoice& voice : m_Voices)
        if (!voice.isOneShot) {
            voice.cursor = double(seconds) * voice.clip->Rate();
            AudioMixer::Seek(voice);
            return;
        }
    // No clip voice to move, so the next start picks this up.
    m_Position = seconds;
}

void AudioSource::SetClip(const Held<AudioClip>& clip) {
    if (clip == m_Clip) return;
    // One-shots hold a clip of their own and play on.
    std::erase_if(m_Voices, [](AudioVoice& voice) {
        if (!voice.isOneShot) AudioMixer::Silence(voice);
        return !voice.isOneShot;
    });
    m_Clip = clip;
    m_Position = 0;
}

void AudioSource::Spectrum(std::span<float> into) const {
    std::ranges::fill(into, 0.0f);
    if (m_IsPaused) return;
    for (const AudioVoice& voice : m_Voices)
        if (!voice.isOneShot && voice.delay <= 0)
            voice.clip->Spectrum(voice.cursor / voice.clip->Rate(), m_Loops, into);
}

float AudioSource::Fade(float distance) const {
    // Comes first: past this and the minimum check the distance lies between the two, so the
    // linear divisor is above zero.
    if (distance >= m_MaxDistance) return 0;
    if (m_Rolloff == AudioRolloff::Curve && !m_RolloffCurve.IsEmpty())
        return std::clamp(m_RolloffCurve.At(distance / m_MaxDistance), 0.0f, 1.0f);
    if (distance <= m_MinDistance) return 1;
    if (m_Rolloff != AudioRolloff::Logarithmic) return (m_MaxDistance - distance) / (m_MaxDistance - m_MinDistance);
    // `last` is what the inverse law leaves at the maximum; taking it off makes the fade end at 0.
    // With 1 and 500 it is 0.002, and distance 2 gives 0.498 / 0.998, about 0.499. The floor of
    // 0.01 keeps a zero minimum from silencing every distance.
    const float smallest = std::max(m_MinDistance, 0.01f), last = smallest / m_MaxDistance;
    return (smallest / distance - last) / (1 - last);
}

}

ENGINE_DESCRIBE(engine::AudioGroup) { ENGINE_FIELD(m_Volume); }
ENGINE_DESCRIBE_ENUM(engine::AudioRolloff) { type.values = {{"Logarithmic", 0}, {"Linear", 1}, {"Curve", 2}}; }

ENGINE_DESCRIBE(engine::AudioSource) {
    using engine::AudioSource;
    ENGINE_FIELD(m_Clip);
    ENGINE_FIELD(m_Group);
    ENGINE_FIELD(m_Volume);
    ENGINE_FIELD(m_Pitch);
    ENGINE_FIELD(m_Loops);
    ENGINE_FIELD(m_IsMuted);
    ENGINE_FIELD(m_PlaysByItself);
    ENGINE_FIELD(m_IgnoresListener);
    ENGINE_FIELD(m_SpatialBlend);
    ENGINE_FIELD(m_Doppler);
    ENGINE_FIELD(m_Priority);
    ENGINE_FIELD(m_MinDistance);
    ENGINE_FIELD(m_MaxDistance);
    ENGINE_FIELD(m_Rolloff);
    ENGINE_FIELD(m_RolloffCurve);
    type.Operation("Play", &AudioSource::Play);
    type.Operation("Stop", &AudioSource::Stop);
    type.Operation("Pause", &AudioSource::Pause);
}
