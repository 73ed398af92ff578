#pragma once
#include "engine/render/Device.h"

namespace engine {

/// What the device is set to now, so that nothing is set twice. Only drawing code includes this.
struct DeviceState {
    static constexpr std::string_view OwnBlocks[] = {"FrameBlock", "LightBlock", "ArgumentsBlock"};
    static constexpr int FramePlace = 0, LightPlace = 1, ArgumentsPlace = 2;

    static uint32_t program, vertexArray, frameBuffer;
    static std::array<uint32_t, 32> textures;
    static uint32_t frameFlags; ///< see Shader::FrameBits

    static void Reset();
    static void UseProgram(uint32_t handle);
    static void UseVertexArray(uint32_t handle);
    static void UseFrameBuffer(uint32_t handle);
    static void UseState(const RenderState& state);
    /// Nothing set: white, so that a missing picture leaves colours as they are.
    static void BindTexture(int unit, uint32_t samplerType, const Texture* texture);
    static void BindImage(int unit, const Texture* texture, int mip);
    static void BindStorage(int unit, const GraphicsBuffer* buffer);
    /// After compute work: everything written is seen by what follows.
    static void MarkWritten() { s_HasWritten = true; }
    static void SettleWrites();

    /// Light, camera and time for all that follows; it also decides which variants of shaders are needed.
    static void UseFrame(const struct FrameBlock& block);
    /// Replaces the whole content of one of the engine's own blocks.
    static void WriteBlock(int block, std::span<const std::byte> bytes);

    static std::filesystem::path ShaderFolder();

private:
    static bool s_HasWritten;
};

}
