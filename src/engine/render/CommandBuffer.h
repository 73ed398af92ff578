#pragma once
#include "engine/render/Device.h"
#include "engine/render/Mesh.h"

namespace engine {

/// Recorded GPU commands, executed on demand or at a camera's stages. They run in order and each sees the results of
/// earlier ones. Referenced assets are kept alive until `Clear`.
class CommandBuffer final : public Asset {
    ENGINE_TYPE(CommandBuffer)
public:
    CommandBuffer() = default;
    explicit CommandBuffer(std::string name) { SetName(std::move(name)); }
    ~CommandBuffer() override { Clear(); }

    void Clear();
    bool IsEmpty() const { return m_Count == 0; }
    int Count() const { return m_Count; }
    /// Does everything now; it can be done again.
    void Execute() const;

    // Targets
    void SetTarget(const Held<Texture>& color, int mip = 0, int layer = 0);
    void SetTarget(const Held<Texture>& color, const Held<Texture>& depth);
    /// Targets the camera at whose stage this runs; otherwise the screen.
    void SetCameraTarget();
    void Clear(std::optional<Color> color, bool depth = true);
    void SetMatrices(const Matrix4& view, const Matrix4& projection);

    // Draws
    /// More than one submesh must lie one after the other.
    void DrawMesh(const Held<engine::Mesh>& mesh, const Matrix4& matrix, const Held<engine::Material>& material,
                  int submesh = 0, int pass = 0, const ShaderValues& values = {}, int submeshes = 1);
    void DrawInstanced(const Held<engine::Mesh>& mesh, int submesh, const Held<engine::Material>& material, int pass,
                       std::vector<Matrix4> matrices, const ShaderValues& values = {});
    /// The shader generates the vertices from gl_VertexID.
    void DrawProcedural(const Matrix4& matrix, const Held<engine::Material>& material, int pass, Topology topology,
                        int points, int instances = 1, const ShaderValues& values = {});
    /// A whole texture through one pass of a material, which finds it as _MainTex. Without one it is copied as it is.
    /// `to` nothing: the camera's target, as above.
    void Blit(const Held<Texture>& from, const Held<Texture>& to, const Held<engine::Material>& material = {},
              int pass = 0);

    // Compute
    void SetComputeInt(const Held<ComputeShader>& shader, engine::Name name, int value);
    void SetComputeFloat(const Held<ComputeShader>& shader, engine::Name name, float value);
    void SetComputeVector(const Held<ComputeShader>& shader, engine::Name name, Vector4 value);
    void SetComputeMatrix(const Held<ComputeShader>& shader, engine::Name name, const Matrix4& value);
    void SetComputeBuffer(const Held<ComputeShader>& shader, int kernel, engine::Name name,
                          const Held<GraphicsBuffer>& buffer);
    void SetComputeTexture(const Held<ComputeShader>& shader, int kernel, engine::Name name,
                           const Held<Texture>& texture, int mip = 0);
    void Dispatch(const Held<ComputeShader>& shader, int kernel, int groupsX, int groupsY = 1, int groupsZ = 1);
    void DispatchIndirect(const Held<ComputeShader>& shader, int kernel, const Held<GraphicsBuffer>& arguments,
                          int offset = 0);

    // Memory and global values
    template <class T>
    void WriteBuffer(const Held<GraphicsBuffer>& buffer, std::vector<T> items, int first = 0) {
        Add([buffer, items = std::move(items), first] { buffer->Write(std::span<const T>(items), first); });
    }
    void GenerateMips(const Held<Texture>& texture);
    /// `set` gets the global values: [](ShaderValues& global) { global.SetFloat("_Wet", 1); }
    template <class F>
    void SetGlobal(F set) {
        Add([set] { set(ShaderValues::Global()); });
    }
    void SetGlobalKeyword(engine::Name keyword, bool isOn);
    void EnableKeyword(const Held<engine::Material>& material, engine::Name keyword, bool isOn);

    /// A named section, as graphics debuggers and profilers show it. The name must be a literal.
    void BeginSample(const char* name);
    void EndSample();

    /// Any other work, run in order.
    template <class F>
    void Add(F call) {
        void* memory = Allocate(sizeof(F), alignof(F), [](void* item, bool isLast) {
            F& kept = *static_cast<F*>(item);
            if (isLast)
                kept.~F();
            else
                kept();
        });
        new (memory) F(std::move(call));
    }

private:
    struct Command {
        void (*run)(void* item, bool isLast);
        void* item;
    };
    struct Block {
        std::unique_ptr<std::byte[]> memory;
        size_t size = 0, used = 0;
    };
    void* Allocate(size_t size, size_t alignment, void (*run)(void*, bool));

    std::vector<Command> m_Commands;
    std::vector<Block> m_Blocks; ///< kept when it is cleared: most are written again every frame
    size_t m_Block = 0;
    int m_Count = 0;
};

}
