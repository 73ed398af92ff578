#pragma once
#include "engine/assets/Asset.h"

namespace engine {

struct AssetLoader;

/// A sound, unpacked. Content keeps it as Ogg Vorbis.
class AudioClip final : public Asset {
    ENGINE_TYPE(AudioClip)
public:
    /// Samples of all channels side by side, -1..1; one channel or two.
    AudioClip(std::vector<int16_t> samples, int channels, int rate);
    ~AudioClip() override;

    float Length() const { return float(Frames()) / float(m_Rate); }   ///< seconds
    int Frames() const { return int(m_Samples.size()) / m_Channels; }
    int Channels() const { return m_Channels; }
    int Rate() const { return m_Rate; }                                ///< frames a second

    /// Loudness by pitch around a moment: `into` takes a power of two of bands, from 0 to half the rate. A full-scale tone
    /// gives about 1 in its band.
    void Spectrum(double seconds, bool isLooping, std::span<float> into) const;

private:
    friend class AudioMixer;
    static const AssetLoader s_Loader;

    std::vector<int16_t> m_Samples;
    int m_Channels, m_Rate;
    std::array<uint32_t, 2> m_Buffers{};   ///< as they are and mixed to one channel, made when first heard
};

}
