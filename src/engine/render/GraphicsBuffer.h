#pragma once
#include "engine/assets/Asset.h"

namespace engine {

/// A tightly packed GPU buffer: structured data, vertices, indices or indirect arguments.
class GraphicsBuffer final : public Asset {
    ENGINE_TYPE(GraphicsBuffer)
public:
    enum class Kind : uint8_t {
        Structured, ///< records of `stride` bytes
        Raw,        ///< 32-bit words; shaders are told its size in bytes
        Indirect,   ///< arguments of draws and dispatches
        Vertices,
        Indices
    };
    GraphicsBuffer() : GraphicsBuffer(Kind::Raw, 0, 4) {}
    GraphicsBuffer(Kind kind, int count, int stride);
    ~GraphicsBuffer() override;

    Kind BufferKind() const { return m_Kind; }
    int Count() const { return m_Count; }
    int Stride() const { return m_Stride; }
    size_t Size() const { return size_t(m_Count) * m_Stride; } ///< bytes
    bool IsValid() const { return m_Handle != 0; }
    /// Frees the device's memory now.
    void Free();
    /// Ensures capacity for `count` elements; growing discards the content.
    void Reserve(int count);

    /// At a byte offset. Everything outside keeps its content.
    void WriteBytes(std::span<const std::byte> bytes, size_t offset = 0);
    template <class T>
    void Write(std::span<const T> items, int first = 0) {
        WriteBytes(std::as_bytes(items), size_t(first) * sizeof(T));
    }
    template <class T>
    void Write(const std::vector<T>& items, int first = 0) {
        Write(std::span<const T>(items), first);
    }
    /// Orphans and refills the buffer without stalling; for per-frame data.
    void Replace(std::span<const std::byte> bytes);
    /// Reads back; stalls until the GPU is done.
    void ReadBytes(std::span<std::byte> into, size_t offset = 0) const;
    template <class T>
    std::vector<T> Read(int first = 0, int count = -1) const {
        std::vector<T> items(count < 0 ? Size() / sizeof(T) - first : count);
        ReadBytes(std::as_writable_bytes(std::span(items)), size_t(first) * sizeof(T));
        return items;
    }

    /// Staging memory for `count` elements, which worker threads may fill over several frames. The GPU keeps the old
    /// content until `EndWrite` uploads the first `written` of them.
    std::span<std::byte> BeginWrite(int first, int count);
    template <class T>
    std::span<T> BeginWrite(int first, int count) {
        const std::span<std::byte> bytes = BeginWrite(first, count);
        return {reinterpret_cast<T*>(bytes.data()), bytes.size() / sizeof(T)};
    }
    void EndWrite(int written);
    bool IsWriting() const { return m_IsWriting; }

    uint32_t Handle() const { return m_Handle; }

private:
    void Allocate();

    Kind m_Kind;
    int m_Count = 0, m_Stride = 4;
    uint32_t m_Handle = 0;
    std::vector<std::byte> m_Staging;
    int m_StagingFirst = 0;
    bool m_IsWriting = false;
};

}
