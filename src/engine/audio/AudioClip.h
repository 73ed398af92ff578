#pragma once
#include "engine/assets/Asset.h"
#include "engine/audio/AudioStream.h"
#include "engine/core/Jobs.h"

namespace engine {

struct AssetLoader;

/// A sound. Files of Ogg Vorbis stay packed: a worker decodes short ones when they are first played, long ones while
/// they play.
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
    bool IsStreamed() const { return m_File && m_Frames > int64_t(m_Rate) * LongestWhole; }
    const AudioStream::File& File() const { return m_File; } ///< empty when made from samples
    /// Begins to decode a short one that was never played, so that it is there when this frame's sound is mixed.
    void Prepare();

    /// The spectrum around a time: `into` takes a power-of-two number of bands, from 0 to half the sample rate. A
    /// full-scale tone gives about 1 in its band.
    void Spectrum(double seconds, bool isLooping, std::span<float> into) const;

private:
    friend class AudioMixer;
    static const AssetLoader s_Loader;
    static constexpr int LongestWhole = 15; ///< seconds; longer ones are streamed

    /// What a worker decodes, until the sound library has it.
    struct Decoded {
        std::vector<int16_t> samples;
        JobHandle job;
    };
    void Decode();

    /// Decoded samples of a packed clip, cached for the next spectrum query.
    struct Window {
        AudioStream stream;
        int64_t first = 0;
        std::vector<int16_t> samples;
    };
    std::span<const int16_t> Around(int64_t frame, int64_t count) const;

    std::vector<int16_t> m_Samples; ///< empty when it has a file
    AudioStream::File m_File;
    std::shared_ptr<Decoded> m_Decoded;
    int m_Channels, m_Rate, m_Frames;
    mutable std::unique_ptr<Window> m_Window;
    std::array<uint32_t, 2> m_Buffers{}; ///< original and mono downmix, created on first playback
};

}
