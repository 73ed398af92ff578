/*
 * Decodes Ogg Vorbis straight from a read-only memory map. Open maps the file and ties the
 * unmapping to the last holder of the bytes; the constructor sets the decoder on them; Seek and
 * Read then move its one shared position.
 */
#include "engine/audio/AudioStream.h"
#include "engine/core/Error.h"
#include "engine/core/Text.h"
#define STB_VORBIS_NO_PUSHDATA_API
#define STB_VORBIS_NO_STDIO
#include <fcntl.h>
#include <stb/stb_vorbis.h>
#include <sys/mman.h>
#include <sys/stat.h>
#include <unistd.h>

namespace engine {

AudioStream::File AudioStream::Open(const std::string& path) {
    const int file = open(path.c_str(), O_RDONLY | O_CLOEXEC);
    struct stat info{};
    void* memory = MAP_FAILED;
    // A zero-length map would be refused, so an empty file ends in the same error as an unreadable
    // one.
    if (file >= 0 && fstat(file, &info) == 0 && info.st_size > 0)
        memory = mmap(nullptr, size_t(info.st_size), PROT_READ, MAP_PRIVATE, file, 0);
    // The mapping outlives the descriptor.
    if (file >= 0) close(file);
    if (memory == MAP_FAILED) Raise("cannot be read");
    return {new std::span(static_cast<const uint8_t*>(memory), size_t(info.st_size)), [](const auto* bytes) {
                munmap(const_cast<uint8_t*>(bytes->data()), bytes->size());
                delete bytes;
            }};
}

// The decoder reads the mapped bytes in place, so m_File must live as long as m_Reader.
AudioStream::AudioStream(File file) : m_File(std::move(file)), m_Reader(nullptr, stb_vorbis_close) {
    int fault = 0;
    m_Reader.reset(stb_vorbis_open_memory(m_File->data(), int(m_File->size()), &fault, nullptr));
    if (!m_Reader) Raise(Format("is no Ogg Vorbis sound (fault {0})", fault));
    const stb_vorbis_info info = stb_vorbis_get_info(m_Reader.get());
    m_Channels = std::min(info.channels, 2);
    m_Rate = int(info.sample_rate);
    m_Frames = stb_vorbis_stream_length_in_samples(m_Reader.get());
    // Seek relies on this: its last valid frame is m_Frames - 1.
    if (m_Frames <= 0) Raise("is an empty sound");
}

void AudioStream::Seek(int64_t frame) {
    if (frame <= 0)
        stb_vorbis_seek_start(m_Reader.get());
    else
        stb_vorbis_seek(m_Reader.get(), unsigned(std::min(frame, m_Frames - 1)));
}

int AudioStream::Read(std::span<int16_t> into) {
    int read = 0;
    while (size_t(read) * m_Channels < into.size()) {
        // Counted in samples, not frames: after 100 stereo frames it starts at sample 200.
        const auto rest = into.subspan(size_t(read) * m_Channels);
        const int frames =
            stb_vorbis_get_samples_short_interleaved(m_Reader.get(), m_Channels, rest.data(), int(rest.size()));
        if (frames == 0) break;
        read += frames;
    }
    return read;
}

}
