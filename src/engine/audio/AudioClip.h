#pragma once
#include "engine/assets/Asset.h"
#include "engine/audio/AudioStream.h"

namespace engine {

struct AssetLoader;

/// A sound. Content keeps it as Ogg Vorbis; short ones are unpacked when they are loaded, long ones while they play.
class AudioClip final : public Asset {
    ENGINE_TYPE(AudioClip)
public:
    /// Samples of all channels side by side, -1..1; one channel or two.
    AudioClip(std::vector<int16_t> samples, int channels, int rate);
    explicit AudioClip(AudioStream::File file);
    ~AudioClip() override;

    float Length() const { return float(Frames()) / float(m_Rate); } ///< seconds
    int Frames() const { return m_Frames; }
    int Channels() const { return m_Channels; }
    int Rate() const { return m_Rate; } ///< frames a second
    bool IsStreamed() const { return bool(m_File); }
    const AudioStream::File& File() const { return m_File; } ///< of a streamed one

    /// Loudness by pitch around a moment: `into` takes a power of two of bands, from 0 to half the rate. A full-scale
    /// tone gives about 1 in its band.
    void Spectrum(double seconds, bool isLooping, std::span<float> into) const;

private:
    friend class AudioMixer;
    static const AssetLoader s_Loader;

    /// What a long one is asked for around one moment, kept for the next question.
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
    std::array<uint32_t, 2> m_Buffers{}; ///< as they are and mixed to one channel, made when first heard
};

}
