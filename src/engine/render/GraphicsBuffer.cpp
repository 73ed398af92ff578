/*
 * Wraps one GL buffer object together with its element count and stride. Memory is allocated by
 * the constructor, or later by Reserve and Replace when there is none or too little. Partial
 * writes go through WriteBytes, per-frame refills through Replace, and slow fills through
 * BeginWrite and EndWrite, which collect in CPU memory and end in WriteBytes.
 */
#include "engine/render/GraphicsBuffer.h"

#include "engine/core/Error.h"
#include "engine/render/Device.h"
#include "engine/render/DeviceState.h"
#include "engine/render/Uploads.h"

#include <GLES3/gl32.h>

ENGINE_DESCRIBE(engine::GraphicsBuffer) {}

namespace engine {

GraphicsBuffer::GraphicsBuffer(Kind kind, int count, int stride)
    : m_Kind(kind), m_Count(std::max(0, count)), m_Stride(std::max(1, stride)) {
    // An empty buffer gets no handle until Reserve or Replace needs one.
    if (m_Count) Allocate();
}

GraphicsBuffer::~GraphicsBuffer() { Free(); }

void GraphicsBuffer::Allocate() {
    Device::Require();
    if (!m_Handle) glGenBuffers(1, &m_Handle);
    // The copy binding points leave the index buffer of the bound vertex array alone.
    glBindBuffer(GL_COPY_WRITE_BUFFER, m_Handle);
    // Room up to a whole register, which some drivers read past the last record.
    const std::vector<std::byte> zeros((Size() + 15) & ~size_t(15));
    const bool isRewritten = m_Kind == Kind::Vertices || m_Kind == Kind::Indices;
    glBufferData(GL_COPY_WRITE_BUFFER, GLsizeiptr(zeros.size()), zeros.data(),
                 isRewritten ? GL_DYNAMIC_DRAW : GL_DYNAMIC_COPY);
}

void GraphicsBuffer::Free() {
    // GL can't be called once the device is closed. Clearing the handle makes a second Free
    // harmless, and a write begun before it can't be ended any more.
    if (m_Handle && Device::IsOpen()) glDeleteBuffers(1, &m_Handle);
    m_Handle = 0;
    m_IsWriting = false;
}

void GraphicsBuffer::Reserve(int count) {
    if (m_Handle && count <= m_Count) return;
    // Grows by at least half, so that steady growth reallocates rarely: from 100, asking for 101
    // gives 150 and asking for 400 gives 400. Count() then reports this capacity, not what was
    // asked for.
    m_Count = std::max(count, m_Count + m_Count / 2);
    Allocate();
}

void GraphicsBuffer::WriteBytes(std::span<const std::byte> bytes, size_t offset) {
    if (bytes.empty()) return;
    // Subtracting after the offset check avoids the overflow that `offset + size` could have.
    if (!m_Handle || offset > Size() || bytes.size() > Size() - offset)
        Raise("Writing beyond the end of a graphics buffer");
    DeviceState::SettleWrites();
    Uploads::Write(m_Handle, offset, bytes);
}

void GraphicsBuffer::Replace(std::span<const std::byte> bytes) {
    // Rounds up to whole elements: 10 bytes at a stride of 4 need 3.
    const int count = int((bytes.size() + m_Stride - 1) / m_Stride);
    if (!m_Handle || count > m_Count) Reserve(count);
    // A software rasteriser has read vertices and indices when the next command runs; fresh memory would only cost
    // time.
    const bool isStillRead = !Device::IsSoftware() || (m_Kind != Kind::Vertices && m_Kind != Kind::Indices);
    if (isStillRead) {
        glBindBuffer(GL_COPY_WRITE_BUFFER, m_Handle);
        // Null data gives the buffer a new store of the same size, while commands already issued
        // keep reading the old one. What lies past the new bytes is then undefined.
        glBufferData(GL_COPY_WRITE_BUFFER, GLsizeiptr((Size() + 15) & ~size_t(15)), nullptr, GL_STREAM_DRAW);
    }
    Uploads::Write(m_Handle, 0, bytes);
}

void GraphicsBuffer::ReadBytes(std::span<std::byte> into, size_t offset) const {
    // GL treats mapping zero bytes as an error.
    if (into.empty()) return;
    if (!m_Handle || offset > Size() || into.size() > Size() - offset)
        Raise("Reading beyond the end of a graphics buffer");
    DeviceState::SettleWrites();
    glBindBuffer(GL_COPY_READ_BUFFER, m_Handle);
    const void* memory =
        glMapBufferRange(GL_COPY_READ_BUFFER, GLintptr(offset), GLsizeiptr(into.size()), GL_MAP_READ_BIT);
    if (!memory) Raise("The graphics device does not answer");
    std::memcpy(into.data(), memory, into.size());
    glUnmapBuffer(GL_COPY_READ_BUFFER);
}

std::span<std::byte> GraphicsBuffer::BeginWrite(int first, int count) {
    if (m_IsWriting) Raise("A graphics buffer is being written already");
    if (!m_Handle || first < 0 || count < 0 || first > m_Count - count)
        Raise("Writing beyond the end of a graphics buffer");
    m_IsWriting = true;
    m_StagingFirst = first;
    // The memory isn't cleared between writes, so the caller must fill whatever it later reports
    // as written.
    m_Staging.resize(size_t(count) * m_Stride);
    return m_Staging;
}

void GraphicsBuffer::EndWrite(int written) {
    if (!std::exchange(m_IsWriting, false)) Raise("A graphics buffer is not being written");
    // A negative count uploads nothing and one too large is cut to the staging size. With a stride
    // of 16, BeginWrite(10, 4) and EndWrite(3) upload 48 bytes at offset 160.
    const size_t size = std::min(m_Staging.size(), size_t(std::max(0, written)) * m_Stride);
    WriteBytes(std::span<const std::byte>(m_Staging).first(size), size_t(m_StagingFirst) * m_Stride);
}

}
