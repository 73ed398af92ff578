#pragma once
#include "engine/render/CommandBuffer.h"
#include "world/rendering/details/CellData.h"
#include "world/rendering/details/RenderingSystem.h"

namespace Zt::DetailsRenderingSystem {

/// The grid of an initialised renderer, and the way of its visible instances to the GPU: gathered by a job, written
/// into staging buffers, copied by a compute shader and drawn with one indirect draw.
class DetailsInstancedRendererData {
public:
    ~DetailsInstancedRendererData();
    /// Creates nothing on an unsupported device.
    void Initialize(BufferSize budget, std::span<const ProceduralGenerationField> fields,
                    std::span<const DetailInstanceData> kinds, const GenerationSettings& generation,
                    const engine::Held<engine::Mesh>& mesh, const engine::Held<engine::Material>& material,
                    const engine::Held<engine::ComputeShader>& copyShader);
    void Update(const GenerationSettings& generation, const CullingSettings& culling);
    void Draw();
    void Cull(const GenerationSettings& generation, const CullingSettings& culling);

    bool IsCreated() const { return bool(m_CellData); }
    const std::shared_ptr<DetailsRenderingSystem::CellData>& CellData() const { return m_CellData; }
    int DrawnInstances() const { return m_DrawnInstances; }

private:
    using Buffer = engine::Held<engine::GraphicsBuffer>;

    void CreateBuffers(int budget);
    void SetupMaterialData();
    void RenderInGame();
    /// So that the first frame drawn after a rest shows everything.
    void UploadNow();
    void PrepareDrawRenderIndirect();
    void RecordBufferCopy(int kernel, const char* fromName, const Buffer& from, const char* toName, const Buffer& to);
    void RecordTextureCopy(int kernel, const Buffer& from, const char* toName, const engine::Held<engine::Texture>& to);
    std::vector<uint32_t> Arguments(int instances) const;

    std::shared_ptr<DetailsRenderingSystem::CellData> m_CellData;
    std::vector<InstanceMatrix> m_Matrices;
    std::vector<InstanceData> m_Datas;
    engine::JobHandle m_CopyHandle;
    int m_instanceCount = 0; ///< of the upload under way
    int m_DrawnInstances = 0;
    bool m_writingIntoBuffers = false;
    bool m_IsResting = false; ///< nothing is drawn: cells are still generated, but nothing is uploaded
    bool Dirty = false;

    Buffer m_StagingMatrices, m_StagingDatas, m_FinalMatrices, m_FinalDatas, m_Arguments;
    engine::Held<engine::Texture> m_MatricesTexture, m_DatasTexture; ///< only with texture support
    engine::Held<engine::ComputeShader> m_CopyShader;
    engine::Held<engine::CommandBuffer> m_Commands;
    engine::Held<engine::Mesh> m_Mesh;
    engine::Held<engine::Material> m_material; ///< its own copy
    DetailsRenderingSupport m_Support = DetailsRenderingSupport::Unsupported;
};

}
