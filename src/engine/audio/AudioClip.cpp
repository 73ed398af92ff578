#include "engine/audio/AudioClip.h"
#include "engine/assets/Assets.h"
#include "engine/audio/AudioMixer.h"
#include "engine/core/Text.h"
#include "engine/math/Math.h"
#include <complex>
#define STB_VORBIS_NO_PUSHDATA_API
#include <stb/stb_vorbis.h>

namespace engine {

namespace {

struct Unpacked {
    std::vector<int16_t> samples;
    int channels = 0, rate = 0;
};

std::shared_ptr<Unpacked> Unpack(const std::string& path) {
    int fault = 0;
    const std::unique_ptr<stb_vorbis, void (*)(stb_vorbis*)> file(stb_vorbis_open_filename(path.c_str(), &fault, nullptr), stb_vorbis_close);
    if (!file) Raise(Format("is no Ogg Vorbis sound (fault {0})", fault));
    const stb_vorbis_info info = stb_vorbis_get_info(file.get());
    auto sound = std::make_shared<Unpacked>();
    sound->channels = std::min(info.channels, 2);
    sound->rate = int(info.sample_rate);
    sound->samples.resize(size_t(stb_vorbis_stream_length_in_samples(file.get())) * sound->channels);
    size_t at = 0;
    while (at < sound->samples.size()) {
        const int frames = stb_vorbis_get_samples_short_interleaved(file.get(), sound->channels, &sound->samples[at], int(std::min<size_t>(sound->samples.size() - at, 1 << 16)));
        if (frames == 0) break;
        at += size_t(frames) * sound->channels;
    }
    sound->samples.resize(at);
    if (at == 0) Raise("is an empty sound");
    return sound;
}

/// In place, for a power of two of values.
void Transform(std::vector<std::complex<float>>& values) {
    const size_t count = values.size();
    for (size_t i = 1, j = 0; i < count; ++i) {
        size_t bit = count >> 1;
        for (; j & bit; bit >>= 1) j ^= bit;
        j ^= bit;
        if (i < j) std::swap(values[i], values[j]);
    }
    for (size_t length = 2; length <= count; length *= 2) {
        const std::complex<float> turn = std::polar(1.0f, -2 * Pi / float(length));
        for (size_t start = 0; start < count; start += length) {
            std::complex<float> factor = 1;
            for (size_t i = start; i < start + length / 2; ++i, factor *= turn) {
                const std::complex<float> odd = values[i + length / 2] * factor;
                values[i + length / 2] = values[i] - odd;
                values[i] += odd;
            }
        }
    }
}

}

AudioClip::AudioClip(std::vector<int16_t> samples, int channels, int rate) : m_Samples(std::move(samples)), m_Channels(channels), m_Rate(rate) {
    if (channels < 1 || channels > 2 || rate < 1000 || m_Samples.size() < size_t(channels)) Raise("a sound needs one or two channels, a rate and samples");
}

AudioClip::~AudioClip() { AudioMixer::Forget(*this); }

void AudioClip::Spectrum(double seconds, bool isLooping, std::span<float> into) const {
    if (!std::has_single_bit(into.size()) || into.size() > 8192) Raise("a spectrum has a power of two of bands, at most 8192");
    static std::vector<std::complex<float>> values;
    const int64_t count = int64_t(into.size()) * 2, first = int64_t(seconds * m_Rate), frames = Frames();
    values.assign(size_t(count), 0);
    for (int64_t i = 0; i < count; ++i) {
        int64_t frame = first + i;
        if (isLooping) frame %= frames;
        if (frame < 0 || frame >= frames) continue;
        float sum = 0;
        for (int channel = 0; channel < m_Channels; ++channel) sum += m_Samples[size_t(frame) * m_Channels + channel];
        const float window = 0.5f - 0.5f * std::cos(2 * Pi * float(i) / float(count));   // whose mean is a half
        values[size_t(i)] = sum / (32768.0f * m_Channels) * window;
    }
    Transform(values);
    for (size_t band = 0; band < into.size(); ++band) into[band] = std::abs(values[band]) * 4 / float(count);
}

const AssetLoader AudioClip::s_Loader(
    {".ogg"}, [](const std::string& path) -> std::shared_ptr<void> { return Unpack(path); },
    [](const std::string&, std::shared_ptr<void> data) -> Asset* {
        Unpacked& sound = *static_cast<Unpacked*>(data.get());
        return new AudioClip(std::move(sound.samples), sound.channels, sound.rate);
    });

}

ENGINE_DESCRIBE(engine::AudioClip) {}
