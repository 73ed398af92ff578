#include "engine/render/Uploads.h"

#include "engine/render/CpuSkinning.h"

#include <EGL/egl.h>
#include <GLES3/gl32.h>
// What it declares needs the types above.
#include <GLES2/gl2ext.h>

namespace engine {
namespace {

constexpr size_t StagingSize = 16 << 20; ///< bytes; a frame needs a few megabytes
constexpr size_t SmallSize = 4096;       ///< travels with its command

/// Memory that both the game and the driver's thread see. Copying from it is a command like a draw.
struct Staging {
    GLuint handle = 0;
    std::byte* memory = nullptr;
    size_t used = 0;
    bool wasTried = false;
};
Staging s_Staging;

bool HasStaging() {
    if (std::exchange(s_Staging.wasTried, true)) return s_Staging.memory;
    const auto store = reinterpret_cast<PFNGLBUFFERSTORAGEEXTPROC>(eglGetProcAddress("glBufferStorageEXT"));
    const std::string_view extensions = reinterpret_cast<const char*>(glGetString(GL_EXTENSIONS));
    if (!CpuSkinning::IsWanted() || !store || extensions.find("GL_EXT_buffer_storage") == extensions.npos) return false;
    constexpr GLbitfield how = GL_MAP_WRITE_BIT | GL_MAP_PERSISTENT_BIT_EXT | GL_MAP_COHERENT_BIT_EXT;
    glGenBuffers(1, &s_Staging.handle);
    glBindBuffer(GL_COPY_READ_BUFFER, s_Staging.handle);
    store(GL_COPY_READ_BUFFER, StagingSize, nullptr, how);
    s_Staging.memory = static_cast<std::byte*>(glMapBufferRange(GL_COPY_READ_BUFFER, 0, StagingSize, how));
    return s_Staging.memory;
}

}

void Uploads::Write(uint32_t buffer, size_t offset, std::span<const std::byte> bytes) {
    if (bytes.empty()) return;
    glBindBuffer(GL_COPY_WRITE_BUFFER, buffer);
    if (bytes.size() <= SmallSize || !HasStaging() || bytes.size() > StagingSize - s_Staging.used) {
        glBufferSubData(GL_COPY_WRITE_BUFFER, GLintptr(offset), GLsizeiptr(bytes.size()), bytes.data());
        return;
    }
    std::memcpy(s_Staging.memory + s_Staging.used, bytes.data(), bytes.size());
    glBindBuffer(GL_COPY_READ_BUFFER, s_Staging.handle);
    glCopyBufferSubData(GL_COPY_READ_BUFFER, GL_COPY_WRITE_BUFFER, GLintptr(s_Staging.used), GLintptr(offset),
                        GLsizeiptr(bytes.size()));
    s_Staging.used = (s_Staging.used + bytes.size() + 63) & ~size_t(63);
}

void Uploads::NoteDone() { s_Staging.used = 0; }
void Uploads::Forget() { s_Staging = {}; }

}
