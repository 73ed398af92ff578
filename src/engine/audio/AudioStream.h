#pragma once

struct stb_vorbis;

namespace engine {

/// A streaming Ogg Vorbis decoder.
class AudioStream {
public:
    /// The content of a file, which stays on the disk: only what is being read takes memory.
    using File = std::shared_ptr<const std::span<const uint8_t>>;
    static File Open(const std::string& path);

    /// Throws when the file is not Ogg Vorbis.
    explicit AudioStream(File file);
    int Channels() const { return m_Channels; } ///< one or two
    int Rate() const { return m_Rate; }
    int64_t Frames() const { return m_Frames; }

    void Seek(int64_t frame);
    /// Reads interleaved samples; returns the frame count, which is short only at the end.
    int Read(std::span<int16_t> into);

private:
    File m_File;
    std::unique_ptr<stb_vorbis, void (*)(stb_vorbis*)> m_Reader;
    int m_Channels = 0, m_Rate = 0;
    int64_t m_Frames = 0;
};

}
