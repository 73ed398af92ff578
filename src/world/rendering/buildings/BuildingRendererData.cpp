/*
 * Gathers the chunks of registered buildings into instance data, uploads it and submits one
 * indirect draw per mesh that has chunks. Cull advances a cycle of gathering and uploading by one
 * stage a call, and Render swaps buffers once an upload has finished. Command and instance buffers
 * exist twice: currentBuffer is drawn while swapBuffer is filled. Jobs are chained through
 * mainHandle, which has to be completed before the main thread touches what they write. Initialize
 * comes first, Dispose last.
 */
#include "world/rendering/buildings/BuildingRendererData.h"
#include "engine/core/Log.h"
#include "engine/render/Drawing.h"

namespace Zt::BuildingGeneratorSystem {

using engine::GraphicsBuffer, engine::Held, engine::NewAsset, engine::ShaderValues;

namespace {

namespace ShaderProperties {
constexpr const char *Instances = "zt_InstancesArgs", *Types = "zt_TypesArgs";
constexpr const char *InstancesTexture = "zt_InstancesArgsTexture", *TypesTexture = "zt_TypesArgsTexture";
constexpr const char* CommandsTexture = "velmo_TextureIndirectDrawArgs";
constexpr const char *WriterInput = "commands", *WriterOutput = "result";
}
constexpr const char* TextureKeyword = "VELMO_TEXTURE_INDIRECT_DRAW_ARGS";

// Passed to the compute shader as kernel indices, so the order must match its kernels.
enum WriterKernel { WriteCommands, WriteTypes, WriteInstances };
constexpr int WriterGroupSize = 32, WordsPerCommand = 5;
constexpr int InstancesTextureWidth = 2187, InstancesTextureHeight = 1619;
constexpr int FirstInstanceCapacity = 8192; ///< the buffers grow from there when a view needs more

}

// The asset must already be initialized, as the command buffers are sized by its mesh count, which
// is 0 until then. Settings are stored first because the setup steps read them.
BuildingRendererData& BuildingRendererData::Initialize(const Held<BuildingGeneratorInstancesDataform>& asset) {
    settings = asset;
    sceneData.Initialize(*asset);
    SetupBuffers();
    SetupTypesBuffers();
    SetupInstancesBuffers();
    SetTypes();
    sceneData.SetupPersistentData(*asset);
    m_isDirty = m_isCreated = true;
    return *this;
}

// Creates a texture that a writer kernel fills from the source buffer. The name serves both as the
// asset's name and as the global shader property, and Dispose relies on that to find the global
// again. Point filtering keeps neighbouring integers from being blended.
Held<engine::Texture> BuildingRendererData::CreateFallbackTexture(int kernel, const Held<GraphicsBuffer>& source,
                                                                  const char* name, int width, int height) const {
    const engine::TextureInfo info{
        .width = width, .height = height, .format = engine::TextureFormat::R32I, .isRandomWrite = true};
    const auto texture = NewAsset<engine::Texture>(name, info);
    texture->SetFilter(engine::TextureFilter::Point);
    settings->writeShader->SetBuffer(kernel, ShaderProperties::WriterInput, source);
    settings->writeShader->SetTexture(kernel, ShaderProperties::WriterOutput, texture);
    ShaderValues::Global().SetTexture(name, texture);
    return texture;
}

void BuildingRendererData::SetupBuffers() {
    const int meshes = settings->GetMeshesCount();
    for (auto& buffer : commandBuf)
        buffer = NewAsset<GraphicsBuffer>("Building draws", GraphicsBuffer::Kind::Indirect, meshes,
                                          int(sizeof(BuildingSceneData::DrawCommand)));
    // One texel holds one 32-bit word, so three meshes need a texture 15 texels wide.
    if (settings->UseTextures)
        commandBufRT = CreateFallbackTexture(WriteCommands, commandBuf[currentBuffer],
                                             ShaderProperties::CommandsTexture, WordsPerCommand * meshes, 1);
    for (const auto& material : {settings->material, settings->depthPrePassMaterial})
        if (material) material->EnableKeyword(TextureKeyword, settings->UseTextures);
}

// There is a single types buffer, so unlike the others its bindings are made once and hold for
// later uploads.
void BuildingRendererData::SetupTypesBuffers() {
    typesBuf = NewAsset<GraphicsBuffer>("Chunk types", GraphicsBuffer::Kind::Structured, MaxTypes, TypeArgs::size);
    if (settings->UseTextures)
        typesBufRT =
            CreateFallbackTexture(WriteTypes, typesBuf, ShaderProperties::TypesTexture, MaxTypes * TypeArgs::elem, 2);
    else
        ShaderValues::Global().SetBuffer(ShaderProperties::Types, typesBuf);
}

void BuildingRendererData::SetupInstancesBuffers() {
    // Both start at 0: the first upload fills buffer 0, and the swap after it makes 0 current and
    // 1 the next target.
    currentBuffer = swapBuffer = 0;
    for (auto& buffer : instancesBuf)
        buffer = NewAsset<GraphicsBuffer>("Chunks", GraphicsBuffer::Kind::Structured, FirstInstanceCapacity,
                                          InstanceArgs::size);
    if (settings->UseTextures)
        instancesBufRT =
            CreateFallbackTexture(WriteInstances, instancesBuf[currentBuffer], ShaderProperties::InstancesTexture,
                                  InstancesTextureWidth, InstancesTextureHeight);
    else
        ShaderValues::Global().SetBuffer(ShaderProperties::Instances, instancesBuf[currentBuffer]);
}

void BuildingRendererData::SetTypes() {
    if (!settings || !settings->HasInstances()) return;
    // A gathering job may still be reading typesData.
    mainHandle.Complete();
    // Ids from MaxTypes upwards have no slot, and unknown ids leave theirs unchanged.
    for (int id = 0; id < std::min(settings->ChunkInstanceCount, MaxTypes); ++id)
        if (const auto type = settings->GetInstance(InstanceID(id))) typesData[id] = TypeArgs(type->data);
}

// Does one stage per call. At the earliest, call 1 schedules the jobs, call 2 starts the upload,
// call 3 finishes it, call 4 closes the round and call 5 may gather again. ShouldUpdate is asked
// only between rounds, so a due frame within a round passes unused.
void BuildingRendererData::Cull(const BuildingPaths& paths, const CullingSettings& culling) {
    switch (m_cullStage) {
    case CullStage::NotCulling:
        if (!m_isCreated || !culling.ShouldUpdate()) break;
        m_cullStage = CullStage::CullingStarted;
        ScheduleGathering(paths, culling);
        break;
    case CullStage::CullingStarted:
        m_cullStage = m_uploadData ? CullStage::CullingUploadData : CullStage::CullingEnd;
        if (!m_uploadData) break;
        SetTypes();
        BeginSetDataCommands();
        break;
    case CullStage::CullingUploadData:
        FinishSetDataCommands();
        m_uploadData = false;
        // The swap itself waits for Render, so that the index and the global binding change
        // together.
        m_swap = true;
        m_cullStage = CullStage::CullingEnd;
        break;
    case CullStage::CullingInProgress: break;
    case CullStage::CullingEnd: m_cullStage = CullStage::NotCulling; break;
    }
}

// Splitting walls near the camera is left out in texture mode; without a main camera the distance
// is measured from the origin. The draw commands are built after the gathering because they wait
// on its handle.
void BuildingRendererData::ScheduleGathering(const BuildingPaths& paths, const CullingSettings& culling) {
    if (!settings->UseTextures && culling.ShouldUseHighResolution()) {
        const auto camera = engine::Camera::Main();
        const engine::Vector3 origin = camera ? camera->Sceneling()->Position() : engine::Vector3();
        mainHandle = sceneData.GatherChunksMappedFromBuildings({origin, culling.transitionSqrDistance}, paths,
                                                               typesData, mainHandle);
    } else {
        mainHandle = sceneData.GatherChunksFromBuildings(paths, mainHandle);
    }
    mainHandle = sceneData.SetMeshCommandFromChunks(*settings, instancesData, mainHandle);
    m_uploadData = true;
    m_isDirty = false;
}

void BuildingRendererData::BeginSetDataCommands() {
    mainHandle.Complete();
    typesBuf->Write(std::span<const TypeArgs>(typesData));
    commandBuf[swapBuffer]->Write(sceneData.commandData);
    const int count = int(instancesData.size());
    // The instance count is known only now, so the back buffer grows here, before it is mapped.
    instancesBuf[swapBuffer]->Reserve(count);
    const auto destination = instancesBuf[swapBuffer]->BeginWrite<InstanceArgs>(0, count);
    // Render reads the other half, so the job can fill this one meanwhile.
    std::vector<engine::Bounds>& bounds = m_MeshBounds[swapBuffer];
    bounds.assign(sceneData.commandData.size(), {});
    mainHandle = engine::Jobs::Run([this, destination, &bounds, &panes = *m_Walls[swapBuffer]] {
        std::ranges::copy(instancesData, destination.begin());
        // Takes command 0's chunks from the front of the array, which relies on that command
        // starting at instance 0.
        const auto walls = std::span(instancesData).first(sceneData.commandData[0].instanceCount);
        panes.resize(walls.size());
        std::ranges::transform(walls, panes.begin(), [](const InstanceArgs& c) {
            // The two diagonals give the normal, which still works when two corners coincide, as
            // in the end slopes of a roof.
            engine::DrawList::Pane pane{.front = engine::Plane::Through(c.p0, Cross(c.p2 - c.p1, c.p3 - c.p0))};
            for (const engine::Vector3 corner : {c.p0, c.p1, c.p2, c.p3}) pane.box.Add(corner);
            return pane;
        });
        // A mesh without chunks keeps empty bounds and is not submitted.
        for (size_t mesh = 0; mesh < bounds.size(); ++mesh) {
            const BuildingSceneData::DrawCommand& command = sceneData.commandData[mesh];
            for (const InstanceArgs& c : std::span(instancesData).subspan(command.startInstance, command.instanceCount))
                for (const engine::Vector3 corner : {c.p0, c.p1, c.p2, c.p3}) bounds[mesh].Add(corner);
        }
    });
}

void BuildingRendererData::FinishSetDataCommands() {
    // The job writes into the mapped buffer, so it has to end before the mapping does.
    mainHandle.Complete();
    const int count = int(instancesData.size());
    instancesBuf[swapBuffer]->EndWrite(count);
    if (settings->UseTextures) {
        engine::ComputeShader& writer = *settings->writeShader;
        // The back buffers alternate, so these two kernels are bound anew for each upload.
        writer.SetBuffer(WriteCommands, ShaderProperties::WriterInput, commandBuf[swapBuffer]);
        writer.SetBuffer(WriteInstances, ShaderProperties::WriterInput, instancesBuf[swapBuffer]);
        writer.Dispatch(WriteCommands, settings->GetMeshesCount());
        writer.Dispatch(WriteTypes, MaxTypes);
        // Covers a partial group and spends one spare on exact multiples: 100 chunks take 4
        // groups, 64 take 3.
        writer.Dispatch(WriteInstances, count / WriterGroupSize + 1);
    }
    m_isUploaded = true;
}

bool BuildingRendererData::IsGpuDataCreated() const {
    if (commandBuf[0] && commandBuf[1] && sceneData.batches.IsCreated() && settings && settings->CombinedMesh() &&
        (commandBufRT || !settings->UseTextures))
        return true;
    engine::Log::Error("GPU data is not created, make sure to Initialize all buffers and textures");
    return false;
}

void BuildingRendererData::Render() {
    if (!IsGpuDataCreated() || !m_isCreated || !m_isUploaded) return;
    if (std::exchange(m_swap, false)) {
        // The filled buffer becomes current and the other one the next target; the global must
        // follow, as it still names the previous buffer.
        currentBuffer = std::exchange(swapBuffer, (swapBuffer + 1) % 2);
        ShaderValues::Global().SetBuffer(ShaderProperties::Instances, instancesBuf[currentBuffer]);
    }
    // The engine issues the commands one by one, which is what the texture fallback needs too.
    constexpr engine::Vector3 Relief{5, 5, 5}; // rooms lie behind their chunk, sills and awnings before it
    const std::vector<engine::Bounds>& bounds = m_MeshBounds[currentBuffer];
    // The mesh index picks both the bounds and the command in the indirect buffer.
    const auto submit = [&](const Held<engine::Material>& material, bool hasShadows) {
        for (int mesh = 0; mesh < int(bounds.size()); ++mesh)
            if (!bounds[mesh].IsEmpty())
                engine::Drawing::Submit({.mesh = settings->CombinedMesh(),
                                         .material = material,
                                         .bounds = {bounds[mesh].min - Relief, bounds[mesh].max + Relief},
                                         .castsShadows = hasShadows,
                                         .receivesShadows = hasShadows,
                                         .arguments = commandBuf[currentBuffer],
                                         .command = mesh,
                                         .panes = mesh == 0 ? m_Walls[currentBuffer] : nullptr});
    };
    if (settings->UseDepthPrepass) submit(settings->depthPrePassMaterial, false);
    submit(settings->material, true);
}

// Waits for the job first, because it may be writing into a mapped buffer that is released below.
// An upload caught between begin and finish is closed with a count of 0.
void BuildingRendererData::Dispose() {
    m_isCreated = false;
    mainHandle.Complete();
    if (const auto& back = instancesBuf[swapBuffer]; back && back->IsWriting()) back->EndWrite(0);
    // The globals may already be those of the next scene's renderer.
    ShaderValues& global = ShaderValues::Global();
    for (const char* name : {ShaderProperties::Instances, ShaderProperties::Types})
        if (const auto buffer = global.GetBuffer(name);
            buffer == typesBuf || buffer == instancesBuf[0] || buffer == instancesBuf[1])
            global.Remove(name);
    for (const auto& texture : {commandBufRT, typesBufRT, instancesBufRT})
        if (texture && global.GetTexture(texture->Name()) == texture) global.Remove(texture->Name());
    commandBuf = instancesBuf = {};
    typesBuf = {};
    commandBufRT = typesBufRT = instancesBufRT = {};
    instancesData = {};
    sceneData.Dispose();
}

}
