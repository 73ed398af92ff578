/*
 * Records GPU work as closures that Execute calls in order, as often as wanted. The recording
 * methods wrap their work in Add, which has Allocate find room in a block and list the command.
 * What is captured by value, such as a matrix, is fixed at recording; what is reached through a
 * handle, such as a material, is read when the buffer runs. Clear destroys the closures, which
 * releases what they hold, and keeps the blocks for the next recording.
 */
#include "engine/render/CommandBuffer.h"

#include "engine/render/DeviceState.h"
#include "engine/render/Drawing.h"

#include <GLES3/gl32.h>

ENGINE_DESCRIBE(engine::CommandBuffer) {}

namespace engine {
namespace {

const Name s_MainTex = "_MainTex";

// Copies the values at recording, so the caller may change them afterwards; empty ones become
// null, without an allocation.
std::shared_ptr<const ShaderValues> Keep(const ShaderValues& values) {
    return values.IsEmpty() ? nullptr : std::make_shared<const ShaderValues>(values);
}

}

void* CommandBuffer::Allocate(size_t size, size_t alignment, void (*run)(void*, bool)) {
    constexpr size_t BlockSize = 1 << 14;
    // m_Block only moves forward: what is left at the end of a passed block stays unused until
    // Clear.
    for (;; ++m_Block) {
        if (m_Block == m_Blocks.size()) {
            // Room for the alignment too, so that an item larger than BlockSize fits its new block
            // wherever that starts.
            const size_t room = std::max(BlockSize, size + alignment);
            m_Blocks.push_back({std::make_unique<std::byte[]>(room), room, 0});
        }
        Block& block = m_Blocks[m_Block];
        void* address = block.memory.get() + block.used;
        size_t left = block.size - block.used;
        if (!std::align(alignment, size, address, left)) continue;
        // std::align has taken the padding off left: with 10 bytes used, 6 of padding and a size
        // of 24, left is 16368 and used becomes 40.
        block.used = block.size - left + size;
        m_Commands.push_back({run, address});
        ++m_Count;
        return address;
    }
}

void CommandBuffer::Clear() {
    // Passing true destroys each closure, which has to happen before the blocks count as empty and
    // are written again.
    for (const Command& command : m_Commands) command.run(command.item, true);
    m_Commands.clear();
    for (Block& block : m_Blocks) block.used = 0;
    m_Block = 0;
    m_Count = 0;
}

void CommandBuffer::Execute() const {
    Device::Require();
    // A command must not add to this buffer or clear it, as that would invalidate the loop over
    // m_Commands.
    for (const Command& command : m_Commands) command.run(command.item, false);
}

void CommandBuffer::SetTarget(const Held<Texture>& color, int mip, int layer) {
    Add([=] { Device::SetTarget({.color = color.Get(), .mip = mip, .layer = layer}); });
}
void CommandBuffer::SetTarget(const Held<Texture>& color, const Held<Texture>& depth) {
    Add([=] { Device::SetTarget({.color = color.Get(), .depth = depth.Get()}); });
}
void CommandBuffer::SetCameraTarget() {
    // Asked for when the command runs, so one buffer can serve several cameras.
    Add([] { Device::SetTarget(Drawing::CameraTarget()); });
}

void CommandBuffer::Clear(std::optional<Color> color, bool depth) {
    Add([=] { Device::Clear(color, depth); });
}
void CommandBuffer::SetMatrices(const Matrix4& view, const Matrix4& projection) {
    Add([=] { Drawing::UseMatrices(view, projection); });
}

void CommandBuffer::DrawMesh(const Held<engine::Mesh>& mesh, const Matrix4& matrix,
                             const Held<engine::Material>& material, int submesh, int pass, const ShaderValues& values,
                             int submeshes) {
    Add([=, kept = Keep(values)] {
        Drawing::DrawNow(*mesh, submesh, *material, pass, {&matrix, 1}, kept.get(), submeshes);
    });
}

void CommandBuffer::DrawInstanced(const Held<engine::Mesh>& mesh, int submesh, const Held<engine::Material>& material,
                                  int pass, std::vector<Matrix4> matrices, const ShaderValues& values) {
    Add([=, matrices = std::move(matrices), kept = Keep(values)] {
        Drawing::DrawNow(*mesh, submesh, *material, pass, matrices, kept.get());
    });
}

void CommandBuffer::DrawProcedural(const Matrix4& matrix, const Held<engine::Material>& material, int pass,
                                   Topology topology, int points, int instances, const ShaderValues& values) {
    Add([=, kept = Keep(values)] {
        // Submit is given no matrix, so it is set beforehand and reset afterwards, or later draws
        // could inherit it.
        Device::SetObject(matrix);
        Device::Submit({.material = material.Get(),
                        .pass = pass,
                        .block = kept.get(),
                        .topology = topology,
                        .count = points,
                        .instances = instances});
        Device::SetObject({});
    });
}

void CommandBuffer::Blit(const Held<Texture>& from, const Held<Texture>& to, const Held<engine::Material>& material,
                         int pass) {
    Add([=] {
        Drawing::Blit(from, to ? DrawTarget{.color = to.Get()} : Drawing::CameraTarget(), material.Get(), pass);
    });
}

void CommandBuffer::SetComputeInt(const Held<ComputeShader>& shader, engine::Name name, int value) {
    // Writes to the shader's own values, so it has to be recorded before the dispatch that needs
    // it, and nothing here undoes it after the run.
    Add([=] { shader->Values().SetInt(name, value); });
}
void CommandBuffer::SetComputeFloat(const Held<ComputeShader>& shader, engine::Name name, float value) {
    Add([=] { shader->Values().SetFloat(name, value); });
}
void CommandBuffer::SetComputeVector(const Held<ComputeShader>& shader, engine::Name name, Vector4 value) {
    Add([=] { shader->Values().SetVector(name, value); });
}
void CommandBuffer::SetComputeMatrix(const Held<ComputeShader>& shader, engine::Name name, const Matrix4& value) {
    Add([=] { shader->Values().SetMatrix(name, value); });
}
void CommandBuffer::SetComputeBuffer(const Held<ComputeShader>& shader, int kernel, engine::Name name,
                                     const Held<GraphicsBuffer>& buffer) {
    Add([=] { shader->SetBuffer(kernel, name, buffer); });
}
void CommandBuffer::SetComputeTexture(const Held<ComputeShader>& shader, int kernel, engine::Name name,
                                      const Held<Texture>& texture, int mip) {
    Add([=] { shader->SetTexture(kernel, name, texture, mip); });
}
void CommandBuffer::Dispatch(const Held<ComputeShader>& shader, int kernel, int x, int y, int z) {
    Add([=] { shader->Dispatch(kernel, x, y, z); });
}
void CommandBuffer::DispatchIndirect(const Held<ComputeShader>& shader, int kernel,
                                     const Held<GraphicsBuffer>& arguments, int offset) {
    Add([=] { shader->DispatchIndirect(kernel, *arguments, offset); });
}

void CommandBuffer::GenerateMips(const Held<Texture>& texture) {
    Add([=] { texture->GenerateMips(); });
}
void CommandBuffer::BeginSample(const char* name) {
    // Only the pointer is captured, so the text has to outlive the recording.
    Add([name] { DeviceState::PushDebugGroup(name); });
}

void CommandBuffer::EndSample() {
    Add([] { DeviceState::PopDebugGroup(); });
}

void CommandBuffer::SetGlobalKeyword(engine::Name keyword, bool isOn) {
    Add([=] { Shader::SetGlobalKeyword(keyword, isOn); });
}
void CommandBuffer::EnableKeyword(const Held<engine::Material>& material, engine::Name keyword, bool isOn) {
    // Changes the shared material itself, not a copy for this buffer, and nothing here switches it
    // back.
    Add([=] { material->EnableKeyword(keyword, isOn); });
}

}
