#pragma once
#include "engine/render/Material.h"

namespace engine {

/// One input of the vertex part. Places that shaders of the world use: 0 position, 1 normal, 2 colour, 3 texture
/// coordinate; canvases and effects choose their own.
struct VertexAttribute {
    enum class Type : uint8_t {
        Float,
        HalfFloat,
        ByteUnit,
        ShortUnit,
        PackedUnit,
        WholeByte,
        WholeShort,
        Whole
    }; ///< "Unit": 0..1 or -1..1
    int place = 0;
    int count = 4;
    Type type = Type::Float;
    int offset = 0; ///< bytes
    int stream = 0; ///< 0 points, 1 instances, 2 a second buffer of points
};

/// Make one of each kind and keep it: the device remembers it by its place in memory.
struct VertexLayout {
    std::vector<VertexAttribute> attributes;
    std::array<int, 3> strides{}; ///< bytes, for each stream
    mutable uint32_t handle = 0, generation = 0;
};

enum class Topology : uint8_t { Triangles, Lines, Points };

/// Everything about one draw but its place in time.
struct Draw {
    const engine::Material* material = nullptr;
    int pass = 0;
    const ShaderValues* block = nullptr; ///< nearer than the material's values
    const RenderState* state = nullptr;  ///< instead of the pass's and the material's
    uint32_t moreKeywords = 0;           ///< bits of the shader

    const VertexLayout* layout = nullptr; ///< nothing: the vertex part makes its points from gl_VertexID
    std::array<const GraphicsBuffer*, 3> streams{};
    std::array<size_t, 3> streamOffsets{};   ///< bytes
    const GraphicsBuffer* indices = nullptr; ///< stride 2 or 4
    Topology topology = Topology::Triangles;
    int first = 0, count = 0; ///< indices, or points without an index buffer
    int baseVertex = 0;
    int instances = 1;
    int firstInstance = 0;       ///< `InstanceId()` in shaders counts from here
    bool sharesInstance = false; ///< all read the first of stream 1, as those drawn by arguments do

    const GraphicsBuffer* arguments = nullptr; ///< five (indexed) or four 32-bit words instead of the numbers above
    int argumentsOffset = 0;                   ///< bytes
};

/// Where draws go. Nothing is the screen.
struct DrawTarget {
    const Texture* color = nullptr;
    const Texture* depth = nullptr; ///< instead of the colour's own depth buffer
    int mip = 0, layer = 0;
    std::optional<Rect> area; ///< pixels that draws and clears keep to; nothing for all of it
    friend bool operator==(const DrawTarget&, const DrawTarget&) = default;
};

/// What the last whole frame took.
struct FrameFigures {
    int drawCalls = 0, triangles = 0, instances = 0, programChanges = 0;
    int newPrograms = 0; ///< compiled since the frame before was drawn
    int visibleRenderers = 0, allRenderers = 0;
    float cullMilliseconds = 0, shadowMilliseconds = 0, worldMilliseconds = 0, effectMilliseconds = 0,
          canvasMilliseconds = 0;
};

/// What shaders can do through the interface of this device. Code with several ways to draw picks by it.
enum class GraphicsInterface : uint8_t {
    ES3,     ///< only compute shaders are sure to read buffers: tables travel in textures
    FullES3, ///< all shaders read buffers; nothing has to be left out
};

/// The graphics processor, through OpenGL ES 3.2. Main thread only. Commands take effect in order.
class Device {
public:
    /// Called by the window, with its context current.
    static void Open();
    static void Close();
    /// Opens a headless window when there is none.
    static void Require();
    static bool IsOpen();
    static const std::string& Name(); ///< of the graphics processor
    static const std::string& Version();
    static GraphicsInterface Interface();

    using Target = DrawTarget;
    static void SetTarget(const Target& target = {});
    static const Target& CurrentTarget();
    static int TargetWidth();
    static int TargetHeight();
    /// In pixels from the lower left; a new target starts with its area.
    static void SetViewport(const Rect& pixels);
    /// Nothing outside is drawn or cleared.
    static void SetScissor(const std::optional<Rect>& pixels);
    static void Clear(std::optional<Color> color, bool depth = true, bool stencil = true);

    static void Submit(const Draw& draw);
    /// Points that live for this one draw: `draw` says layout, material and ranges, the memory is copied at once.
    static void SubmitTransient(const Draw& draw, std::span<const std::byte> points,
                                std::span<const uint16_t> indices = {});
    /// Where draws without a layout put their object; the world's middle unless set.
    static void SetObject(const Matrix4& matrix);
    /// One triangle over the whole target, for image effects; shaders find v_Uv by including "fullscreen.glsl".
    static void Fill(const Material& material, int pass = 0, const ShaderValues* block = nullptr);
    /// Copies colours, scaled if need be.
    static void Copy(const Target& from, const Target& to);
    static void Copy(const Target& from, const Rect& fromPixels, const Target& to, const Rect& toPixels);
    /// Distances of what was drawn. One with several samples a pixel can only be copied to its own size.
    static void CopyDepth(const Target& from, const Target& to);

    /// Compute shaders can write textures of this format. Those it cannot write as they are get more channels.
    static bool CanStore(TextureFormat format);
    static int LargestGroup(); ///< threads along x in one group of a compute shader

    /// Waits until the device has finished all.
    static void Finish();
    /// Waits after each part of a frame, so that the figures show what it really takes.
    static void SetMeasuring(bool isOn);
    static bool IsMeasuring();
    /// What the screen shows, or will after the next swap.
    static Held<Texture> CaptureScreen();

    static FrameFigures& Figures(); ///< of the frame being drawn
    static const FrameFigures& LastFigures();
    /// Figures start anew.
    static void EndFrame();

private:
    friend class Texture;
    static void Forget(const Texture& texture);
};

}
