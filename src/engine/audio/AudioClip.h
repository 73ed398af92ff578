#pragma once
#include "engine/assets/Asset.h"
#include "engine/audio/AudioStream.h"

namespace engine {

struct AssetLoader;

/// A sound, stored as Ogg Vorbis. Short clips are decoded on load, long ones are streamed.
class AudioClip final : public Asset {
    ENGINE_TYPE(AudioClip)
public:
    /// Interleaved samples, mono or stereo.
    AudioClip(std::vector<int16_t> samples, int channels, int rate);
    explicit AudioClip(AudioStream::File file);
    ~AudioClip() override;

    float Length() const { return float(Frames()) / float(m_Rate); } ///< seconds
    int Frames() const { return m_Frames; }
    int Channels() const { return m_Channels; }
    int Rate() const { return m_Rate; } ///< frames a second
    bool IsStreamed() const { return bool(m_File); }
    const AudioStream::File& File() const { return m_File; } ///< of a streamed one

    /// The spectrum around a time: `into` takes a power-of-two number of bands, from 0 to half the sample rate. A
    /// full-scale tone gives about 1 in its band.
    void Spectrum(double seconds, bool isLooping, std::span<float> into) const;

private:
    friend class AudioMixer;
    static const AssetLoader s_Loader;

    /// Decoded samples of a streamed clip, cached for the next spectrum query.
    struct Window {
        AudioStream stream;
        int64_t first = 0;
        std::vector<int16_t> samples;
    };
    std::span<const int16_t> Around(int64_t frame, int64_t count) const;

    std::vector<int16_t> m_Samples;
    AudioStream::File m_File; ///< of a streamed one
    int m_Channels, m_Rate, m_Frames;
    mutable std::unique_ptr<Window> m_Window;
    std::array<uint32_t, 2> m_Buffers{}; ///< original and mono downmix, created on first playback
};

}
