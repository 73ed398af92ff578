#pragma once
#include "engine/audio/AudioSource.h"

namespace engine {

/// A long clip on its way into the library: the next two seconds are always there.
struct AudioQueue {
    static constexpr int Pieces = 40, PiecesPerSecond = 20; ///< small ones, so that no frame has much to unpack

    AudioQueue(const AudioClip& clip, int64_t from, bool isSpatial);
    ~AudioQueue();
    /// Takes back what was played and brings what comes next.
    void Fill(uint32_t channel, const AudioClip& clip, bool isLooping, float seconds);

    AudioStream stream;
    bool isMixed; ///< to one channel
    bool isAtEnd = false;
    int64_t first;                                ///< frame of the clip at which the queue begins
    std::vector<std::pair<uint32_t, int>> pieces; ///< buffers and their frames, in the order they play
    std::vector<uint32_t> free;
};

/// One sound on its way through a source.
struct AudioVoice {
    Held<AudioClip> clip;
    bool isOneShot = false;
    float volume = 1;
    float delay = 0;      ///< seconds until it starts
    double cursor = 0;    ///< frames of the clip
    uint32_t channel = 0; ///< of the library, while it is among those that are mixed
    std::unique_ptr<AudioQueue> queue;
};

/// Mixes what can be heard. The library renders into memory; with a sound device its thread asks for it, without one
/// each frame renders as much as it lasts: clips then end, and tests hear, exactly as time passes.
class AudioMixer {
public:
    static constexpr int Rate = 44100;
    static constexpr float HeadRoom = 8; ///< the library allows no factor above 1: all is mixed that much softer

    static std::vector<AudioSource*>& Sources(); ///< all that are enabled
    static void Update(float seconds);
    static void Silence(AudioVoice& voice);
    static void Seek(AudioVoice& voice);
    static void Forget(AudioClip& clip);

    /// How many voices are mixed at once; the others go on unheard.
    static void SetLimit(int voices);
    static int Mixed();
    /// Is handed all that is rendered without a device: left and right, side by side.
    static void SetTap(std::function<void(std::span<const float>)> tap);

private:
    static uint32_t BufferOf(AudioClip& clip, bool isSpatial);
    static void ReadCursor(AudioVoice& voice);
};

}
