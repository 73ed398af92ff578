/*
 * Draws tiny triangles with the game's shader programs on threads that have contexts of their own,
 * so that the driver can compile and store the programs ahead. Add needs the window's context and
 * copies what a draw depends on into a Look: program binary, layout, state and samplers. Work
 * takes the looks in order under m_Mutex and draws each without it, through a Drawer that rebuilds
 * program and textures. When repeating a slow draw shows that nothing gets stored, m_IsOver ends
 * the work for all threads.
 */
#include "engine/render/CompileThreads.h"

#include "engine/core/Error.h"
#include "engine/core/Log.h"
#include "engine/platform/Platform.h"
#include "engine/platform/WindowlessContext.h"
#include "engine/render/DeviceState.h"
#include "engine/render/Program.h"

#include <GLES3/gl32.h>

namespace engine {
namespace {

// Add reads the settings in this order and Draw writes them back by the same index.
constexpr std::array<GLenum, 6> Settings = {GL_TEXTURE_MIN_FILTER, GL_TEXTURE_MAG_FILTER, GL_TEXTURE_WRAP_S,
                                            GL_TEXTURE_WRAP_T,     GL_TEXTURE_WRAP_R,     GL_TEXTURE_COMPARE_MODE};

// Leaves the texture bound to target, which the glTexParameteri calls in Draw rely on; the third
// side counts only for arrays and 3D.
GLuint NewTexture(GLenum target, GLenum format, std::array<int, 3> size, int mips = 1) {
    GLuint texture = 0;
    glGenTextures(1, &texture);
    glBindTexture(target, texture);
    if (target == GL_TEXTURE_2D_ARRAY || target == GL_TEXTURE_3D)
        glTexStorage3D(target, mips, format, size[0], size[1], size[2]);
    else
        glTexStorage2D(target, mips, format, size[0], size[1]);
    return texture;
}

}

/// Draws within a thread's own context.
class CompileThreads::Drawer {
public:
    Drawer();
    float Draw(const Look& look); ///< returns the seconds that it took

private:
    void UseLayout(const VertexLayout& layout);

    const WindowlessContext m_Context; ///< frees the rest
    std::array<GLuint, 2> m_Frames{};  ///< for colours and for shadows
    std::array<GLuint, 2> m_Points{};  ///< buffers of zeros
    // Vertex arrays belong to one context, so each Drawer makes its own. The key is the address,
    // so a layout must stay where it is while the threads run.
    Map<const VertexLayout*, GLuint> m_Layouts;
};

CompileThreads::Drawer::Drawer() {
    DeviceState::SetDefaults();
    glViewport(0, 0, 4, 4);
    glGenFramebuffers(2, m_Frames.data());
    glBindFramebuffer(GL_FRAMEBUFFER, m_Frames[0]);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D,
                           NewTexture(GL_TEXTURE_2D, GL_RGBA8, {4, 4}), 0);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_DEPTH_STENCIL_ATTACHMENT, GL_TEXTURE_2D,
                           NewTexture(GL_TEXTURE_2D, GL_DEPTH24_STENCIL8, {4, 4}), 0);
    glBindFramebuffer(GL_FRAMEBUFFER, m_Frames[1]);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_DEPTH_ATTACHMENT, GL_TEXTURE_2D,
                           NewTexture(GL_TEXTURE_2D, GL_DEPTH_COMPONENT16, {4, 4}), 0);
    const GLenum none = GL_NONE;
    glDrawBuffers(1, &none);
    glGenBuffers(2, m_Points.data());
    for (const GLuint buffer : m_Points) {
        const std::array<std::byte, 1024> zeros{};
        glBindBuffer(GL_ARRAY_BUFFER, buffer);
        glBufferData(GL_ARRAY_BUFFER, sizeof(zeros), zeros.data(), GL_STATIC_DRAW);
    }
}

void CompileThreads::Drawer::UseLayout(const VertexLayout& layout) {
    GLuint& known = m_Layouts[&layout];
    const bool isNew = !known;
    if (isNew) glGenVertexArrays(1, &known);
    glBindVertexArray(known);
    if (!isNew) return;
    DeviceState::Describe(layout);
    // The common driver compiles anew for a layout whose buffers have changed often, as those of the game soon have.
    for (int change = 0; change < 8; ++change) {
        // Draws no vertices; the last round leaves m_Points[1] bound, which the real draw then
        // reads.
        for (int i = 0; i < 3; ++i) glBindVertexBuffer(i, m_Points[change % 2], 0, layout.strides[i]);
        glDrawArrays(GL_TRIANGLES, 0, 0);
    }
}

float CompileThreads::Drawer::Draw(const Look& look) {
    const auto start = std::chrono::steady_clock::now();
    const GLuint program = glCreateProgram();
    glProgramBinary(program, look.binaryFormat, look.binary.data(), GLsizei(look.binary.size()));
    GLint isGood = 0;
    glGetProgramiv(program, GL_LINK_STATUS, &isGood);
    if (!isGood) Raise("the threads have got another driver than the window");
    glUseProgram(program);
    std::vector<GLuint> textures;
    for (const Sampler& sampler : look.samplers) {
        // Loading a binary resets the uniforms, so the units have to be assigned again.
        glUniform1i(glGetUniformLocation(program, sampler.name.c_str()), sampler.unit);
        glActiveTexture(GL_TEXTURE0 + sampler.unit);
        std::array<int, 3> size = sampler.size; // all that counts is which are powers of two
        // 256 becomes 4 and 100 becomes 3, which keeps the textures tiny but their kind of size.
        for (int& side : size) side = std::has_single_bit(unsigned(side)) ? std::min(side, 4) : 3;
        textures.push_back(NewTexture(sampler.target, sampler.format, size, std::min(sampler.mips, 2)));
        for (size_t i = 0; i < Settings.size(); ++i) glTexParameteri(sampler.target, Settings[i], sampler.settings[i]);
    }
    glBindFramebuffer(GL_FRAMEBUFFER, m_Frames[look.isShadow]);
    DeviceState::Change({}, look.state);
    UseLayout(*look.layout);
    glDrawArrays(GL_TRIANGLES, 0, 3);
    // Waits for the driver, so that the measured time includes the compiling.
    glFinish();
    glDeleteTextures(GLsizei(textures.size()), textures.data());
    // A program still in use would only be marked for deletion.
    glUseProgram(0);
    glDeleteProgram(program);
    return std::chrono::duration<float>(std::chrono::steady_clock::now() - start).count();
}

bool CompileThreads::AreUseful() {
    GLint formats = 0; // none where the driver's cache is switched off
    glGetIntegerv(GL_NUM_PROGRAM_BINARY_FORMATS, &formats);
    return formats > 0 && Device::IsSoftware() && Platform::Cores() > 3;
}

CompileThreads::CompileThreads() {
    for (std::thread& thread : m_Threads) thread = std::thread(&CompileThreads::Work, this);
}

CompileThreads::~CompileThreads() {
    {
        // Set under the lock, or a thread between its check and its sleep could miss the
        // notification and join would wait forever.
        const std::lock_guard lock(m_Mutex);
        m_IsOver = true;
    }
    m_HasMore.notify_all();
    for (std::thread& thread : m_Threads) thread.join();
}

void CompileThreads::Add(const Draw& draw) {
    const Program* program = DeviceState::ProgramOf(draw);
    if (!program) return;
    // The current target tells whether this is a shadow draw, so it must be set as for the real
    // draw.
    Look look{program->handle, draw.layout, DeviceState::StateOf(draw), !Device::CurrentTarget().color};
    // Read without the lock, which holds as long as Add is called from one thread: the workers do
    // not change m_Looks.
    for (const Look& other : m_Looks)
        if (other.program == look.program && other.layout == look.layout && other.state == look.state) return;
    Draw nothing = draw; // gives the program its textures
    nothing.count = 0;
    Device::Submit(nothing);
    GLint size = 0;
    glGetProgramiv(program->handle, GL_PROGRAM_BINARY_LENGTH, &size);
    look.binary.resize(size);
    glGetProgramBinary(program->handle, size, nullptr, &look.binaryFormat, look.binary.data());
    for (const Program::Slot& slot : program->textures) {
        const Texture& texture = slot.texture ? *slot.texture : DeviceState::White(slot.type);
        const TextureInfo& info = texture.Info();
        Sampler& sampler = look.samplers.emplace_back(Sampler{slot.name.Text(),
                                                              slot.unit,
                                                              texture.MipCount(),
                                                              texture.Target(),
                                                              texture.StoredFormat(),
                                                              {info.width, info.height, info.depth}});
        // Submit has left the texture bound at this unit, so its settings can be read here.
        glActiveTexture(GL_TEXTURE0 + slot.unit);
        for (size_t i = 0; i < Settings.size(); ++i)
            glGetTexParameteriv(sampler.target, Settings[i], &sampler.settings[i]);
    }
    const std::lock_guard lock(m_Mutex);
    m_Looks.push_back(std::move(look));
    m_HasMore.notify_one();
}

void CompileThreads::Work() {
    constexpr float Slow = 0.05f; // seconds: this program was not stored before
    bool isTested = false, isStored = true;
    try {
        Drawer drawer;
        std::unique_lock lock(m_Mutex);
        for (;;) {
            m_HasMore.wait(lock, [&] { return m_IsOver || m_Next < m_Looks.size(); });
            if (m_IsOver) return;
            // The reference is used after unlocking, so m_Looks must not move its elements when
            // Add appends.
            const Look& look = m_Looks[m_Next++];
            lock.unlock();
            const float seconds = drawer.Draw(look);
            // Only a thread's first slow draw is tested: after 0.2 s a repeat has to take less
            // than 0.1 s, with up to four tries, each after a pause of 50 ms.
            if (seconds > Slow && !std::exchange(isTested, true)) {
                isStored = false;
                for (int tries = 0; tries < 4 && !isStored; ++tries) {
                    std::this_thread::sleep_for(std::chrono::milliseconds(50)); // the driver stores it by and by
                    isStored = drawer.Draw(look) < seconds / 2;
                }
            }
            lock.lock();
            // Stops the other threads too; a waiting one notices when it is next woken.
            if (!isStored) m_IsOver = true;
        }
    } catch (const Error& error) {
        // Ends this thread alone; an exception that left the thread function would end the
        // program.
        Log::Info("No shaders are compiled ahead: {0}", error.what());
    }
}

}
