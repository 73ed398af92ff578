#pragma once
#include "engine/assets/Asset.h"
#include "engine/math/Math.h"

namespace engine {

enum class TextureFormat : uint8_t {
    R8,
    RG8,
    RGBA8, ///< 0..1; sRGB, converted to linear by world shaders
    R16F,
    RG16F,
    RGBA16F,
    R11G11B10F,
    R32F,
    RG32F,
    RGBA32F,
    R32UI,
    RG32UI,
    RGBA32UI,
    R32I,
    RGBA32I,
    Depth,
    Shadow ///< depth with hardware comparison and filtering
};
enum class TextureKind : uint8_t { Flat, Array, Volume, Cube };
enum class TextureFilter : uint8_t { Point, Smooth, SmoothMips };
enum class TextureWrap : uint8_t { Clamp, Repeat, Mirror };

struct TextureInfo {
    int width = 1, height = 1;
    int depth = 1; ///< slices of a volume, layers of an array
    TextureFormat format = TextureFormat::RGBA8;
    TextureKind kind = TextureKind::Flat;
    bool hasMips = false;
    bool hasDepth = false;      ///< a target with a depth and stencil buffer of its own
    bool isRandomWrite = false; ///< compute shaders store into it
    int samples = 0;            ///< MSAA samples; call `Resolve` before reading
    friend bool operator==(const TextureInfo&, const TextureInfo&) = default;
};

class PackedPicture;

/// An RGBA8 image in CPU memory, rows from the bottom up.
struct Picture {
    int width = 0, height = 0;
    std::vector<uint8_t> pixels;
    /// From a PNG or JPEG file; throws when it is damaged. On any thread.
    static Picture Decode(std::span<const std::byte> file);
    std::vector<std::byte> EncodePng() const;
};

/// A GPU texture: sampled, rendered to or written by compute shaders. (0, 0) is the lower left corner.
class Texture final : public Asset {
    ENGINE_TYPE(Texture)
public:
    Texture() : Texture(TextureInfo{}) {}
    explicit Texture(const TextureInfo& info);
    /// Of a picture that may never be shown: the device gets it when something first uses it there.
    explicit Texture(std::shared_ptr<const PackedPicture> picture);
    ~Texture() override;

    const TextureInfo& Info() const { return m_Info; }
    int Width() const { return m_Info.width; }
    int Height() const { return m_Info.height; }
    int MipCount() const;

    void SetFilter(TextureFilter filter);
    void SetWrap(TextureWrap wrap);
    TextureFilter Filter() const { return m_Filter; }
    TextureWrap Wrap() const { return m_Wrap; }

    /// Whole rows of the texture's own format, from the bottom up; `layer` is a slice of a volume or a layer of an
    /// array.
    void Write(std::span<const std::byte> pixels, int mip = 0, int layer = 0);
    void Write(int x, int y, int width, int height, std::span<const std::byte> pixels, int mip = 0, int layer = 0);
    void GenerateMips();
    /// Resolves a multisampled target for sampling.
    void Resolve() const;
    /// Reads back, bottom row first; stalls until the GPU is done.
    std::vector<Color> Read(int mip = 0, int layer = 0) const;
    Picture ReadPicture(int mip = 0, int layer = 0) const;
    void SavePng(const std::filesystem::path& path) const;
    static Held<Texture> From(std::string name, const Picture& picture, bool hasMips = true);

    /// Applies changed mip and filter settings; free when nothing has changed.
    static void FollowQuality();

    uint32_t Handle() const {
        if (!m_Handle) Create();
        return m_Handle;
    }
    /// Null once the device has it.
    const PackedPicture* Packed() const { return m_Packed.get(); }
    uint32_t Target() const;       ///< GL_TEXTURE_2D and so on
    uint32_t StoredFormat() const; ///< GL_RGBA8 and so on

private:
    friend class Device;
    friend struct DeviceState;
    struct Frame { ///< a framebuffer that draws into one mip and layer
        int mip = 0, layer = 0;
        uint32_t depth = 0, handle = 0;
    };
    void Create() const;
    uint32_t FrameFor(int mip, int layer, const Texture* depth) const;
    void ApplySampling() const;

    TextureInfo m_Info;
    TextureFilter m_Filter = TextureFilter::Smooth;
    TextureWrap m_Wrap = TextureWrap::Clamp;
    mutable uint32_t m_Handle = 0;
    mutable uint32_t m_DepthBuffer = 0, m_SampleBuffer = 0;
    mutable std::shared_ptr<const PackedPicture> m_Packed;
    mutable std::vector<Frame> m_Frames;
    mutable uint32_t m_ResolveFrame = 0;
};

/// Bytes for one pixel.
int PixelSize(TextureFormat format);

}
