#pragma once
#include "engine/render/ShaderValues.h"

namespace engine {

enum class Blend : uint8_t { Opaque, Alpha, Premultiplied, Add, Multiply };
enum class Cull : uint8_t { Back, Front, None };
enum class DepthTest : uint8_t { LessEqual, Less, Equal, Greater, Always };
enum class StencilTest : uint8_t { Always, Equal, NotEqual, LessEqual, GreaterEqual };
enum class StencilOp : uint8_t { Keep, Replace, Increment, Decrement, Zero, Invert };

/// Blend, depth and cull state. Declared by a shader pass; materials may override it.
struct RenderState {
    Blend blend = Blend::Opaque;
    Cull cull = Cull::Back;
    DepthTest depthTest = DepthTest::LessEqual;
    bool writesDepth = true;
    bool writesColor = true;
    bool usesStencil = false;
    StencilTest stencilTest = StencilTest::Always;
    StencilOp stencilPass = StencilOp::Keep;
    uint8_t stencilReference = 0, stencilReadMask = 255, stencilWriteMask = 255;
    float depthOffset = 0; ///< towards the viewer when negative
    friend bool operator==(const RenderState&, const RenderState&) = default;
};

struct Program;                                                                     ///< one compiled variant
using ProgramVariants = std::vector<std::pair<uint32_t, std::unique_ptr<Program>>>; ///< by their keywords as bits

/// A GLSL file: text common to all passes, then passes, numbered in file order.
///
///     #pragma keywords FADE               what `#ifdef` may ask for, switched per material or globally
///     #pragma color_keywords SHADOWS      the same, for passes that write colours; others have no variants for them
///     #include "world.glsl"
///     #pragma pass Main
///     #pragma state blend=alpha cull=none depth=always depthwrite=off
///     VARYING vec2 v_Uv;                  out of the vertex part, into the fragment part
///     #ifdef VERTEX
///     void main() { ... }
///     #else
///     out vec4 o_Color;
///     void main() { ... }
///     #endif
///
/// Storage blocks are written `BUFFER(_Name) { ... };`, stored images `IMAGE(rgba8) writeonly uniform image2D _Name;`.
class Shader final : public Asset {
    ENGINE_TYPE(Shader)
public:
    Shader();
    /// Text as above; `folder` is where its includes are looked for first. Raises an error that names the line.
    Shader(std::string name, std::string source, std::filesystem::path folder = {});
    ~Shader() override;
    /// By file name without its extension, from content/shaders; loaded once.
    static Held<Shader> Find(std::string_view name);

    int PassCount() const { return int(m_Passes.size()); }
    int FindPass(std::string_view name) const;      ///< -1 when it has none
    int ShadowPass() const { return m_ShadowPass; } ///< the one named "Shadow"
    /// It needs its own shadow pass.
    bool HasOwnShadow() const { return m_HasOwnShadow; }
    /// It declares `_Color` itself, instead of taking what each instance brings.
    bool ReadsColor() const { return m_ReadsColor; }
    const RenderState& StateOf(int pass) const { return m_Passes.at(pass).state; }
    /// The default render queue: 2000 opaque, 2450 alpha-tested, 3000 transparent.
    int Queue() const { return m_Queue; }
    bool HasKeyword(engine::Name keyword) const { return KeywordBit(keyword) != 0; }
    uint32_t KeywordBit(engine::Name keyword) const; ///< 0 when the shader does not know it
    uint32_t KeywordBits(std::span<const engine::Name> keywords) const;

    /// Keywords that follow from the view: 1 shadows, 2 soft ones, 4 graded colours.
    uint32_t FrameBits(uint32_t flags) const { return m_FrameBits[flags]; }

    /// Compiled on first use.
    Program* Variant(int pass, uint32_t keywords);
    /// Frees the variants that nothing has used in the last frames: a driver may need a megabyte for each. With a
    /// keyword, only those that could have it and do not.
    static void FreeUnused(engine::Name missing = {});

    static void SetGlobalKeyword(engine::Name keyword, bool isOn);
    static bool IsGlobalKeyword(engine::Name keyword);
    static std::span<const engine::Name> GlobalKeywords();
    static void SetGlobalKeywords(std::vector<engine::Name> keywords); ///< these alone
    /// Incremented when a global keyword changes.
    static uint32_t GlobalKeywordVersion();

private:
    struct Pass {
        std::string name, source;
        std::vector<std::string> files; ///< it was put together from, for messages
        RenderState state;
        uint32_t keywords = ~0u; ///< those that it has variants for
        ProgramVariants variants;
    };
    std::string m_Common;
    std::vector<engine::Name> m_Keywords;
    std::vector<Pass> m_Passes;
    int m_Queue = 2000;
    std::array<uint32_t, 8> m_FrameBits{};
    int m_ShadowPass = -1;
    bool m_HasOwnShadow = false;
    bool m_ReadsColor = false;
};

/// A GLSL file of compute kernels, numbered in file order:
///
///     #pragma kernel Clear 8 8 1          name and group size
///     IMAGE(rgba8) writeonly uniform highp image2D _Target;
///     void Clear() { imageStore(_Target, ivec2(gl_GlobalInvocationID.xy), vec4(0)); }
///
/// Values belong to the shader, buffers and textures to one kernel; both stay set. What is unset falls back to the
/// global one of that name.
class ComputeShader final : public Asset {
    ENGINE_TYPE(ComputeShader)
public:
    ComputeShader();
    ComputeShader(std::string name, std::string source, std::filesystem::path folder = {});
    ~ComputeShader() override;
    static Held<ComputeShader> Find(std::string_view name);
    /// With the same values, but from now on its own.
    Held<ComputeShader> Copy() const;

    int FindKernel(std::string_view name) const; ///< throws when it is missing
    std::array<int, 3> GroupSize(int kernel) const;

    ShaderValues& Values() { return m_Values; }
    void SetBuffer(int kernel, engine::Name name, const Held<GraphicsBuffer>& buffer);
    void SetTexture(int kernel, engine::Name name, const Held<Texture>& texture, int mip = 0);

    void Dispatch(int kernel, int groupsX, int groupsY = 1, int groupsZ = 1);
    /// Reads three 32-bit group counts at a byte offset.
    void DispatchIndirect(int kernel, const GraphicsBuffer& arguments, int offset = 0);

private:
    struct Kernel {
        std::string name;
        std::array<int, 3> size{1, 1, 1};
        ShaderValues resources;
        std::shared_ptr<ProgramVariants> variants; ///< of all copies
    };
    Kernel& At(int kernel);
    bool Use(int kernel);

    std::string m_Source;
    std::vector<std::string> m_Files;
    std::vector<engine::Name> m_KnownKeywords;
    std::vector<Kernel> m_Kernels;
    ShaderValues m_Values;
};

}
