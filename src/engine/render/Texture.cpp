/*
 * Keeps a texture on the device together with its sampling settings, the framebuffers that draw
 * into it and the ways to fill it and read it back. Storage is made by the constructor, except for
 * a packed picture, where the first call of `Handle` makes and fills it. Filter, wrap and quality
 * settings all reach the device through `ApplySampling`, which does nothing until there is a
 * handle. Framebuffers are made on demand, kept per mip, layer and depth texture, and deleted with
 * the texture. A multisampled target is drawn into a renderbuffer, so its pixels reach the texture
 * through `Resolve`.
 */
#include "engine/render/Texture.h"

#include "engine/core/Log.h"
#include "engine/render/Device.h"
#include "engine/render/DeviceState.h"
#include "engine/render/PackedPicture.h"
#include "engine/render/Quality.h"
#include "engine/render/Uploads.h"

#include <GLES3/gl32.h>
#define GL_TEXTURE_MAX_ANISOTROPY_EXT 0x84FE

ENGINE_DESCRIBE(engine::Texture) {}

namespace engine {
namespace {

struct FormatInfo {
    GLenum internal, stored; ///< `stored`: for random write, where the plain one cannot be
    GLenum format, type;
    // Bytes and channels of a pixel as the caller hands it over, not as stored: RG8 stays 2 and 2
    // even where it is kept as RGBA8.
    int size, channels;
};

// Rows stand in the order of `TextureFormat`, whose value is the index. A new format needs its row
// at the same place.
const FormatInfo& InfoOf(TextureFormat format) {
    static constexpr FormatInfo table[] = {
        {GL_R8, GL_RGBA8, GL_RED, GL_UNSIGNED_BYTE, 1, 1},
        {GL_RG8, GL_RGBA8, GL_RG, GL_UNSIGNED_BYTE, 2, 2},
        {GL_RGBA8, GL_RGBA8, GL_RGBA, GL_UNSIGNED_BYTE, 4, 4},
        {GL_R16F, GL_RGBA16F, GL_RED, GL_HALF_FLOAT, 2, 1},
        {GL_RG16F, GL_RGBA16F, GL_RG, GL_HALF_FLOAT, 4, 2},
        {GL_RGBA16F, GL_RGBA16F, GL_RGBA, GL_HALF_FLOAT, 8, 4},
        {GL_R11F_G11F_B10F, GL_RGBA16F, GL_RGB, GL_UNSIGNED_INT_10F_11F_11F_REV, 4, 3},
        {GL_R32F, GL_R32F, GL_RED, GL_FLOAT, 4, 1},
        {GL_RG32F, GL_RGBA32F, GL_RG, GL_FLOAT, 8, 2},
        {GL_RGBA32F, GL_RGBA32F, GL_RGBA, GL_FLOAT, 16, 4},
        {GL_R32UI, GL_R32UI, GL_RED_INTEGER, GL_UNSIGNED_INT, 4, 1},
        {GL_RG32UI, GL_RGBA32UI, GL_RG_INTEGER, GL_UNSIGNED_INT, 8, 2},
        {GL_RGBA32UI, GL_RGBA32UI, GL_RGBA_INTEGER, GL_UNSIGNED_INT, 16, 4},
        {GL_R32I, GL_R32I, GL_RED_INTEGER, GL_INT, 4, 1},
        {GL_RGBA32I, GL_RGBA32I, GL_RGBA_INTEGER, GL_INT, 16, 4},
        {GL_DEPTH24_STENCIL8, GL_DEPTH24_STENCIL8, GL_DEPTH_STENCIL, GL_UNSIGNED_INT_24_8, 4, 1},
        {GL_DEPTH_COMPONENT16, GL_DEPTH_COMPONENT16, GL_DEPTH_COMPONENT, GL_UNSIGNED_SHORT, 2, 1},
    };
    return table[int(format)];
}

// Relies on the whole-number formats standing together in the enum, from R32UI to RGBA32I.
bool IsWhole(TextureFormat format) { return format >= TextureFormat::R32UI && format <= TextureFormat::RGBA32I; }
// Textures on the device that have mips, for `FollowQuality`. The pointers own nothing, so the
// destructor has to take its texture out. The list itself is never destroyed, so textures that die
// while the program ends still find it.
std::vector<const Texture*>& WithMips() {
    static std::vector<const Texture*>& textures = *new std::vector<const Texture*>;
    return textures;
}

// Relies on Depth and Shadow being the last formats.
bool IsDepth(TextureFormat format) { return format >= TextureFormat::Depth; }
bool HasSlices(TextureKind kind) { return kind == TextureKind::Array || kind == TextureKind::Volume; }

/// For changes. No shader uses this unit, so one can come between the textures of a draw.
void Bind(GLenum target, uint32_t handle) {
    constexpr int Unit = 31;
    // The bind below goes past DeviceState, so its note for this unit is cleared.
    DeviceState::textures[Unit] = 0;
    glActiveTexture(GL_TEXTURE0 + Unit);
    glBindTexture(target, handle);
}

}

int PixelSize(TextureFormat format) { return InfoOf(format).size; }

// Sizes below 1 become 1, as the device refuses empty storage. Whole numbers and Depth start
// unfiltered, other formats with mips blend between them, and the rest keep the smooth default of
// the member.
Texture::Texture(const TextureInfo& info) : m_Info(info) {
    m_Info.width = std::max(1, info.width);
    m_Info.height = std::max(1, info.height);
    m_Info.depth = std::max(1, info.depth);
    if (IsWhole(info.format) || info.format == TextureFormat::Depth)
        m_Filter = TextureFilter::Point;
    else if (info.hasMips)
        m_Filter = TextureFilter::SmoothMips;
    Create();
}

// Makes no device call. The size is read from `picture` before it is moved away, because `m_Info`
// is declared before `m_Packed`; members are set in the order of their declaration.
Texture::Texture(std::shared_ptr<const PackedPicture> picture)
    : m_Info{.width = picture->Width(), .height = picture->Height(), .hasMips = true},
      m_Filter(TextureFilter::SmoothMips),
      m_Packed(std::move(picture)) {}

// Const, with mutable members, because `Handle` calls it at first use on a const texture.
// `m_Handle` must be set before `ApplySampling` runs, or that would return early.
void Texture::Create() const {
    Device::Require();
    glGenTextures(1, &m_Handle);
    const GLenum internal = StoredFormat();
    Bind(Target(), m_Handle);
    // This storage is fixed: size, format and mip count cannot change later, only the contents and
    // sampling.
    if (HasSlices(m_Info.kind))
        glTexStorage3D(Target(), MipCount(), internal, m_Info.width, m_Info.height, m_Info.depth);
    else
        glTexStorage2D(Target(), MipCount(), internal, m_Info.width, m_Info.height);
    // A shadow sampler then returns the result of the comparison instead of the depth.
    if (m_Info.format == TextureFormat::Shadow)
        glTexParameteri(Target(), GL_TEXTURE_COMPARE_MODE, GL_COMPARE_REF_TO_TEXTURE);
    GLint mostSamples = 0;
    if (m_Info.samples > 1)
        glGetInternalformativ(GL_RENDERBUFFER, internal, GL_SAMPLES, 1, &mostSamples); // the largest count first
    const auto makeBuffer = [&](uint32_t& buffer, GLenum kind) {
        glGenRenderbuffers(1, &buffer);
        glBindRenderbuffer(GL_RENDERBUFFER, buffer);
        // Asking for 8 samples where the device has at most 4 gives 4; without multisampling the
        // count is 0. Depth and colour buffers both come through here, since a framebuffer is
        // incomplete when their sample counts differ.
        glRenderbufferStorageMultisample(GL_RENDERBUFFER,
                                         m_Info.samples > 1 ? std::min(m_Info.samples, mostSamples) : 0, kind,
                                         m_Info.width, m_Info.height);
    };
    if (m_Info.hasDepth) makeBuffer(m_DepthBuffer, GL_DEPTH24_STENCIL8);
    if (m_Info.samples > 1) makeBuffer(m_SampleBuffer, internal);
    if (m_Info.hasMips) WithMips().push_back(this);
    ApplySampling();
    // Taken out of the member, so `Packed` is null from here on and this hold on the picture ends
    // with the function.
    const std::shared_ptr<const PackedPicture> packed = std::exchange(m_Packed, nullptr);
    glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
    // Sizes halve per mip but stop at 1: a picture of 256 by 64 has 4 by 1 pixels at mip 6 and 2
    // by 1 at mip 7.
    for (int mip = 0; packed && mip < packed->MipCount(); ++mip) {
        Uploads::WritePixels(
            packed->Size(mip), [&](std::span<std::byte> pixels) { packed->Unpack(pixels, mip); },
            [&](const void* pixels) {
                glTexSubImage2D(GL_TEXTURE_2D, mip, 0, 0, std::max(1, m_Info.width >> mip),
                                std::max(1, m_Info.height >> mip), GL_RGBA, GL_UNSIGNED_BYTE, pixels);
            });
    }
}

Texture::~Texture() {
    // A packed picture that was never used has neither handle nor list entry.
    if (!m_Handle) return;
    // Done before asking whether the device is open: `FollowQuality` would otherwise follow a
    // dangling pointer.
    if (m_Info.hasMips) std::erase(WithMips(), this);
    if (!Device::IsOpen()) return;
    Device::Forget(*this);
    for (const Frame& frame : m_Frames) glDeleteFramebuffers(1, &frame.handle);
    if (m_ResolveFrame) glDeleteFramebuffers(1, &m_ResolveFrame);
    for (const uint32_t buffer : {m_DepthBuffer, m_SampleBuffer})
        if (buffer) glDeleteRenderbuffers(1, &buffer);
    glDeleteTextures(1, &m_Handle);
}

uint32_t Texture::Target() const {
    // In the order of `TextureKind`.
    static constexpr GLenum targets[] = {GL_TEXTURE_2D, GL_TEXTURE_2D_ARRAY, GL_TEXTURE_3D, GL_TEXTURE_CUBE_MAP};
    return targets[int(m_Info.kind)];
}

uint32_t Texture::StoredFormat() const {
    const FormatInfo& format = InfoOf(m_Info.format);
    return m_Info.isRandomWrite ? format.stored : format.internal;
}

// Counts halvings down to one pixel: 256 gives 9 mips, and 100 gives 7 (100, 50, 25, 12, 6, 3, 1).
// Depth counts for a volume alone, as the layers of an array do not shrink.
int Texture::MipCount() const {
    if (!m_Info.hasMips) return 1;
    const int largest = std::max({m_Info.width, m_Info.height, m_Info.kind == TextureKind::Volume ? m_Info.depth : 1});
    return int(std::bit_width(unsigned(largest)));
}

// Before the texture is on the device this just notes the filter, and `Create` applies it.
void Texture::SetFilter(TextureFilter filter) {
    if (m_Filter == filter) return;
    m_Filter = filter;
    ApplySampling();
}

void Texture::SetWrap(TextureWrap wrap) {
    if (m_Wrap == wrap) return;
    m_Wrap = wrap;
    ApplySampling();
}

void Texture::FollowQuality() {
    static int mipLimit = 0, anisotropy = 1;
    const Quality& q = Quality::Current();
    // Each exchange stores the new value and compares the old one. When the mip limit differs,
    // `&&` skips the second exchange, so the anisotropy is stored separately below.
    if (std::exchange(mipLimit, q.mipLimit) == q.mipLimit && std::exchange(anisotropy, q.anisotropy) == q.anisotropy)
        return;
    anisotropy = q.anisotropy;
    for (const Texture* texture : WithMips()) texture->ApplySampling();
}

void Texture::ApplySampling() const {
    if (!m_Handle) return; // until it is created
    const GLenum target = Target();
    Bind(target, m_Handle);
    // With a linear filter a whole-number texture would be incomplete and could not be sampled.
    const bool isSmooth = m_Filter != TextureFilter::Point && !IsWhole(m_Info.format);
    // `Smooth` on a texture with mips samples the base level alone.
    const bool usesMips = m_Info.hasMips && m_Filter != TextureFilter::Smooth;
    glTexParameteri(target, GL_TEXTURE_MAG_FILTER, isSmooth ? GL_LINEAR : GL_NEAREST);
    // A processor spends a tenth of all pixels' time on blending between mips.
    const GLint smoothMips = Device::IsSoftware() ? GL_LINEAR_MIPMAP_NEAREST : GL_LINEAR_MIPMAP_LINEAR;
    glTexParameteri(target, GL_TEXTURE_MIN_FILTER,
                    usesMips   ? isSmooth ? smoothMips : GL_NEAREST_MIPMAP_NEAREST
                    : isSmooth ? GL_LINEAR
                               : GL_NEAREST);
    const GLint wrap = m_Wrap == TextureWrap::Clamp    ? GL_CLAMP_TO_EDGE
                       : m_Wrap == TextureWrap::Repeat ? GL_REPEAT
                                                       : GL_MIRRORED_REPEAT;
    if (m_Info.hasMips) {
        // A limit of 1 makes a picture 1024 wide start at its mip of 512. The clamp leaves at
        // least the smallest mip: a 4 by 4 texture has three, so a limit of 5 becomes 2.
        glTexParameteri(target, GL_TEXTURE_BASE_LEVEL,
                        m_Info.isRandomWrite
                            ? 0
                            : std::clamp(Quality::Current().mipLimit, 0,
                                         MipCount() - 1)); // the device refuses to store into mips left out
        // Drawn without a graphics processor, a picture seen from its very edge can take minutes that way.
        const int anisotropy = Device::IsSoftware() ? 1 : std::clamp(Quality::Current().anisotropy, 1, 16);
        glTexParameterf(target, GL_TEXTURE_MAX_ANISOTROPY_EXT, float(anisotropy));
    }
    const bool isShadow = m_Info.format == TextureFormat::Shadow; // beyond its edge everything is lit
    for (const GLenum axis : {GL_TEXTURE_WRAP_S, GL_TEXTURE_WRAP_T, GL_TEXTURE_WRAP_R})
        glTexParameteri(target, axis, isShadow ? GL_CLAMP_TO_BORDER : wrap);
    // Depth 1 is the farthest, so under the default comparison, less or equal, every reference up
    // to 1 passes there.
    constexpr GLfloat farthest[] = {1, 1, 1, 1};
    if (isShadow) glTexParameterfv(target, GL_TEXTURE_BORDER_COLOR, farthest);
}

void Texture::Write(std::span<const std::byte> pixels, int mip, int layer) {
    Write(0, 0, std::max(1, m_Info.width >> mip), std::max(1, m_Info.height >> mip), pixels, mip, layer);
}

// Checks the rectangle and the amount of data before any device call and raises if either does not
// fit. Surplus pixels are accepted.
void Texture::Write(int x, int y, int width, int height, std::span<const std::byte> pixels, int mip, int layer) {
    const FormatInfo& format = InfoOf(m_Info.format);
    // The slices of a volume halve with each mip; the layers of an array and the six sides of a
    // cube do not.
    const int layers = m_Info.kind == TextureKind::Volume ? std::max(1, m_Info.depth >> mip)
                       : m_Info.kind == TextureKind::Cube ? 6
                                                          : m_Info.depth;
    if (mip < 0 || mip >= MipCount() || layer < 0 || layer >= layers || x < 0 || y < 0 || width < 0 || height < 0 ||
        x + width > std::max(1, m_Info.width >> mip) || y + height > std::max(1, m_Info.height >> mip))
        Raise("Writing beyond the edge of texture " + Name());
    // Counted in the format's own size: 16 by 16 pixels of RGBA8 need 1024 bytes. Starting with
    // `size_t` keeps the product from overflowing an int.
    if (pixels.size() < size_t(width) * height * format.size) Raise("Too few pixels for texture " + Name());
    // Stored with four channels where fewer were asked for: filled up here, as the device would not.
    std::vector<std::byte> wide;
    GLenum layout = format.format;
    if (m_Info.isRandomWrite && format.internal != format.stored) {
        // Its three channels share 32 bits and do not end at whole bytes, so the copy below cannot
        // spread them.
        if (m_Info.format == TextureFormat::R11G11B10F) Raise("Packed colours cannot be written into " + Name());
        const int channel = format.size / format.channels;
        // New bytes are zero, so added channels are 0, alpha included. For RG16F a channel has 2
        // bytes: the 4 bytes of pixel 3 move from offset 12 to offset 24.
        wide.resize(size_t(width) * height * channel * 4);
        for (size_t i = 0; i < size_t(width) * height; ++i)
            std::copy_n(pixels.data() + i * format.size, format.size, wide.data() + i * channel * 4);
        // Only a view, which is why `wide` is declared outside this block: it must live until the
        // upload below.
        pixels = wide;
        layout = format.format == GL_RG_INTEGER ? GL_RGBA_INTEGER : GL_RGBA;
    }
    DeviceState::SettleWrites();
    // `Handle` may first create the texture, and a packed picture is then uploaded before these
    // pixels go over it.
    Bind(Target(), Handle());
    // Rows follow each other without gaps. At the default alignment of 4, a row of three R8 pixels
    // would be taken for four bytes.
    glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
    // The constants of the six sides follow each other: layer 0 is positive X, layer 1 negative X,
    // layer 2 positive Y.
    const GLenum side = m_Info.kind == TextureKind::Cube ? GL_TEXTURE_CUBE_MAP_POSITIVE_X + layer : GL_TEXTURE_2D;
    // `from` is either an address or an offset into a bound buffer, so it may be handed on but not
    // read.
    Uploads::WritePixels(
        pixels.size(), [&](std::span<std::byte> into) { std::ranges::copy(pixels, into.begin()); },
        [&](const void* from) {
            if (HasSlices(m_Info.kind))
                glTexSubImage3D(Target(), mip, x, y, layer, width, height, 1, layout, format.type, from);
            else
                glTexSubImage2D(side, mip, x, y, width, height, layout, format.type, from);
        });
}

void Texture::GenerateMips() {
    if (!m_Info.hasMips) return;
    DeviceState::SettleWrites();
    Bind(Target(), Handle());
    // They are made from the finest that counts, which is the written one only without a limit.
    glTexParameteri(Target(), GL_TEXTURE_BASE_LEVEL, 0);
    glGenerateMipmap(Target());
    // Puts back the base level that the mip limit asks for.
    ApplySampling();
}

// Shaders cannot sample a renderbuffer, so this blends its samples into mip 0 of the texture.
// Without multisampling there is nothing to do. The caller's framebuffer is bound again at the
// end.
void Texture::Resolve() const {
    if (!m_SampleBuffer) return;
    // The order matters: `FrameFor` may bind a new framebuffer, after which the caller's could no
    // longer be noted.
    const uint32_t before = DeviceState::frameBuffer, samples = FrameFor(0, 0, nullptr);
    if (!m_ResolveFrame) {
        glGenFramebuffers(1, &m_ResolveFrame);
        DeviceState::UseFrameBuffer(m_ResolveFrame);
        glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, Handle(), 0);
    }
    DeviceState::UseFrameBuffer(m_ResolveFrame);
    glBindFramebuffer(GL_READ_FRAMEBUFFER, samples);
    // A blit obeys the scissor, so a rectangle left from drawing would cut it off.
    Device::SetScissor({});
    // Blending samples demands equal rectangles on both sides, so nothing is scaled here.
    glBlitFramebuffer(0, 0, m_Info.width, m_Info.height, 0, 0, m_Info.width, m_Info.height, GL_COLOR_BUFFER_BIT,
                      GL_NEAREST);
    // The read binding was changed past DeviceState. This makes it match the framebuffer last
    // given to `UseFrameBuffer` again.
    glBindFramebuffer(GL_READ_FRAMEBUFFER, m_ResolveFrame);
    DeviceState::UseFrameBuffer(before);
}

// Returns the framebuffer for this mip, layer and depth texture, and makes it on the first
// request. A new one stays bound while a known one is not bound at all, so callers bind the result
// themselves and restore what they had.
uint32_t Texture::FrameFor(int mip, int layer, const Texture* depth) const {
    const uint32_t depthHandle = depth ? depth->Handle() : 0;
    for (const Frame& frame : m_Frames)
        if (frame.mip == mip && frame.layer == layer && frame.depth == depthHandle) return frame.handle;
    Frame frame{mip, layer, depthHandle};
    // The flag stays in the stored key but is no part of the real layer. The same image can so
    // have two framebuffers, one with the flag and one without.
    layer &= ~DeviceState::TwinFrame;
    glGenFramebuffers(1, &frame.handle);
    DeviceState::UseFrameBuffer(frame.handle);
    const bool isDepth = IsDepth(m_Info.format);
    const auto attach = [&](GLenum attachment, const Texture& texture, int theirMip) {
        if (HasSlices(texture.m_Info.kind))
            glFramebufferTextureLayer(GL_FRAMEBUFFER, attachment, texture.Handle(), theirMip, layer);
        else
            glFramebufferTexture2D(GL_FRAMEBUFFER, attachment,
                                   texture.m_Info.kind == TextureKind::Cube ? GL_TEXTURE_CUBE_MAP_POSITIVE_X + layer
                                                                            : GL_TEXTURE_2D,
                                   texture.Handle(), theirMip);
    };
    // The sample buffer has the size of mip 0; other mips are drawn into directly.
    if (m_SampleBuffer && mip == 0)
        glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_RENDERBUFFER, m_SampleBuffer);
    else
        attach(isDepth ? m_Info.format == TextureFormat::Depth ? GL_DEPTH_STENCIL_ATTACHMENT : GL_DEPTH_ATTACHMENT
                       : GL_COLOR_ATTACHMENT0,
               *this, mip);
    // Without a colour attachment, drawing and reading colour are switched off.
    if (isDepth) {
        const GLenum none = GL_NONE;
        glDrawBuffers(1, &none);
        glReadBuffer(GL_NONE);
    } else if (depth) {
        // A depth texture that is passed in goes before the target's own buffer. Its mip 0 is used
        // whatever the colour mip, with the same layer.
        attach(depth->m_Info.format == TextureFormat::Depth ? GL_DEPTH_STENCIL_ATTACHMENT : GL_DEPTH_ATTACHMENT, *depth,
               0);
    } else if (m_DepthBuffer && mip == 0) {
        glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_DEPTH_STENCIL_ATTACHMENT, GL_RENDERBUFFER, m_DepthBuffer);
    }
    if (const GLenum status = glCheckFramebufferStatus(GL_FRAMEBUFFER); status != GL_FRAMEBUFFER_COMPLETE)
        Log::Error("Texture {0} cannot be drawn into ({1})", Name(), int(status));
    // Kept even when incomplete, so the error is logged once for each combination.
    m_Frames.push_back(frame);
    return frame.handle;
}

// Gives four floats per pixel whatever the format. It draws nothing, but binds framebuffers and
// restores the caller's at the end.
std::vector<Color> Texture::Read(int mip, int layer) const {
    if (mip < 0 || mip >= MipCount()) Raise("Texture " + Name() + " has no such mip");
    if (IsDepth(m_Info.format)) Raise("Depth cannot be read back");
    // Also makes `m_ResolveFrame`, which is read below because pixels of a multisampled
    // framebuffer cannot be read directly.
    Resolve();
    const int width = std::max(1, m_Info.width >> mip), height = std::max(1, m_Info.height >> mip);
    std::vector<Color> colors(size_t(width) * height);
    DeviceState::SettleWrites();
    const uint32_t before = DeviceState::frameBuffer;
    DeviceState::UseFrameBuffer(m_SampleBuffer && mip == 0 ? m_ResolveFrame : FrameFor(mip, layer, nullptr));
    glPixelStorei(GL_PACK_ALIGNMENT, 1);
    if (IsWhole(m_Info.format)) {
        const bool isSigned = m_Info.format >= TextureFormat::R32I;
        // Four channels are asked for even of R32UI, as the device has to offer that layout for
        // whole numbers. Values above 16777216 may be rounded when they become floats.
        std::vector<uint32_t> numbers(colors.size() * 4);
        glReadPixels(0, 0, width, height, GL_RGBA_INTEGER, isSigned ? GL_INT : GL_UNSIGNED_INT, numbers.data());
        for (size_t i = 0; i < numbers.size(); ++i)
            (&colors[i / 4].r)[i % 4] = isSigned ? float(int32_t(numbers[i])) : float(numbers[i]);
    } else if (m_Info.format <= TextureFormat::RGBA8) {
        std::vector<uint8_t> bytes(colors.size() * 4);
        glReadPixels(0, 0, width, height, GL_RGBA, GL_UNSIGNED_BYTE, bytes.data());
        // Needs r, g, b and a to lie in a row in `Color`: byte 6 goes to blue of pixel 1, and a
        // byte of 51 becomes 0.2.
        for (size_t i = 0; i < bytes.size(); ++i) (&colors[i / 4].r)[i % 4] = float(bytes[i]) / 255;
    } else {
        // Written straight into the colours, which must therefore be four floats each without
        // gaps.
        glReadPixels(0, 0, width, height, GL_RGBA, GL_FLOAT, colors.data());
    }
    DeviceState::UseFrameBuffer(before);
    return colors;
}

Picture Texture::ReadPicture(int mip, int layer) const {
    Picture picture{std::max(1, m_Info.width >> mip), std::max(1, m_Info.height >> mip), {}};
    picture.pixels.reserve(size_t(picture.width) * picture.height * 4);
    // Values outside 0..1 are cut off. Adding a half rounds to the nearest: 0.5 becomes 127.5,
    // then 128.
    for (const Color& color : Read(mip, layer))
        for (const float v : {color.r, color.g, color.b, color.a})
            picture.pixels.push_back(uint8_t(Clamp01(v) * 255 + 0.5f));
    return picture;
}

void Texture::SavePng(const std::filesystem::path& path) const {
    const std::vector<std::byte> file = ReadPicture().EncodePng();
    std::ofstream out(path, std::ios::binary);
    out.write(reinterpret_cast<const char*>(file.data()), std::streamsize(file.size()));
    // A file that could not be opened is noticed here too, since the stream stays failed through
    // the write.
    if (!out.flush()) Raise("Cannot write " + path.string());
}

// The picture must hold four bytes per pixel, or `Write` raises. Without mips `GenerateMips`
// returns at once.
Held<Texture> Texture::From(std::string name, const Picture& picture, bool hasMips) {
    const Held<Texture> texture = NewAsset<Texture>(
        std::move(name), TextureInfo{.width = picture.width, .height = picture.height, .hasMips = hasMips});
    texture->Write(std::as_bytes(std::span(picture.pixels)));
    texture->GenerateMips();
    return texture;
}

}
