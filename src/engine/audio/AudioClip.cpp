/*
 * Holds a sound as samples in memory or as a file that is decoded in a job or read piece by piece,
 * and computes its spectrum. Around gives a view of the samples from a frame on, for files through
 * a sliding window over the stream. Spectrum collects two frames per band through it and has
 * Transform turn them into frequencies. The window and the spectrum's work buffer are reused
 * between calls without a lock, so calls must not overlap.
 */
#include "engine/audio/AudioClip.h"
#include "engine/assets/Assets.h"
#include "engine/audio/AudioMixer.h"
#include "engine/core/Text.h"
#include "engine/math/Math.h"
#include <complex>

namespace engine {

namespace {

/// In-place FFT of a power-of-two size.
void Transform(std::vector<std::complex<float>>& values) {
    const size_t count = values.size();
    // Puts the values in bit-reversed order, with j as the mirror of i: of 8 values, 1 trades
    // places with 4 and 3 with 6. Testing i < j swaps each pair once.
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
                // Written before values[i] changes, because both results need its old value.
                values[i + length / 2] = values[i] - odd;
                values[i] += odd;
            }
        }
    }
}

}

AudioClip::AudioClip(std::vector<int16_t> samples, int channels, int rate)
    : m_Samples(std::move(samples)), m_Channels(channels), m_Rate(rate) {
    if (channels < 1 || channels > 2 || rate < 1000 || m_Samples.size() < size_t(channels))
        Raise("a sound needs one or two channels, a rate and samples");
    m_Frames = int(m_Samples.size()) / channels;
}

AudioClip::AudioClip(AudioStream::File file) : m_File(std::move(file)) {
    const AudioStream reader(m_File);
    m_Channels = reader.Channels();
    m_Rate = reader.Rate();
    m_Frames = int(reader.Frames());
}

void AudioClip::Prepare() {
    // Starts at most one decode: streamed clips, clips made from samples and those already
    // decoding or in buffers are left alone.
    if (m_File && !IsStreamed() && !m_Decoded && m_Buffers == std::array<uint32_t, 2>{}) Decode();
}

void AudioClip::Decode() {
    m_Decoded = std::make_shared<Decoded>();
    // The job owns copies of the file and the shared result and never touches the clip, which may
    // be destroyed meanwhile.
    m_Decoded->job = Jobs::Run([file = m_File, into = m_Decoded] {
        AudioStream stream(file);
        into->samples.resize(size_t(stream.Frames()) * stream.Channels());
        into->samples.resize(size_t(stream.Read(into->samples)) * stream.Channels());
    });
}

AudioClip::~AudioClip() { AudioMixer::Forget(*this); }

/// Samples from a frame on, fewer at the end.
std::span<const int16_t> AudioClip::Around(int64_t frame, int64_t count) const {
    // The result is a view, not a copy. For a file it holds only until the next call, which may
    // move or grow the window.
    frame = std::clamp<int64_t>(frame, 0, m_Frames);
    count = std::min(count, m_Frames - frame);
    if (!m_File) return std::span(m_Samples).subspan(size_t(frame) * m_Channels, size_t(count) * m_Channels);
    if (!m_Window) m_Window = std::make_unique<Window>(Window{AudioStream(m_File)});
    Window& window = *m_Window;
    const auto end = [&] { return window.first + int64_t(window.samples.size()) / m_Channels; };
    // Seeks when going back before the window or more than a second past its end; a smaller gap is
    // simply read through.
    if (frame < window.first || frame > end() + m_Rate) {
        window.stream.Seek(frame);
        window.first = frame;
        window.samples.clear();
    }
    while (end() < frame + count) { // in blocks: the next request likely lies a little further
        const size_t old = window.samples.size(), piece = 4096 * size_t(m_Channels);
        window.samples.resize(old + piece);
        const int read = window.stream.Read(std::span(window.samples).subspan(old));
        window.samples.resize(old + size_t(read) * m_Channels);
        if (read == 0) break;
    }
    // Drops old samples only once they span over a second, so short steps back need no seek.
    if (const int64_t passed = frame - window.first; passed > m_Rate) {
        window.samples.erase(window.samples.begin(), window.samples.begin() + passed * m_Channels);
        window.first = frame;
    }
    const size_t from = size_t(frame - window.first) * m_Channels;
    return std::span<const int16_t>(window.samples)
        .subspan(std::min(from, window.samples.size()))
        .first(std::min(size_t(count) * m_Channels, window.samples.size() - std::min(from, window.samples.size())));
}

void AudioClip::Spectrum(double seconds, bool isLooping, std::span<float> into) const {
    if (!std::has_single_bit(into.size()) || into.size() > 8192)
        Raise("a spectrum has a power of two of bands, at most 8192");
    static std::vector<std::complex<float>> values;
    const int64_t count = int64_t(into.size()) * 2, first = int64_t(seconds * m_Rate);
    values.assign(size_t(count), 0);
    for (int64_t i = 0; i < count;) {
        // Around stops at the end of the sound, so a loop wraps on the next pass: with 1000 frames
        // and a start at 900, the first pass gives 100 and the second starts at 0. Without looping
        // the rest stays zero.
        const int64_t frame = isLooping ? (first + i) % m_Frames : first + i;
        const std::span<const int16_t> samples = Around(frame, count - i);
        if (samples.empty()) break;
        for (size_t s = 0; s + m_Channels <= samples.size(); s += size_t(m_Channels), ++i) {
            const float sum = m_Channels == 2 ? (samples[s] + samples[s + 1]) / 2.0f : samples[s];
            const float window = 0.5f - 0.5f * std::cos(2 * Pi * float(i) / float(count)); // whose mean is a half
            values[size_t(i)] = sum / 32768 * window;
        }
    }
    Transform(values);
    // A full-scale sine centred on a band sums to count / 2, which the window halves to count / 4,
    // so this scale makes it 1.
    for (size_t band = 0; band < into.size(); ++band) into[band] = std::abs(values[band]) * 4 / float(count);
}

const AssetLoader AudioClip::s_Loader(
    {".ogg"},
    [](const std::string& path) -> std::shared_ptr<void> {
        return std::make_shared<Held<AudioClip>>(NewAsset<AudioClip>("", AudioStream::Open(path)));
    },
    [](const std::string&, std::shared_ptr<void> data) -> Asset* {
        return static_cast<Held<AudioClip>*>(data.get())->Get();
    });

}

ENGINE_DESCRIBE(engine::AudioClip) {}
