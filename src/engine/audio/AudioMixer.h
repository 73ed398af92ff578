#pragma once
#include "engine/audio/AudioSource.h"

namespace engine {

/// The buffer queue of a streamed clip; holds the next two seconds.
struct AudioQueue {
    static constexpr int Pieces = 40, PiecesPerSecond = 20; ///< small buffers, to limit decoding per frame

    AudioQueue(const AudioClip& clip, int64_t from, bool isSpatial);
    ~AudioQueue();
    /// Unqueues played buffers and queues new ones.
    void Fill(uint32_t channel, const AudioClip& clip, bool isLooping, float seconds);

    AudioStream stream;
    bool isMixed; ///< to one channel
    bool isAtEnd = false;
    int64_t first;                                ///< frame of the clip at which the queue begins
    std::vector<std::pair<uint32_t, int>> pieces; ///< buffers and their frames, in the order they play
    std::vector<uint32_t> free;
};

/// One playing sound of a source.
struct AudioVoice {
    Held<AudioClip> clip;
    bool isOneShot = false;
    float volume = 1;
    float delay = 0;      ///< seconds until it starts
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
    static uint32_t BufferOf(AudioClip& clip, bool isSpatial);
    static void ReadCursor(AudioVoice& voice);
};

}
