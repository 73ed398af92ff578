#pragma once
#include "engine/render/Material.h"

namespace engine {

/// A vertex shader input. World shaders use the locations 0 position, 1 normal, 2 colour, 3 texture coordinate;
/// canvases and effects choose their own.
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
    int location = 0;
    int count = 4;
    Type type = Type::Float;
    int offset = 0; ///< bytes
    int stream = 0; ///< 0 vertices, 1 instances, 2 a second vertex buffer
};

/// Keep one of each kind: the device caches it by address.
struct VertexLayout {
    std::vector<VertexAttribute> attributes;
    std::array<int, 3> strides{}; ///< bytes, for each stream
    mutable uint32_t handle = 0, generation = 0;
};

enum class Topology : uint8_t { Triangles, Lines, Points };

/// The parameters of one draw call.
struct Draw {
    const engine::Material* material = nullptr;
    int pass = 0;
    const ShaderValues* block = nullptr; ///< overrides the material's values
    const RenderState* state = nullptr;  ///< instead of the pass's and the material's
    uint32_t moreKeywords = 0;           ///< bits of the shader

    const VertexLayout* layout = nullptr; ///< null: the vertex shader generates vertices from gl_VertexID
    std::array<const GraphicsBuffer*, 3> streams{};
    std::array<size_t, 3> streamOffsets{};   ///< bytes
    const GraphicsBuffer* indices = nullptr; ///< stride 2 or 4
    Topology topology = Topology::Triangles;
    int first = 0, count = 0; ///< indices, or vertices without an index buffer
    int baseVertex = 0;
    int instances = 1;
    int firstInstance = 0;       ///< `InstanceId()` in shaders counts from here
    bool sharesInstance = false; ///< all instances read the first element of stream 1, as in indirect draws

    const GraphicsBuffer* arguments = nullptr; ///< five (indexed) or four 32-bit words instead of the numbers above
    int argumentsOffset = 0;                   ///< bytes
};

/// A render target; null is the screen.
struct DrawTarget {
    const Texture* color = nullptr;
    const Texture* depth = nullptr; ///< instead of the colour's own depth buffer
    int mip = 0, layer = 0;
    std::optional<Rect> area; ///< pixels that draws and clears keep to; null for all of it
    friend bool operator==(const DrawTarget&, const DrawTarget&) = default;
};

/// Statistics of the last complete frame.
struct FrameStats {
    int drawCalls = 0, triangles = 0, instances = 0, programChanges = 0;
    int newPrograms = 0; ///< compiled since the frame before was drawn
    int visibleRenderers = 0, allRenderers = 0;
    float cullMilliseconds = 0, shadowMilliseconds = 0, worldMilliseconds = 0, effectMilliseconds = 0,
          canvasMilliseconds = 0;
};

/// The capability level of the graphics API. Code with several rendering paths chooses by it.
enum class GraphicsInterface : uint8_t {
    ES3,     ///< only compute shaders can read storage buffers: tables are passed in textures
    FullES3, ///< all shader stages can read storage buffers
};

/// The GPU, through OpenGL ES 3.2. Main thread only. Commands take effect in order.
class Device {
public:
    /// Called by the window, with its context current.
    static void Open();
    static void Close();
    /// Opens a headless window when there is none.
    static void Require();
    static bool IsOpen();
    static const std::string& Name(); ///< of the GPU
    static const std::string& Version();
    static bool IsSoftware(); ///< draws on the processor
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
    /// Draws transient vertices: `draw` gives layout, material and ranges, and the data is copied immediately.
    static void SubmitTransient(const Draw& draw, std::span<const std::byte> points,
                                std::span<const uint16_t> indices = {});
    /// The object matrix of draws without a layout; the identity unless set.
    static void SetObject(const Matrix4& matrix);
    /// One triangle over the whole target, for image effects; shaders find v_Uv by including "fullscreen.glsl".
    static void Fill(const Material& material, int pass = 0, const ShaderValues* block = nullptr);
    /// Copies colours, scaled if need be.
    static void Copy(const Target& from, const Target& to);
    static void Copy(const Target& from, const Rect& fromPixels, const Target& to, const Rect& toPixels);
    /// Copies the depth buffer. A multisampled one can only be copied at its own size.
    static void CopyDepth(const Target& from, const Target& to);

    /// Compute shaders can write textures of this format. Those it cannot write as they are get more channels.
    static bool CanStore(TextureFormat format);
    static int LargestGroup(); ///< threads along x in one group of a compute shader

    /// Waits until the device has finished all.
    static void Finish();
    /// Synchronizes after each pass, so that the statistics show real GPU times.
    static void SetMeasuring(bool isOn);
    static bool IsMeasuring();
    /// What the screen shows, or will after the next swap.
    static Held<Texture> CaptureScreen();

    static FrameStats& Figures(); ///< of the frame being drawn
    static const FrameStats& LastFigures();
    /// Resets the statistics.
    static void EndFrame();

private:
    friend class Texture;
    static void Forget(const Texture& texture);
};

}
