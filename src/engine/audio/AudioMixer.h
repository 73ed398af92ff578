#pragma once
#include "engine/audio/AudioSource.h"

namespace engine {

/// The buffer queue of a streamed clip; holds the next two seconds. A worker decodes them.
struct AudioQueue {
    static constexpr int Pieces = 40, PiecesPerSecond = 20; ///< small buffers: each frame asks for a few

    AudioQueue(const AudioClip& clip, int64_t from, bool isSpatial);
    ~AudioQueue();
    /// Unqueues played buffers, queues what was decoded since the last call, and lets more be decoded.
    void Fill(uint32_t channel, const AudioClip& clip, bool isLooping, float seconds);

    bool isAtEnd = false;                         ///< all is queued
    int64_t first;                                ///< frame of the clip at which the queue begins
    std::vector<std::pair<uint32_t, int>> pieces; ///< buffers and their frames, in the order they play
    std::vector<uint32_t> free;

private:
    /// The main thread touches it only while no worker does.
    struct Decoder {
        void Run(int count, bool isLooping);

        AudioStream::File file;
        int64_t from;
        bool isMixed; ///< to one channel
        std::optional<AudioStream> stream;
        std::vector<int16_t> samples; ///< of all pieces
        std::vector<int> pieces;      ///< frames of each
        bool isAtEnd = false;
    };
    void Queue(uint32_t channel, const AudioClip& clip);

    std::shared_ptr<Decoder> m_Decoder;
    JobHandle m_Work;
};

/// One playing sound of a source.
struct AudioVoice {
    Held<AudioClip> clip;
    bool isOneShot = false;
    float volume = 1;
    float pitch = 1;
    float delay = 0;      ///< seconds until it starts
    bool isCopy = false;  ///< of a louder one that began with it; runs on unheard
    double cursor = 0;    ///< frames of the clip
    uint32_t channel = 0; ///< the library's source, while this voice is being mixed
    std::unique_ptr<AudioQueue> queue;
};

/// Mixes the audible voices. The library renders into memory: on the device's thread when there is a sound device,
/// otherwise each frame renders its own duration, which makes tests deterministic.
class AudioMixer {
public:
    static constexpr int Rate = 44100;
    static constexpr float HeadRoom =
        8; ///< the library allows no gain above 1, so everything is mixed this much quieter

    static std::vector<AudioSource*>& Sources(); ///< all that are enabled
    static void Update(float seconds);
    static void Silence(AudioVoice& voice);
    static void Seek(AudioVoice& voice);
    static void Forget(AudioClip& clip);

    /// The number of voices mixed at once; the others are virtual.
    static void SetLimit(int voices);
    static int Mixed();
    /// Receives the interleaved stereo output rendered without a device.
    static void SetTap(std::function<void(std::span<const float>)> tap);

private:
    struct Heard;

    static void Listen(const Ref<class AudioListener>& ears, float seconds, std::vector<Heard>& heard);
    static void MergeCopies(std::span<Heard> heard);
    static std::span<Heard> TakeLoudest(std::span<Heard> heard);
    static bool Start(Heard& now);
    static void Mix(Heard& now, float seconds);
    static void RenderFrame(float seconds);
    static void Advance(std::span<const Heard> heard, float seconds);
    /// 0 while a worker is still decoding it.
    static uint32_t BufferOf(AudioClip& clip, bool isSpatial);
    static void ReadCursor(AudioVoice& voice);
};

}
