/*
 * Brings bytes into buffers and textures, through shared staging memory where a software device
 * offers it and by plain calls otherwise. Staging is filled from front to back: `HasRoom` must
 * come before `Take`, and `NoteDone` starts again at the front.
 */
#include "engine/render/Uploads.h"

#include "engine/render/Device.h"

#include <EGL/egl.h>
#include <GLES3/gl32.h>
// What it declares needs the types above.
#include <GLES2/gl2ext.h>

namespace engine {
namespace {

constexpr size_t StagingSize = 8 << 20; ///< bytes; a frame needs two megabytes, and up to seven in a new place
constexpr size_t SmallSize = 4096;      ///< travels with its command

/// Memory that both the game and the driver's thread see. Copying from it is a command like a draw.
struct Staging {
    GLuint handle = 0;
    std::byte* memory = nullptr;
    size_t used = 0;
    bool wasTried = false;
};
Staging s_Staging;

bool HasStaging() {
    // Tried once; a failure is remembered as null memory until `Forget`.
    if (std::exchange(s_Staging.wasTried, true)) return s_Staging.memory;
    const auto store = reinterpret_cast<PFNGLBUFFERSTORAGEEXTPROC>(eglGetProcAddress("glBufferStorageEXT"));
    const std::string_view extensions = reinterpret_cast<const char*>(glGetString(GL_EXTENSIONS));
    if (!Device::IsSoftware() || !store || extensions.find("GL_EXT_buffer_storage") == extensions.npos) return false;
    constexpr GLbitfield how = GL_MAP_WRITE_BIT | GL_MAP_PERSISTENT_BIT_EXT | GL_MAP_COHERENT_BIT_EXT;
    glGenBuffers(1, &s_Staging.handle);
    glBindBuffer(GL_COPY_READ_BUFFER, s_Staging.handle);
    store(GL_COPY_READ_BUFFER, StagingSize, nullptr, how);
    s_Staging.memory = static_cast<std::byte*>(glMapBufferRange(GL_COPY_READ_BUFFER, 0, StagingSize, how));
    return s_Staging.memory;
}

bool HasRoom(size_t size) {
    if (!HasStaging() || size > StagingSize) return false;
    if (size > StagingSize - s_Staging.used) { // only while much loads, or canvases are drawn without a world
        // Earlier copies may still be waiting to read this memory, so they must finish before it
        // is overwritten.
        glFinish();
        s_Staging.used = 0;
    }
    return true;
}

// Returns the old end and rounds the new one up to 64: 5000 bytes from 0 end at 5056. As the whole
// size is a multiple of 64, `used` cannot pass it.
size_t Take(size_t size) { return std::exchange(s_Staging.used, (s_Staging.used + size + 63) & ~size_t(63)); }

}

void Uploads::Write(uint32_t buffer, size_t offset, std::span<const std::byte> bytes) {
    if (bytes.empty()) return;
    glBindBuffer(GL_COPY_WRITE_BUFFER, buffer);
    if (bytes.size() <= SmallSize || !HasRoom(bytes.size())) {
        glBufferSubData(GL_COPY_WRITE_BUFFER, GLintptr(offset), GLsizeiptr(bytes.size()), bytes.data());
        return;
    }
    const size_t place = Take(bytes.size());
    std::memcpy(s_Staging.memory + place, bytes.data(), bytes.size());
    glBindBuffer(GL_COPY_READ_BUFFER, s_Staging.handle);
    glCopyBufferSubData(GL_COPY_READ_BUFFER, GL_COPY_WRITE_BUFFER, GLintptr(place), GLintptr(offset),
                        GLsizeiptr(bytes.size()));
}

// `fill` must write all `size` bytes. `write` gets an address, or with staging an offset into the
// bound unpack buffer, and has to issue its upload before it returns.
void Uploads::WritePixels(size_t size, const std::function<void(std::span<std::byte>)>& fill,
                          const std::function<void(const void*)>& write) {
    if (!HasRoom(size)) {
        std::vector<std::byte> pixels(size);
        fill(pixels);
        return write(pixels.data());
    }
    const size_t place = Take(size);
    fill({s_Staging.memory + place, size});
    glBindBuffer(GL_PIXEL_UNPACK_BUFFER, s_Staging.handle);
    write(reinterpret_cast<const void*>(place));
    // Left bound, it would turn the address in a later upload into an offset.
    glBindBuffer(GL_PIXEL_UNPACK_BUFFER, 0);
}

// Valid only once the device has carried out all copies from staging, as the next ones overwrite
// it.
void Uploads::NoteDone() { s_Staging.used = 0; }
// Deletes nothing on the device; the next larger upload sets staging up anew.
void Uploads::Forget() { s_Staging = {}; }

}
