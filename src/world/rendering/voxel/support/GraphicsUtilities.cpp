/*
 * Helpers for the compute passes of voxel rendering: they look up kernels, create and clear volume
 * textures, and record parameters for several shaders or kernels at once. Volumes exist as 3D
 * textures or as 2D arrays; one setting decides both the texture kind and the name suffix, so the
 * two stay in step. The command buffer helpers return the buffer they were given, which lets calls
 * be chained.
 */
#include "world/rendering/voxel/support/GraphicsUtilities.h"
#include "engine/core/Text.h"
#include "world/rendering/voxel/VoxelRenderingSystem.h"

namespace Zt::VoxelRendering {

using engine::Color, engine::CommandBuffer, engine::Device, engine::GraphicsBuffer, engine::Held, engine::Name,
    engine::Texture, engine::Vector3, engine::Vector4;

// Returns the index together with its shader, since it means nothing for another one. A missing
// shader raises an error that names the kernel instead of failing on a null reference.
ComputeKernel FindKernel(const Held<engine::ComputeShader>& shader, std::string_view name) {
    if (!shader) engine::Raise(engine::Format("No compute shader is assigned for the kernel {0}", name));
    return {shader, shader->FindKernel(name)};
}

// "SDF_Cascades" becomes "SDF_Cascades3D" or "SDF_Cascades2DArray".
std::string WithVolumeSuffix(const std::string& name) {
    return name + (VoxelRenderingSystem::Uses3DTextures() ? "3D" : "2DArray");
}

// `size.z` is the number of slices of a volume or of layers of an array. Random write access is
// needed because compute kernels fill these textures.
Held<Texture> CreateVolumeTexture(const std::string& name, Int3 size, engine::TextureFormat format) {
    const auto kind = VoxelRenderingSystem::Uses3DTextures() ? engine::TextureKind::Volume : engine::TextureKind::Array;
    return engine::NewAsset<Texture>(
        WithVolumeSuffix(name),
        engine::TextureInfo{
            .width = size.x, .height = size.y, .depth = size.z, .format = format, .kind = kind, .isRandomWrite = true});
}

namespace CommandBufferExtensions {

CommandBuffer& SetComputeIntParamMulti(CommandBuffer& commands, Name name, int value, ComputeShaders shaders) {
    for (const auto& shader : shaders) commands.SetComputeInt(shader, name, value);
    return commands;
}

CommandBuffer& SetComputeVectorParamMulti(CommandBuffer& commands, Name name, Vector4 value, ComputeShaders shaders) {
    for (const auto& shader : shaders) commands.SetComputeVector(shader, name, value);
    return commands;
}

// Buffers are bound per kernel, while numbers and vectors are set per shader, so this takes
// kernels where the helpers above take shaders.
CommandBuffer& SetComputeBufferParamMulti(CommandBuffer& commands, Name name, const Held<GraphicsBuffer>& buffer,
                                          ComputeKernels kernels) {
    for (const ComputeKernel& kernel : kernels) commands.SetComputeBuffer(kernel.shader, kernel.index, name, buffer);
    return commands;
}

// Also sets the buffer's length under `sizeName`. Two kernels of one shader merely set the same
// number twice.
CommandBuffer& SetComputeBufferParamMulti(CommandBuffer& commands, const NamedBuffer& named, ComputeKernels kernels) {
    const auto& [name, sizeName, buffer] = named;
    SetComputeBufferParamMulti(commands, name, buffer, kernels);
    for (const ComputeKernel& kernel : kernels) commands.SetComputeInt(kernel.shader, sizeName, GetDimensions(*buffer));
    return commands;
}

// Without a primitives buffer nothing is bound, so the two kernels must not be dispatched for that
// kind either. The distances go to the bake kernel alone; the other buffers go to both.
CommandBuffer& SetComputePrimitivesBuffers(CommandBuffer& commands, const ComputeKernel& cull,
                                           const ComputeKernel& bake, const NamedBuffer& distances,
                                           const NamedBuffer& chunks, const NamedBuffer& chunksPrimitives,
                                           const NamedBuffer& primitives) {
    if (!primitives.buffer) return commands;
    SetComputeBufferParamMulti(commands, distances, {bake});
    for (const NamedBuffer* shared : {&chunks, &chunksPrimitives, &primitives})
        SetComputeBufferParamMulti(commands, *shared, {cull, bake});
    return commands;
}

CommandBuffer& DispatchComputeConditional(CommandBuffer& commands, const ComputeKernel& kernel, int x, int y, int z,
                                          bool condition) {
    if (condition) commands.Dispatch(kernel.shader, kernel.index, x, y, z);
    return commands;
}

// Bytes for a raw buffer and elements for other kinds, as HLSL's GetDimensions reports them: 1024
// words give 4096 when raw and 1024 when structured.
int GetDimensions(const GraphicsBuffer& buffer) {
    return buffer.BufferKind() == GraphicsBuffer::Kind::Raw ? int(buffer.Size()) : buffer.Count();
}

}

void ComputeShaderExtensions::SetVectorParamMulti(Name name, Vector4 value, ComputeShaders shaders) {
    for (const auto& shader : shaders) shader->Values().SetVector(name, value);
}

void RenderTextureExtensions::Clear(const Held<Texture>& texture, Color color) {
    // Remembered and set again at the end, so that later drawing by the caller still reaches its
    // own target.
    const engine::DrawTarget before = Device::CurrentTarget();
    // A target covers one layer, so each is bound and cleared in turn.
    for (int layer = 0; layer < texture->Info().depth; ++layer) {
        Device::SetTarget({.color = texture.Get(), .layer = layer});
        Device::Clear(color);
    }
    Device::SetTarget(before);
}

void RenderTextureExtensions::ClearUsingCompute(const Held<Texture>& texture, const ComputeKernel& kernel, Color color,
                                                Vector3 dimensions, Vector3 offset) {
    engine::ComputeShader& shader = *kernel.shader;
    shader.Values().SetColor("_ClearColor", color);
    shader.Values().SetVector("_ClearDimensions", {dimensions, 0});
    shader.Values().SetVector("_ClearOffset", {offset, 0});
    // Index 0 is taken to be the 3D kernel, so the clear shader has to declare that one first.
    const Name target = kernel.index == 0 ? "_ClearTarget3D" : "_ClearTarget2DArray";
    shader.SetTexture(kernel.index, target, texture);
    const std::array<int, 3> group = shader.GroupSize(kernel.index);
    // A width of 64 with groups of 8 gives 8 groups; the lower limit of 1 still dispatches when a
    // dimension is smaller than a group. Depth isn't divided: there is one group per slice.
    shader.Dispatch(kernel.index, std::max(1, int(dimensions.x) / group[0]), std::max(1, int(dimensions.y) / group[1]),
                    std::max(1, int(dimensions.z)));
    // Unbinds the texture, so the shared clear shader doesn't stay tied to it.
    shader.SetTexture(kernel.index, target, {});
}

DoubleBufferRT::DoubleBufferRT(const engine::TextureInfo& info)
    : m_RT0(engine::NewAsset<Texture>("", info)), m_RT1(engine::NewAsset<Texture>("", info)) {}

// Adopts an existing texture as the first of the pair and creates the second with the same layout,
// so the two can be exchanged.
DoubleBufferRT::DoubleBufferRT(const Held<Texture>& first, Color clearColor)
    : m_RT0(first), m_RT1(engine::NewAsset<Texture>(first->Name() + "1", first->Info())) {
    Clear(clearColor);
}

void DoubleBufferRT::ClearSwap() {
    // Swapping comes first, so Clear works on the pair in its new order.
    Swap();
    Clear(Color::Clear);
}

}
