#pragma once
#include "engine/render/Device.h"

namespace engine {

/// A cache of the GL state, to skip redundant changes. Internal to the renderer.
struct DeviceState {
    static constexpr std::string_view OwnBlocks[] = {"FrameBlock", "LightBlock", "ArgumentsBlock"};
    static constexpr int FrameBinding = 0, LightBinding = 1, ArgumentsBinding = 2;

    static uint32_t program, vertexArray, frameBuffer;
    static std::array<uint32_t, 32> textures;
    static uint32_t frameFlags;                ///< see Shader::FrameBits
    static inline uint32_t hiddenKeywords = 0; ///< of the next draw's shader: global ones that don't count for it

    static void Reset();
    static void UseProgram(uint32_t handle);
    static void UseVertexArray(uint32_t handle);
    static void UseFrameBuffer(uint32_t handle);
    static void UseState(const RenderState& state);
    static const RenderState& StateOf(const Draw& draw);
    static struct Program* ProgramOf(const Draw& draw); ///< compiled on first use
    /// An unset texture binds white, which leaves colours unchanged.
    static const Texture& White(uint32_t samplerType);
    static void BindTexture(int unit, uint32_t samplerType, const Texture* texture);
    static void BindImage(int unit, const Texture* texture, int mip);
    /// An unset buffer binds a few zeros.
    static void BindStorage(int unit, const GraphicsBuffer* buffer);
    /// After a compute dispatch: requests a memory barrier before the next use.
    static void MarkWritten() { s_HasWritten = true; }
    static void SettleWrites();
    /// Starts the work that was issued, without waiting for it.
    static void Flush();
    /// The same for draws into a texture, for which the driver's thread need not be told: its queue holds eight
    /// batches of commands, and each flush ends one. A software rasteriser begins when the frame buffer changes.
    /// Viewport and scissor stay.
    static void SplitWork();
    static constexpr int TwinFrame = 1 << 16; ///< added to a layer: another frame buffer for the same texture
    /// A software rasteriser's driver has done what was issued before, and its threads the frame before that.
    static void FinishLastFrame();
    /// Of all pixels of the target; their colours stay.
    static void ClearOpacity();
    /// Screen draws go into this picture of the same size, until `settle` copies it to the screen. Reading a picture
    /// right after drawing it would stall.
    static void DivertScreen(const Held<Texture>& picture, std::function<void()> settle);
    static void SettleScreen();

    // These three work in the calling thread's context and know nothing of this cache.
    static void SetDefaults(); ///< of a new context
    static void Describe(const VertexLayout& layout);
    static void Change(const std::optional<RenderState>& now, const RenderState& to);

    static void PushDebugGroup(const char* name);
    static void PopDebugGroup();

    /// Sets the per-frame uniforms (light, camera, time), which also select shader variants.
    static void UseFrame(const struct FrameBlock& block);
    /// Replaces the content of one of the engine's uniform blocks.
    static void WriteBlock(int block, std::span<const std::byte> bytes);

    static std::filesystem::path ShaderFolder();

private:
    static bool s_HasWritten;
};

}
