#pragma once
#include "engine/render/CommandBuffer.h"
#include "world/rendering/voxel/VoxelRenderingFeature.h"

namespace Zt::VoxelRendering {

using ComputeShaders = std::initializer_list<engine::Held<engine::ComputeShader>>;

struct ComputeKernel {
    engine::Held<engine::ComputeShader> shader;
    int index = 0;
};
using ComputeKernels = std::initializer_list<ComputeKernel>;

/// Throws when the shader or its kernel is missing.
ComputeKernel FindKernel(const engine::Held<engine::ComputeShader>& shader, std::string_view name);

/// A linear texture that kernels write: 3D or a 2D array, as the support path has it. "3D" or "2DArray" is appended
/// to the name.
engine::Held<engine::Texture> CreateVolumeTexture(const std::string& name, Int3 size,
                                                  engine::TextureFormat format = engine::TextureFormat::RGBA8);
/// The name with the support path's suffix.
std::string WithVolumeSuffix(const std::string& name);

/// Those that record return the buffer.
namespace CommandBufferExtensions {

engine::CommandBuffer& SetComputeIntParamMulti(engine::CommandBuffer& commands, engine::Name name, int value,
                                               ComputeShaders shaders);
engine::CommandBuffer& SetComputeVectorParamMulti(engine::CommandBuffer& commands, engine::Name name,
                                                  engine::Vector4 value, ComputeShaders shaders);
engine::CommandBuffer& SetComputeBufferParamMulti(engine::CommandBuffer& commands, engine::Name name,
                                                  const engine::Held<engine::GraphicsBuffer>& buffer,
                                                  ComputeKernels kernels);
/// A buffer with the shader names of itself and of its size.
struct NamedBuffer {
    engine::Name name, sizeName;
    engine::Held<engine::GraphicsBuffer> buffer;
};
/// Also sets `sizeName` to the buffer's `GetDimensions` on the kernels' shaders.
engine::CommandBuffer& SetComputeBufferParamMulti(engine::CommandBuffer& commands, const NamedBuffer& named,
                                                  ComputeKernels kernels);
/// Binds all that the cull and bake kernels of one kind of primitive need; nothing without a primitive buffer.
engine::CommandBuffer& SetComputePrimitivesBuffers(engine::CommandBuffer& commands, const ComputeKernel& cull,
                                                   const ComputeKernel& bake, const NamedBuffer& distances,
                                                   const NamedBuffer& chunks, const NamedBuffer& chunksPrimitives,
                                                   const NamedBuffer& primitives);
engine::CommandBuffer& DispatchComputeConditional(engine::CommandBuffer& commands, const ComputeKernel& kernel, int x,
                                                  int y, int z, bool condition);
/// Bytes of a raw buffer, elements of any other.
int GetDimensions(const engine::GraphicsBuffer& buffer);

}

namespace ComputeShaderExtensions {
/// At once, not through a command buffer.
void SetVectorParamMulti(engine::Name name, engine::Vector4 value, ComputeShaders shaders);
}

namespace RenderTextureExtensions {
/// Every layer; the active target stays.
void Clear(const engine::Held<engine::Texture>& texture, engine::Color color);
/// Kernel 0 of the shader clears 3D textures, any other 2D arrays.
void ClearUsingCompute(const engine::Held<engine::Texture>& texture, const ComputeKernel& kernel, engine::Color color,
                       engine::Vector3 dimensions, engine::Vector3 offset);
}

namespace ArrayExtensions {
/// A buffer that was freed counts as missing.
template <class Range>
bool IsAnyNull(const Range& assets) {
    return std::ranges::any_of(assets, [](const auto& asset) {
        if constexpr (requires { asset->IsValid(); })
            return !asset || !asset->IsValid();
        else
            return !asset;
    });
}
}

namespace UnsafeListExtensions {
inline void OrderUnsafeListByDescending(std::span<int> list) { std::ranges::sort(list, std::greater()); }
}

/// Two render textures of the same description, used in turn.
class DoubleBufferRT {
public:
    DoubleBufferRT() = default;
    explicit DoubleBufferRT(const engine::TextureInfo& info);
    DoubleBufferRT(const engine::Held<engine::Texture>& first, engine::Color clearColor);

    bool IsCreated() const { return bool(m_RT0); }
    const engine::Held<engine::Texture>& Current() const { return m_swapped ? m_RT1 : m_RT0; }
    const engine::Held<engine::Texture>& Last() const { return m_swapped ? m_RT0 : m_RT1; }
    /// The current one only.
    void Clear(engine::Color color) { RenderTextureExtensions::Clear(Current(), color); }
    void Swap() { m_swapped = !m_swapped; }
    void ClearSwap();
    void Release() { m_RT0 = m_RT1 = {}; }

private:
    bool m_swapped = false;
    engine::Held<engine::Texture> m_RT0, m_RT1;
};

}
