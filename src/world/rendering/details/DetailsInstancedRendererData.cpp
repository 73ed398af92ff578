/*
 * Moves the visible instances of one renderer to the GPU in steps spread over frames. On every
 * third frame while drawing, Update may start a job that fills mapped staging buffers, and it sets
 * Dirty. The next Draw runs the GPU copy if that job is done; if not, the attempt is repeated
 * after the next gather frame. m_writingIntoBuffers is true from BeginWrite to EndWrite and keeps
 * a second upload from starting meanwhile. Until the copy is executed, draws go on with the former
 * contents of the final buffers.
 */
#include "world/rendering/details/DetailsInstancedRendererData.h"
#include "engine/core/Text.h"
#include "engine/loop/Loop.h"
#include "engine/loop/Time.h"
#include "engine/render/Drawing.h"

namespace Zt::DetailsRenderingSystem {

using engine::GraphicsBuffer, engine::Held, engine::NewAsset;

namespace {

// The enumerators are passed as kernel indices, so their order must match that of the kernels in
// the copy shader.
enum CopyKernel { MatricesToTexture, DatasToTexture, CopyMatrices, CopyDatas };
constexpr int CopyGroupSize = 32, MaxGroups = 65535;
constexpr int FramesPerGather = 3;
// An InstanceMatrix is 24 floats, which fill six texels of four floats.
constexpr int AtlasWidth = 1024, TexelsPerMatrix = 6;
constexpr engine::Bounds DrawBounds{{-2500, -1000, -2500}, {2500, 1000, 2500}};

std::string ResourceName(int a, int b) { return engine::FormatFixed("DetailsRenderingSystem_{0}_{1}", a, b); }

Held<GraphicsBuffer> NewBuffer(int count, int stride) {
    return NewAsset<GraphicsBuffer>(ResourceName(count, stride), GraphicsBuffer::Kind::Structured, count, stride);
}

Held<engine::Texture> NewAtlas(int height, engine::TextureFormat format) {
    const engine::TextureInfo info{.width = AtlasWidth, .height = height, .format = format, .isRandomWrite = true};
    const auto texture = NewAsset<engine::Texture>(ResourceName(AtlasWidth, height), info);
    // The texels hold raw matrix and instance values, which blending with neighbours would
    // corrupt.
    texture->SetFilter(engine::TextureFilter::Point);
    return texture;
}

}

// The order of steps matters: the draw arguments read m_Mesh, and the material binds the buffers.
// While m_CellData is null, Cull, Update and Draw return at once. Mesh and material must be set,
// since both are dereferenced on the way.
void DetailsInstancedRendererData::Initialize(BufferSize budget, std::span<const ProceduralGenerationField> fields,
                                              std::span<const DetailInstanceData> kinds,
                                              const GenerationSettings& generation, const Held<engine::Mesh>& mesh,
                                              const Held<engine::Material>& material,
                                              const Held<engine::ComputeShader>& copyShader) {
    m_Support = Utility::CheckSupport();
    if (m_Support == DetailsRenderingSupport::Unsupported) return;
    m_CopyShader = copyShader;
    m_Mesh = mesh;
    // Binding this grid's buffers to a shared material would replace those of another renderer.
    m_material = material->Copy();
    m_Commands = NewAsset<engine::CommandBuffer>("CopyDetails");
    CreateBuffers(int(budget));
    SetupMaterialData();
    m_CellData = std::make_shared<DetailsRenderingSystem::CellData>(fields, kinds, generation);
}

// The copy job uses this object's vectors and the mapped staging buffers, so it must end before
// they are destroyed.
DetailsInstancedRendererData::~DetailsInstancedRendererData() { m_CopyHandle.Complete(); }

void DetailsInstancedRendererData::CreateBuffers(int budget) {
    // One record of 20 bytes: the five 32-bit words that Arguments returns.
    m_Arguments = NewAsset<GraphicsBuffer>("Details draw", GraphicsBuffer::Kind::Indirect, 1, 20);
    m_Arguments->Write(Arguments(0));
    // 2,000,000 / 96 gives 20833 instances. The budget measures one matrix buffer; the second one,
    // the data buffers and the atlases come on top.
    const int capacity = budget / int(sizeof(InstanceMatrix));
    m_StagingMatrices = NewBuffer(capacity, sizeof(InstanceMatrix));
    m_FinalMatrices = NewBuffer(capacity, sizeof(InstanceMatrix));
    m_StagingDatas = NewBuffer(capacity, sizeof(InstanceData));
    m_FinalDatas = NewBuffer(capacity, sizeof(InstanceData));
    if (m_Support != DetailsRenderingSupport::Textures) return;
    // For 20833 instances, 6 * 20833 / 1024 is 122, and one more row takes the remainder.
    m_MatricesTexture = NewAtlas(TexelsPerMatrix * capacity / AtlasWidth + 1, engine::TextureFormat::RGBA32F);
    m_DatasTexture = NewAtlas(budget / 24576 + 1, engine::TextureFormat::RGBA32I);
}

std::vector<uint32_t> DetailsInstancedRendererData::Arguments(int instances) const {
    // Only the first submesh is drawn, so the mesh needs at least one.
    const engine::Mesh::Submesh& part = m_Mesh->submeshes.at(0);
    return {part.indexCount, uint32_t(instances), part.firstIndex, 0, 0};
}

void DetailsInstancedRendererData::SetupMaterialData() {
    m_material->EnableKeyword("VELMO_TEXTURE_INDIRECT_DRAW_ARGS", m_Support == DetailsRenderingSupport::Textures);
    engine::ShaderValues& values = m_material->Values();
    values.SetBuffer("DRS_MATRICES", m_FinalMatrices);
    values.SetBuffer("DRS_DATAS", m_FinalDatas);
    if (!m_MatricesTexture) return;
    values.SetTexture("DRS_MATRICES_ATLAS", m_MatricesTexture);
    values.SetTexture("DRS_DATAS_ATLAS", m_DatasTexture);
}

void DetailsInstancedRendererData::Cull(const GenerationSettings& generation, const CullingSettings& culling) {
    if (m_CellData) m_CellData->Cull(generation, culling);
}

void DetailsInstancedRendererData::Update(const GenerationSettings& generation, const CullingSettings& culling) {
    if (!m_CellData) return;
    const bool isDrawing = engine::Loop::IsDrawing();
    // True only in the first drawing update after a rest: exchange yields the state of the
    // previous update while storing the present one.
    const bool isResuming = std::exchange(m_IsResting, !isDrawing) && isDrawing;
    if (isResuming) m_CellData->CompleteCull();
    m_CellData->Update(generation);
    if (isResuming) return UploadNow();
    if (engine::Time::Frame() % FramesPerGather != 0) return;
    if (m_CellData->CullCheck(culling)) m_CellData->Cull(generation, culling);
    if (!isDrawing) return;
    RenderInGame();
    // Set even when RenderInGame started nothing, so that Draw tries again to finish an upload
    // whose job was still running.
    Dirty = true;
}

void DetailsInstancedRendererData::RenderInGame() {
    if (m_writingIntoBuffers || !m_CellData->Culled()) return;
    // Instances beyond the capacity of the staging buffers are left out.
    m_instanceCount = std::min(m_CellData->CopyDetails(m_Matrices, m_Datas, m_CopyHandle), m_StagingMatrices->Count());
    if (m_instanceCount == 0) {
        // An empty result maps and copies nothing; the zero makes Draw skip its submission.
        m_DrawnInstances = 0;
        return;
    }
    const auto matrices = m_StagingMatrices->BeginWrite<InstanceMatrix>(0, m_instanceCount);
    const auto datas = m_StagingDatas->BeginWrite<InstanceData>(0, m_instanceCount);
    m_writingIntoBuffers = true;
    const auto copy = [this, matrices, datas] {
        std::copy_n(m_Matrices.begin(), matrices.size(), matrices.begin());
        std::copy_n(m_Datas.begin(), datas.size(), datas.begin());
    };
    // Runs after the handle passed to CopyDetails, so that the vectors are read only once they are
    // gathered.
    m_CopyHandle = engine::Jobs::Run(copy, m_CopyHandle);
}

// RenderInGame starts nothing while an upload is open, hence the first finish. Each finish waits
// for the job, because PrepareDrawRenderIndirect gives up on one that is still running.
void DetailsInstancedRendererData::UploadNow() {
    const auto finishUpload = [this] {
        m_CopyHandle.Complete();
        PrepareDrawRenderIndirect();
    };
    finishUpload(); // one that was under way when drawing stopped
    RenderInGame();
    finishUpload();
}

void DetailsInstancedRendererData::Draw() {
    if (!m_CellData) return;
    if (std::exchange(Dirty, false)) PrepareDrawRenderIndirect();
    if (m_DrawnInstances > 0)
        engine::Drawing::Submit(
            {.mesh = m_Mesh, .material = m_material, .bounds = DrawBounds, .arguments = m_Arguments});
    m_CellData->LateUpdate();
}

void DetailsInstancedRendererData::PrepareDrawRenderIndirect() {
    if (!m_writingIntoBuffers || !m_CopyHandle.IsDone()) return;
    // The staging buffers have to be released from writing before the commands below read them.
    m_StagingMatrices->EndWrite(m_instanceCount);
    m_StagingDatas->EndWrite(m_instanceCount);
    m_writingIntoBuffers = false;

    m_Commands->Clear();
    m_Commands->SetComputeInt(m_CopyShader, "zt_CopyAmount", m_instanceCount);
    RecordBufferCopy(CopyMatrices, "SrcBfrMatrices", m_StagingMatrices, "DstBfrMatrices", m_FinalMatrices);
    RecordBufferCopy(CopyDatas, "SrcBfrDatas", m_StagingDatas, "DstBfrDatas", m_FinalDatas);
    // Recorded with the copies, so that the instance count changes together with the contents of
    // the buffers.
    m_Commands->WriteBuffer(m_Arguments, Arguments(m_instanceCount));
    if (m_Support == DetailsRenderingSupport::Textures) {
        // The atlases are filled from the final buffers, so this has to follow the buffer copies.
        RecordTextureCopy(MatricesToTexture, m_FinalMatrices, "resultFloat4", m_MatricesTexture);
        RecordTextureCopy(DatasToTexture, m_FinalDatas, "resultInt", m_DatasTexture);
    }
    m_Commands->Execute();
    m_DrawnInstances = m_instanceCount;
}

void DetailsInstancedRendererData::RecordBufferCopy(int kernel, const char* fromName, const Buffer& from,
                                                    const char* toName, const Buffer& to) {
    m_Commands->SetComputeBuffer(m_CopyShader, kernel, fromName, from);
    m_Commands->SetComputeBuffer(m_CopyShader, kernel, toName, to);
    // 33 instances get 33 / 32 + 1 = 2 groups; an exact multiple gets a spare one, 64 giving 3.
    // The largest budget, 166666 instances, needs 5209, far below MaxGroups.
    m_Commands->Dispatch(m_CopyShader, kernel, m_instanceCount / CopyGroupSize + 1);
}

// 65535 instances make one row of groups, 65536 make two, and 166666 make 166665 / 65535 + 1 = 3.
// The count is at least 1 here, since RenderInGame opens no upload for 0.
void DetailsInstancedRendererData::RecordTextureCopy(int kernel, const Buffer& from, const char* toName,
                                                     const Held<engine::Texture>& to) {
    m_Commands->SetComputeBuffer(m_CopyShader, kernel, "commands", from);
    m_Commands->SetComputeTexture(m_CopyShader, kernel, toName, to);
    m_Commands->SetComputeInt(m_CopyShader, "zt_WriteWidth", to->Width());
    // One group for each instance; the largest budgets need more than one row of groups.
    m_Commands->Dispatch(m_CopyShader, kernel, std::min(m_instanceCount, MaxGroups),
                         (m_instanceCount - 1) / MaxGroups + 1);
}

}
