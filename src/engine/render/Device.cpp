/*
 * Draws through OpenGL ES and remembers what is bound, so that repeated bindings cost no call.
 * Submit and SubmitTransient gather the buffers of a draw and hand them to Issue, which sets
 * program, values, state and vertex memory in that order and then draws. Open has to run first in
 * each context, because it makes the objects that the rest binds and forgets those of the context
 * before. Code that changes the device's state directly must put the remembered state right or
 * reset it. On a software rasteriser, work is also counted and held back with fences.
 */
#include "engine/render/Device.h"

#include "engine/assets/Assets.h"
#include "engine/core/Log.h"
#include "engine/platform/Window.h"
#include "engine/render/DeviceState.h"
#include "engine/render/FrameBlock.h"
#include "engine/render/Program.h"
#include "engine/render/Uploads.h"

#include <GLES3/gl32.h>

ENGINE_DESCRIBE_ENUM(engine::GraphicsInterface) { type.values = {{"ES3", 0}, {"FullES3", 1}}; }

namespace engine {
namespace {

/// Memory that is written once, used by one draw and soon written again.
struct Ring {
    GLenum target;
    GLuint handle = 0;
    size_t size = 0, at = 0;

    // Returns the offset at which the bytes begin and moves on past them. With `at` at 10 and an
    // alignment of 4, they begin at 12.
    size_t Write(std::span<const std::byte> bytes, size_t alignment) {
        at = (at + alignment - 1) / alignment * alignment;
        if (at + bytes.size() > size) { // fresh memory, while the device still reads the old
            // The ring never shrinks. A write of 3 MiB into a ring of 1 MiB makes it 6 MiB, so
            // that a second such write fits too.
            size = std::max({size, bytes.size() * 2, size_t(1) << 20});
            glBindBuffer(GL_COPY_WRITE_BUFFER, handle);
            glBufferData(GL_COPY_WRITE_BUFFER, GLsizeiptr(size), nullptr, GL_STREAM_DRAW);
            at = 0;
        }
        if (Device::IsSoftware()) { // mapping would wait for the driver's thread
            Uploads::Write(handle, at, bytes);
            return std::exchange(at, at + bytes.size());
        }
        glBindBuffer(GL_COPY_WRITE_BUFFER, handle);
        // Unsynchronized is possible because no range is written twice in the same memory: `at`
        // only grows until fresh memory is taken.
        void* memory = glMapBufferRange(GL_COPY_WRITE_BUFFER, GLintptr(at), GLsizeiptr(bytes.size()),
                                        GL_MAP_WRITE_BIT | GL_MAP_INVALIDATE_RANGE_BIT | GL_MAP_UNSYNCHRONIZED_BIT);
        if (!memory) Raise("The graphics device is out of memory");
        std::memcpy(memory, bytes.data(), bytes.size());
        glUnmapBuffer(GL_COPY_WRITE_BUFFER);
        return std::exchange(at, at + bytes.size());
    }
};

struct State {
    bool isOpen = false;
    uint32_t generation = 0; ///< layouts made for an earlier context are made again
    std::string name, version;
    GLuint noLayout = 0;
    std::array<GLuint, 4> blocks{};
    GLuint arguments = 0; ///< first instance of an indirect draw
    bool hasArguments = false;
    GLuint zeros = 0; ///< stands in for storage buffers that nobody set
    Ring points{GL_ARRAY_BUFFER}, indices{GL_ELEMENT_ARRAY_BUFFER};
    Held<Texture> screen;               ///< without a window
    std::array<Held<Texture>, 4> white; ///< by kind
    Held<Texture> diverted;             ///< drawn to instead of the screen
    std::function<void()> settle;
    Device::Target target;
    int width = 1, height = 1; ///< of the target
    bool isScissored = false, isMeasuring = false;
    std::optional<RenderState> applied;
    FrameStats now, last;
};
State& s_State = *new State; // textures held by statics ask for it until the very end

/// Work for a software rasteriser, issued since the last fence.
int s_Pieces = 0;
int s_Twin = 0; ///< TwinFrame in every other piece

/// Waits until the rasteriser has done everything before the last call.
void WaitForOlderWork() {
    static GLsync last = nullptr;
    static uint32_t generation = 0;
    // A fence belongs to its context. After another Open the old one is neither waited for nor
    // deleted.
    if (std::exchange(generation, s_State.generation) != s_State.generation) last = nullptr;
    const GLsync now = glFenceSync(GL_SYNC_GPU_COMMANDS_COMPLETE, 0); // returns when the driver's thread gets here
    Uploads::NoteDone();
    if (last) {
        // Waits for the fence of the call before, not for the new one, so the rasteriser keeps one
        // batch to work on. After a second it goes on regardless.
        glClientWaitSync(last, 0, 1'000'000'000);
        glDeleteSync(last);
    }
    last = now;
    s_Pieces = 0;
}

/// Called for each piece of work that a software rasteriser gets. Once it has had 64 of them under way, the common one
/// takes only one at a time for the rest of the program, and frames take twice as long.
void LimitWork() {
    // 24 new pieces and 24 older ones make 48, which stays below 64.
    constexpr int MostPieces = 24; // as many again may not be done yet
    if (Device::IsSoftware() && ++s_Pieces >= MostPieces) WaitForOlderWork();
}

// The table follows the order of VertexAttribute::Type. Bytes and shorts are in it twice, as
// fractions and as whole numbers; Describe tells these apart by the enum, since their GL type is
// the same.
GLenum TypeOf(VertexAttribute::Type type) {
    static constexpr GLenum types[] = {GL_FLOAT,          GL_HALF_FLOAT,         GL_UNSIGNED_BYTE,
                                       GL_UNSIGNED_SHORT, GL_INT_2_10_10_10_REV, GL_UNSIGNED_BYTE,
                                       GL_UNSIGNED_SHORT, GL_UNSIGNED_INT};
    return types[int(type)];
}

// Makes the vertex array of a layout when it is first used in this context. It has to be bound
// before Describe, which writes into whichever one is bound.
void UseLayout(const VertexLayout& layout) {
    if (layout.handle && layout.generation == s_State.generation) {
        DeviceState::UseVertexArray(layout.handle);
        return;
    }
    glGenVertexArrays(1, &layout.handle);
    layout.generation = s_State.generation;
    DeviceState::UseVertexArray(layout.handle);
    DeviceState::Describe(layout);
}

/// Where a draw's memory lies: in buffers of its own or in the rings.
struct Sources {
    std::array<GLuint, 3> streams{};
    std::array<size_t, 3> offsets{};
    GLuint indices = 0;
    size_t indexOffset = 0;
    int indexSize = 2;
};

void ReportGl(GLenum source, GLenum type, GLuint, GLenum, GLsizei, const GLchar* message, const void*) {
    if (source == GL_DEBUG_SOURCE_API && type == GL_DEBUG_TYPE_ERROR) Log::Error("Graphics: {0}", message);
}

}

uint32_t DeviceState::program = 0, DeviceState::vertexArray = 0, DeviceState::frameBuffer = 0,
         DeviceState::frameFlags = 0;
std::array<uint32_t, 32> DeviceState::textures{};
bool DeviceState::s_HasWritten = false;

// A new context has nothing bound and may give out the same handle numbers again. With old entries
// left here, such a handle would seem bound already and its binding would be skipped.
void DeviceState::Reset() {
    program = vertexArray = frameBuffer = 0;
    textures = {};
    s_HasWritten = false;
}

void DeviceState::SetDefaults() {
    glEnable(GL_DEBUG_OUTPUT);
    glDebugMessageCallback(ReportGl, nullptr);
    glFrontFace(GL_CW);
    Device::SetObject({});
    // Shaders read these constants at locations 11 and 12 when the layout in use has no attribute
    // there.
    glVertexAttrib4f(11, 1, 1, 1, 1);
    glVertexAttribI4ui(12, 0, ~0u, ~0u, 0);
}

void DeviceState::UseProgram(uint32_t handle) {
    if (program == handle) return;
    program = handle;
    glUseProgram(handle);
    ++s_State.now.programChanges;
}

void DeviceState::UseVertexArray(uint32_t handle) {
    if (vertexArray == handle) return;
    vertexArray = handle;
    glBindVertexArray(handle);
}

void DeviceState::Describe(const VertexLayout& layout) {
    for (const VertexAttribute& a : layout.attributes) {
        using Type = VertexAttribute::Type;
        glEnableVertexAttribArray(a.location);
        // Types from WholeByte on reach the shader as integers, the others as floats. The three
        // Unit types are normalised on the way, so that a byte of 255 arrives as 1.
        if (a.type >= Type::WholeByte)
            glVertexAttribIFormat(a.location, a.count, TypeOf(a.type), a.offset);
        else
            glVertexAttribFormat(a.location, a.count, TypeOf(a.type),
                                 a.type == Type::ByteUnit || a.type == Type::ShortUnit || a.type == Type::PackedUnit,
                                 a.offset);
        glVertexAttribBinding(a.location, a.stream);
    }
    // Stream 1 advances once per instance, the other streams once per vertex.
    glVertexBindingDivisor(1, 1);
}

// Each real change of frame buffer counts as a piece of work for a software rasteriser.
void DeviceState::UseFrameBuffer(uint32_t handle) {
    if (frameBuffer == handle) return;
    LimitWork();
    frameBuffer = handle;
    glBindFramebuffer(GL_FRAMEBUFFER, handle);
}

// An empty `applied` means that the device's state is unknown, and Change then sets all of it.
// Code that calls GL directly resets it for this reason.
void DeviceState::UseState(const RenderState& to) {
    if (s_State.applied == to) return;
    Change(s_State.applied, to);
    s_State.applied = to;
}

void DeviceState::Change(const std::optional<RenderState>& now, const RenderState& to) {
    const auto differs = [&](auto member) { return !now || (*now).*member != to.*member; };
    const auto enable = [](GLenum what, bool isOn) { isOn ? glEnable(what) : glDisable(what); };
    if (differs(&RenderState::blend)) {
        enable(GL_BLEND, to.blend != Blend::Opaque);
        // The opacity of the target gathers what covers it, so pictures with a clear background can be laid over
        // others.
        switch (to.blend) {
        case Blend::Opaque: break;
        case Blend::Alpha:
            // The factors for opacity differ from those for colour: 0.5 drawn over 0.5 gives 0.5 +
            // 0.5 * 0.5 = 0.75.
            glBlendFuncSeparate(GL_SRC_ALPHA, GL_ONE_MINUS_SRC_ALPHA, GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
            break;
        case Blend::Premultiplied: glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA); break;
        // Add and Multiply leave the target's opacity as it was.
        case Blend::Add: glBlendFuncSeparate(GL_SRC_ALPHA, GL_ONE, GL_ZERO, GL_ONE); break;
        case Blend::Multiply: glBlendFuncSeparate(GL_DST_COLOR, GL_ZERO, GL_ZERO, GL_ONE); break;
        }
    }
    if (differs(&RenderState::cull)) {
        enable(GL_CULL_FACE, to.cull != Cull::None);
        if (to.cull != Cull::None) glCullFace(to.cull == Cull::Front ? GL_FRONT : GL_BACK);
    }
    if (differs(&RenderState::depthTest) || differs(&RenderState::writesDepth)) {
        // GL writes no depth while the depth test is off, so a state that always passes but writes
        // depth keeps the test on with GL_ALWAYS.
        enable(GL_DEPTH_TEST, to.depthTest != DepthTest::Always || to.writesDepth);
        // In the order of DepthTest, as the tables for stencil below follow their enums.
        static constexpr GLenum tests[] = {GL_LEQUAL, GL_LESS, GL_EQUAL, GL_GREATER, GL_ALWAYS};
        glDepthFunc(tests[int(to.depthTest)]);
        glDepthMask(to.writesDepth);
    }
    if (differs(&RenderState::writesColor)) glColorMask(to.writesColor, to.writesColor, to.writesColor, to.writesColor);
    if (differs(&RenderState::depthOffset)) {
        enable(GL_POLYGON_OFFSET_FILL, to.depthOffset != 0);
        glPolygonOffset(to.depthOffset, to.depthOffset);
    }
    // Stencil settings are not compared but set again at every change.
    enable(GL_STENCIL_TEST, to.usesStencil);
    if (to.usesStencil) {
        static constexpr GLenum tests[] = {GL_ALWAYS, GL_EQUAL, GL_NOTEQUAL, GL_LEQUAL, GL_GEQUAL};
        static constexpr GLenum ops[] = {GL_KEEP, GL_REPLACE, GL_INCR, GL_DECR, GL_ZERO, GL_INVERT};
        glStencilFunc(tests[int(to.stencilTest)], to.stencilReference, to.stencilReadMask);
        glStencilOp(GL_KEEP, GL_KEEP, ops[int(to.stencilPass)]);
        glStencilMask(to.stencilWriteMask);
    }
}

// Stands in for a texture that is not set. Its kind has to match the sampler, since a sampler
// reads only the binding of its own target. Sampler types not listed get the flat one.
const Texture& DeviceState::White(uint32_t samplerType) {
    TextureKind kind = TextureKind::Flat;
    switch (samplerType) {
    case GL_SAMPLER_2D_ARRAY:
    case GL_SAMPLER_2D_ARRAY_SHADOW: kind = TextureKind::Array; break;
    case GL_SAMPLER_3D: kind = TextureKind::Volume; break;
    case GL_SAMPLER_CUBE:
    case GL_SAMPLER_CUBE_SHADOW: kind = TextureKind::Cube; break;
    default: break;
    }
    return *s_State.white[int(kind)];
}

void DeviceState::BindTexture(int unit, uint32_t samplerType, const Texture* texture) {
    if (!texture) texture = &White(samplerType);
    // The handle alone is enough to compare, as a GL texture keeps the target it was first bound
    // to. Units have to lie between 0 and 31, or two of them would share an entry.
    if (textures[unit & 31] == texture->Handle()) return;
    textures[unit & 31] = texture->Handle();
    glActiveTexture(GL_TEXTURE0 + unit);
    glBindTexture(texture->Target(), texture->Handle());
}

// Textures other than flat ones are bound with all layers of the mip, so the shader picks the
// layer. Without a texture the unit is emptied.
void DeviceState::BindImage(int unit, const Texture* texture, int mip) {
    if (texture)
        glBindImageTexture(unit, texture->Handle(), mip, texture->Info().kind != TextureKind::Flat, 0, GL_READ_WRITE,
                           texture->StoredFormat());
    else
        glBindImageTexture(unit, 0, 0, false, 0, GL_READ_ONLY, GL_RGBA8);
}

void DeviceState::BindStorage(int unit, const GraphicsBuffer* buffer) {
    glBindBufferBase(GL_SHADER_STORAGE_BUFFER, unit, buffer ? buffer->Handle() : s_State.zeros);
}

// Shader writes to images and buffers are not ordered with later reads unless a barrier stands
// between them. The flag keeps draws from paying for one when nothing was written.
void DeviceState::SettleWrites() {
    if (std::exchange(s_HasWritten, false)) glMemoryBarrier(GL_ALL_BARRIER_BITS);
}

void DeviceState::Flush() {
    glFlush();
    LimitWork();
}

// Switches between two frame buffers of the same target. The handle differs, so UseFrameBuffer
// does bind it and counts a piece, while the pictures drawn to remain the same. Without a colour
// texture there is no twin to switch to, and a flush divides the work.
void DeviceState::SplitWork() {
    const Device::Target& target = s_State.target;
    if (!target.color) return Flush();
    s_Twin ^= TwinFrame;
    UseFrameBuffer(target.color->FrameFor(target.mip, target.layer | s_Twin, target.depth));
}

void DeviceState::FinishLastFrame() {
    // `isOpen` is asked first, because the first call of IsSoftware would open a window.
    if (s_State.isOpen && Device::IsSoftware()) WaitForOlderWork();
}

// Leaves the colours alone and sets only opacity to 0, within the scissor if there is one. The
// mask is changed behind the back of UseState, hence the reset.
void DeviceState::ClearOpacity() {
    glColorMask(false, false, false, true);
    glClearColor(0, 0, 0, 0);
    glClear(GL_COLOR_BUFFER_BIT);
    s_State.applied.reset();
}

// For graphics debuggers; a software rasteriser would be waited for.
void DeviceState::PushDebugGroup(const char* name) {
    if (!Device::IsSoftware()) glPushDebugGroup(GL_DEBUG_SOURCE_APPLICATION, 0, -1, name);
}
void DeviceState::PopDebugGroup() {
    if (!Device::IsSoftware()) glPopDebugGroup();
}

void DeviceState::UseFrame(const FrameBlock& f) {
    // Shadows give 1, or 3 if `shadow.y` is above 1 as well, and grading adds 4. A `shadow` of (1,
    // 2) with a `grading2.x` of 0.5 makes 7. ProgramOf picks shader variants by these bits, so
    // this has to run before the draws of the frame.
    frameFlags = (f.shadow.x > 0 ? f.shadow.y > 1 ? 3 : 1 : 0) | (f.grading2.x != 1 || f.grading2.y != 1 ? 4 : 0);
    WriteBlock(FrameBinding, std::as_bytes(std::span(&f, 1)));
}

// `block` is both the index into the four buffers and the binding point. The buffer is made at the
// first write and keeps its handle; only its memory is replaced.
void DeviceState::WriteBlock(int block, std::span<const std::byte> bytes) {
    GLuint& buffer = s_State.blocks[block];
    if (!buffer) glGenBuffers(1, &buffer);
    glBindBuffer(GL_UNIFORM_BUFFER, buffer);
    glBufferData(GL_UNIFORM_BUFFER, GLsizeiptr(bytes.size()), bytes.data(),
                 GL_STREAM_DRAW); // fresh memory: the last one may still be read
    glBindBufferBase(GL_UNIFORM_BUFFER, block, buffer);
}

// An earlier diversion is settled first, or its picture would be lost. The new one takes effect at
// the next SetTarget without textures. `settle` must not be empty, as SettleScreen calls it
// unchecked.
void DeviceState::DivertScreen(const Held<Texture>& picture, std::function<void()> settle) {
    SettleScreen();
    s_State.diverted = picture;
    s_State.settle = std::move(settle);
}

void DeviceState::SettleScreen() {
    // The diversion ends before the callback runs, so the callback reaches the real screen, and a
    // nested call returns at once.
    if (!std::exchange(s_State.diverted, nullptr)) return;
    const DrawTarget before = s_State.target;
    std::exchange(s_State.settle, nullptr)();
    Device::SetTarget(before);
}

std::filesystem::path DeviceState::ShaderFolder() { return Assets::Root() / "shaders"; }

void Device::Open() {
    DeviceState::Reset();
    // Taken before the state is cleared. The higher number shows UseLayout and WaitForOlderWork
    // that their objects are from an earlier context.
    const uint32_t generation = s_State.generation + 1;
    s_State = {};
    // Needed before the SetTarget below, whose Require would otherwise open another window.
    s_State.isOpen = true;
    s_State.generation = generation;
    s_State.name = reinterpret_cast<const char*>(glGetString(GL_RENDERER));
    s_State.version = reinterpret_cast<const char*>(glGetString(GL_VERSION));
    // "OpenGL ES 3.2" becomes "ES 3.2".
    if (const size_t at = s_State.version.find("OpenGL "); at != std::string::npos) s_State.version.erase(at, 7);
    DeviceState::SetDefaults();
    glGenVertexArrays(1, &s_State.noLayout);
    glGenBuffers(1, &s_State.points.handle);
    glGenBuffers(1, &s_State.indices.handle);
    glGenBuffers(1, &s_State.arguments);
    glBindBuffer(GL_UNIFORM_BUFFER, s_State.arguments);
    const std::array<uint32_t, 64> zeros{};
    glBufferData(GL_UNIFORM_BUFFER, sizeof(zeros), zeros.data(), GL_DYNAMIC_DRAW);
    glGenBuffers(1, &s_State.zeros);
    glBindBuffer(GL_COPY_WRITE_BUFFER, s_State.zeros);
    glBufferData(GL_COPY_WRITE_BUFFER, sizeof(zeros), zeros.data(), GL_STATIC_DRAW);
    // This binding stays; later on, Issue changes just the first four bytes of the buffer.
    glBindBufferBase(GL_UNIFORM_BUFFER, DeviceState::ArgumentsBinding, s_State.arguments);
    const std::array<uint8_t, 4> white{255, 255, 255, 255};
    for (const TextureKind kind : {TextureKind::Flat, TextureKind::Array, TextureKind::Volume, TextureKind::Cube}) {
        s_State.white[int(kind)] = NewAsset<Texture>("White", TextureInfo{.kind = kind});
        // A cube map can be sampled only when all six sides are there.
        for (int side = 0; side < (kind == TextureKind::Cube ? 6 : 1); ++side)
            s_State.white[int(kind)]->Write(std::as_bytes(std::span(white)), 0, side);
    }
    SetTarget();
}

void Device::Close() {
    if (!s_State.isOpen) return;
    glFinish();
    s_State.screen = s_State.diverted = nullptr;
    s_State.settle = nullptr;
    s_State.white = {};
    Uploads::Forget();
    // Comes last: a SetTarget during the steps above would find the device closed and open a
    // window.
    s_State.isOpen = false;
}

bool Device::IsOpen() { return s_State.isOpen; }
void Device::Require() {
    if (!s_State.isOpen) Window::Open({.isHeadless = true});
}
const std::string& Device::Name() { return s_State.name; }
const std::string& Device::Version() { return s_State.version; }

// Decided once from the renderer's name and kept for the rest of the program, even if another
// context is opened. The first call opens a headless window if there is no device yet.
bool Device::IsSoftware() {
    static const bool isSoftware = [] {
        Require();
        return Name().find("llvmpipe") != std::string::npos || Name().find("SwiftShader") != std::string::npos;
    }();
    return isSoftware;
}

GraphicsInterface Device::Interface() {
    Require();
    int vertexBuffers = 0, pixelBuffers = 0; // the standard promises none
    glGetIntegerv(GL_MAX_VERTEX_SHADER_STORAGE_BLOCKS, &vertexBuffers);
    glGetIntegerv(GL_MAX_FRAGMENT_SHADER_STORAGE_BLOCKS, &pixelBuffers);
    // The weaker of the two stages decides: 4 blocks for vertices and 0 for pixels give ES3.
    return std::min(vertexBuffers, pixelBuffers) >= 2 ? GraphicsInterface::FullES3 : GraphicsInterface::ES3;
}

// Binds the frame buffer of a texture, or the screen if there is neither colour nor depth. Earlier
// shader writes are settled first, since the new target may be drawn over or read with them.
void Device::SetTarget(const Target& target) {
    Require();
    DeviceState::SettleWrites();
    s_State.target = target;
    // A target with depth alone uses the depth texture's own frame buffer and has no twin.
    if (const Texture* texture = target.color ? target.color : target.depth) {
        DeviceState::UseFrameBuffer(texture->FrameFor(target.mip, target.layer | (target.color ? s_Twin : 0),
                                                      target.color ? target.depth : nullptr));
        // Mip 3 of a texture 1024 wide is 128 wide. One that is 5 wide would come to 0, and 1 is
        // used.
        s_State.width = std::max(1, texture->Width() >> target.mip);
        s_State.height = std::max(1, texture->Height() >> target.mip);
    } else {
        s_State.width = std::max(1, Window::Width());
        s_State.height = std::max(1, Window::Height());
        // A diversion goes before the headless picture, and that before the window. The headless
        // picture is made again when the window's size changes.
        if (s_State.diverted) {
            DeviceState::UseFrameBuffer(s_State.diverted->FrameFor(0, 0, nullptr));
        } else if (Window::IsHeadless()) {
            if (!s_State.screen || s_State.screen->Width() != s_State.width ||
                s_State.screen->Height() != s_State.height)
                s_State.screen = NewAsset<Texture>(
                    "Screen", TextureInfo{.width = s_State.width, .height = s_State.height, .hasDepth = true});
            DeviceState::UseFrameBuffer(s_State.screen->FrameFor(0, 0, nullptr));
        } else {
            DeviceState::UseFrameBuffer(0);
        }
    }
    SetViewport(target.area.value_or(Rect{0, 0, float(s_State.width), float(s_State.height)}));
    // Without an area this turns the scissor off, so that one from the last target cannot cut
    // clears and copies.
    SetScissor(target.area);
}

const Device::Target& Device::CurrentTarget() { return s_State.target; }
int Device::TargetWidth() { return s_State.width; }
int Device::TargetHeight() { return s_State.height; }

void Device::SetViewport(const Rect& r) { glViewport(int(r.x), int(r.y), int(r.width), int(r.height)); }

void Device::SetScissor(const std::optional<Rect>& r) {
    if (s_State.isScissored != r.has_value()) r ? glEnable(GL_SCISSOR_TEST) : glDisable(GL_SCISSOR_TEST);
    s_State.isScissored = r.has_value();
    // GL rejects negative sizes, so they become 0 and nothing is drawn.
    if (r) glScissor(int(r->x), int(r->y), std::max(0, int(r->width)), std::max(0, int(r->height)));
}

// glClear obeys the write masks and the scissor. The masks for colour and depth are therefore
// opened through UseState, while the scissor still limits what is cleared.
void Device::Clear(std::optional<Color> color, bool depth, bool stencil) {
    RenderState state = s_State.applied.value_or(RenderState());
    state.writesColor = state.writesDepth = true;
    DeviceState::UseState(state);
    // The stencil mask is set past UseState, so the remembered state no longer holds and is
    // dropped.
    if (stencil) glStencilMask(255), s_State.applied.reset();
    if (color) glClearColor(color->r, color->g, color->b, color->a);
    glClear((color ? GL_COLOR_BUFFER_BIT : 0) | (depth ? GL_DEPTH_BUFFER_BIT : 0) |
            (stencil ? GL_STENCIL_BUFFER_BIT : 0));
}

// Hidden keywords are taken only from the material's, so a draw can still ask for one. Material
// bits 0110 with 0010 hidden and 1000 added give 1100, before the bits of the frame. Null without
// a material or shader, and Issue then draws nothing.
Program* DeviceState::ProgramOf(const Draw& draw) {
    if (!draw.material || !draw.material->Shader()) return nullptr;
    Shader& shader = *draw.material->Shader();
    return shader.Variant(draw.pass, (draw.material->KeywordBits() & ~hiddenKeywords) | draw.moreKeywords |
                                         shader.FrameBits(frameFlags));
}

// The draw's own state goes before the material's, and that before the shader's for the pass.
// Without a state of its own, the draw needs a material, and a shader if that has no state either.
const RenderState& DeviceState::StateOf(const Draw& draw) {
    return draw.state               ? *draw.state
           : draw.material->State() ? *draw.material->State()
                                    : draw.material->Shader()->StateOf(draw.pass);
}

static void Issue(const Draw& draw, const Sources& from) {
    Program* program = DeviceState::ProgramOf(draw);
    if (!program) return;
    DeviceState::UseProgram(program->handle);
    const ShaderValues* sets[] = {draw.block, &draw.material->Values(), &ShaderValues::Global()};
    program->Apply(sets);
    DeviceState::SettleWrites();
    DeviceState::UseState(DeviceState::StateOf(draw));
    // Draws in OpenGL ES count instances from 0, so the shader has to be told the first one. Drawn
    // by arguments, it gets 0 here.
    if (program->firstInstance >= 0) glUniform1i(program->firstInstance, draw.arguments ? 0 : draw.firstInstance);

    if (draw.layout) {
        UseLayout(*draw.layout);
        for (int i = 0; i < 3; ++i) {
            if (!from.streams[i]) continue;
            // Drawn by arguments, all instances read the one given here: the device would count from their first.
            const int stride = i == 1 && (draw.arguments || draw.sharesInstance) ? 0 : draw.layout->strides[i];
            // Instance data is skipped by moving the start: a first instance of 5 with a stride of
            // 64 skips 320 bytes. With a stride of 0 nothing is skipped, and the stream's offset
            // has to point at the wanted instance already.
            const size_t skipped = i == 1 ? size_t(draw.firstInstance) * stride : 0;
            glBindVertexBuffer(i, from.streams[i], GLintptr(from.offsets[i] + skipped), stride);
        }
    } else {
        // No attributes are read here; the shader makes its points from the vertex number.
        DeviceState::UseVertexArray(s_State.noLayout);
    }
    static constexpr GLenum modes[] = {GL_TRIANGLES, GL_LINES, GL_POINTS};
    const GLenum mode = modes[int(draw.topology)],
                 indexType = from.indexSize == 2 ? GL_UNSIGNED_SHORT : GL_UNSIGNED_INT;
    // GL keeps the index buffer as part of the vertex array, so it has to be bound after that one.
    if (from.indices) glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, from.indices);

    if (draw.arguments) {
        // Five numbers of four bytes with indices, four without. At offset 40 an indexed draw
        // needs a buffer of at least 60 bytes.
        const int size = from.indices ? 20 : 16;
        if (draw.argumentsOffset < 0 || draw.argumentsOffset + size > int(draw.arguments->Size()))
            Raise("Arguments of a draw lie outside their buffer");
        if (program->readsArguments) {
            glBindBuffer(GL_COPY_READ_BUFFER, draw.arguments->Handle());
            glBindBuffer(GL_COPY_WRITE_BUFFER, s_State.arguments);
            // Copies the last number on the device, so the processor need not read the buffer
            // back. At offset 40 with indices, it is at byte 56.
            glCopyBufferSubData(GL_COPY_READ_BUFFER, GL_COPY_WRITE_BUFFER, draw.argumentsOffset + size - 4, 0, 4);
            s_State.hasArguments = true;
        }
        glBindBuffer(GL_DRAW_INDIRECT_BUFFER, draw.arguments->Handle());
        const void* offset = reinterpret_cast<const void*>(uintptr_t(draw.argumentsOffset));
        if (from.indices)
            glDrawElementsIndirect(mode, indexType, offset);
        else
            glDrawArraysIndirect(mode, offset);
    } else {
        if (draw.count <= 0 || draw.instances <= 0) return;
        // The first instance of an earlier indirect draw is still in the block and would shift
        // this draw. It is zeroed once, then left until the next indirect draw.
        if (program->readsArguments && std::exchange(s_State.hasArguments, false)) {
            const uint32_t zero = 0;
            glBindBuffer(GL_COPY_WRITE_BUFFER, s_State.arguments);
            glBufferSubData(GL_COPY_WRITE_BUFFER, 0, 4, &zero);
        }
        if (from.indices) {
            // In bytes: indices from 1000 on and a first of 30 with two bytes each start at 1060.
            const size_t offset = from.indexOffset + size_t(draw.first) * from.indexSize;
            glDrawElementsInstancedBaseVertex(mode, draw.count, indexType, reinterpret_cast<const void*>(offset),
                                              draw.instances, draw.baseVertex);
        } else {
            glDrawArraysInstanced(mode, draw.first, draw.count, draw.instances);
        }
        // 36 points in 10 instances count as 120 triangles. Draws by arguments add only to the
        // draw calls, as their counts lie in the buffer.
        if (draw.topology == Topology::Triangles) s_State.now.triangles += draw.count / 3 * draw.instances;
        s_State.now.instances += draw.instances;
    }
    ++s_State.now.drawCalls;
}

void Device::Submit(const Draw& draw) {
    Sources from;
    for (int i = 0; i < 3; ++i)
        if (draw.streams[i]) from.streams[i] = draw.streams[i]->Handle();
    from.offsets = draw.streamOffsets;
    if (draw.indices) {
        from.indices = draw.indices->Handle();
        from.indexSize = draw.indices->Stride();
    }
    Issue(draw, from);
}

// Stream 0 and the indices come from the spans, whatever the draw names for them; streams 1 and 2
// are still the draw's. Without a layout or points nothing is drawn.
void Device::SubmitTransient(const Draw& draw, std::span<const std::byte> points, std::span<const uint16_t> indices) {
    if (!draw.layout || points.empty()) return;
    Sources from;
    from.offsets = draw.streamOffsets;
    for (int i = 1; i < 3; ++i)
        if (draw.streams[i]) from.streams[i] = draw.streams[i]->Handle();
    from.offsets[0] = s_State.points.Write(points, 4);
    from.streams[0] = s_State.points.handle;
    // Without indices `from.indices` stays 0, and Issue draws the points in order.
    if (!indices.empty()) {
        from.indexOffset = s_State.indices.Write(std::as_bytes(indices), 2);
        from.indices = s_State.indices.handle;
    }
    Issue(draw, from);
}

// Passes the upper three rows as constant attributes 8 to 10, with the translation from column 3
// last in each. They hold for later draws until set again, unless a layout supplies these
// locations itself.
void Device::SetObject(const Matrix4& m) {
    for (int row = 0; row < 3; ++row)
        glVertexAttrib4f(8 + row, (&m.columns[0].x)[row], (&m.columns[1].x)[row], (&m.columns[2].x)[row],
                         (&m.columns[3].x)[row]);
}

// One triangle without layout or buffers; the material's shader has to place its three points.
void Device::Fill(const Material& material, int pass, const ShaderValues* block) {
    Submit({.material = &material, .pass = pass, .block = block, .count = 3});
}

// The same size that SetTarget works out, but without binding anything.
static Rect AreaOf(const DrawTarget& target) {
    if (target.area) return *target.area;
    const Texture* texture = target.color ? target.color : target.depth;
    return texture ? Rect{0, 0, float(std::max(1, texture->Width() >> target.mip)),
                          float(std::max(1, texture->Height() >> target.mip))}
                   : Rect{0, 0, float(std::max(1, Window::Width())), float(std::max(1, Window::Height()))};
}

static void CopyPixels(const DrawTarget& from, const Rect& a, const DrawTarget& to, const Rect& b, GLbitfield what) {
    const DrawTarget before = Device::CurrentTarget();
    Device::SetTarget(from);
    // SetTarget is used to find the source's frame buffer, and its handle has to be read before
    // the next SetTarget replaces it.
    const GLuint source = DeviceState::frameBuffer;
    Device::SetTarget(to);
    // Binding GL_FRAMEBUFFER sets the buffers for reading and drawing alike, so the source is
    // bound for reading only after the target.
    glBindFramebuffer(GL_READ_FRAMEBUFFER, source);
    const bool isScaled = a.width != b.width || a.height != b.height;
    // Depth can only be copied with GL_NEAREST; colour is smoothed when the sizes differ.
    glBlitFramebuffer(int(a.x), int(a.y), int(a.x + a.width), int(a.y + a.height), int(b.x), int(b.y),
                      int(b.x + b.width), int(b.y + b.height), what,
                      isScaled && what == GL_COLOR_BUFFER_BIT ? GL_LINEAR : GL_NEAREST);
    // The remembered handle stands for both bindings, so reading is put back to match it.
    glBindFramebuffer(GL_READ_FRAMEBUFFER, DeviceState::frameBuffer);
    Device::SetTarget(before);
}

void Device::Copy(const Target& from, const Target& to) { Copy(from, AreaOf(from), to, AreaOf(to)); }
void Device::Copy(const Target& from, const Rect& a, const Target& to, const Rect& b) {
    CopyPixels(from, a, to, b, GL_COLOR_BUFFER_BIT);
}
void Device::CopyDepth(const Target& from, const Target& to) {
    CopyPixels(from, AreaOf(from), to, AreaOf(to), GL_DEPTH_BUFFER_BIT);
}

// Relies on the order of the enum, in which Depth and what follows it cannot be stored to.
bool Device::CanStore(TextureFormat format) { return format < TextureFormat::Depth; }

int Device::LargestGroup() {
    Require();
    GLint threads = 0;
    // Asks for the first axis only.
    glGetIntegeri_v(GL_MAX_COMPUTE_WORK_GROUP_SIZE, 0, &threads);
    return threads;
}

void Device::SetMeasuring(bool isOn) { s_State.isMeasuring = isOn; }
bool Device::IsMeasuring() { return s_State.isMeasuring; }
void Device::Finish() {
    if (s_State.isOpen) glFinish();
}

Held<Texture> Device::CaptureScreen() {
    Require();
    // A diverted picture has to reach the screen first, or the capture would miss it.
    DeviceState::SettleScreen();
    const Held<Texture> picture = NewAsset<Texture>(
        "Capture", TextureInfo{.width = std::max(1, Window::Width()), .height = std::max(1, Window::Height())});
    Copy({}, {.color = picture.Get()});
    return picture;
}

FrameStats& Device::Figures() { return s_State.now; }
const FrameStats& Device::LastFigures() { return s_State.last; }
void Device::EndFrame() { s_State.last = std::exchange(s_State.now, {}); }

void Device::Forget(const Texture& texture) {
    // GL gives out deleted handles again. An old entry would make BindTexture take a new texture
    // with the same number for bound.
    for (uint32_t& bound : DeviceState::textures)
        if (bound == texture.m_Handle) bound = 0;
    // The target must not keep a pointer to a texture that is going away, so drawing moves to the
    // screen.
    if (s_State.target.color == &texture || s_State.target.depth == &texture) SetTarget();
}

}
