/*
 * Bakes distances to the shadow primitives into a cube of chunks ahead of the camera, a batch per
 * tick, and copies them to a texture. SdfCascadeCPU passes in the primitive buffers, lets
 * CheckMove choose a new centre and then calls BakeIndirect. After a move the batches gather in
 * the distances buffer and reach the texture together at the end; while the cube rests, each batch
 * is written at once. InitializeData has to come before SetShaders and SetBlitRT, because it drops
 * the kernels and the texture.
 */
#include "world/rendering/voxel/occlusion/SDFCascadeVolume.h"
#include "engine/render/Camera.h"
#include "world/rendering/voxel/VoxelRenderingSystem.h"
#include "world/rendering/voxel/occlusion/StaticShadows.h"

ENGINE_DESCRIBE(Zt::VoxelRendering::SDFCascadeVolume) {
    ENGINE_FIELD(cascadeIndex);
    ENGINE_FIELD(size);
    ENGINE_FIELD(chunkDimensions);
    ENGINE_FIELD(chunks);
    ENGINE_FIELD(trianglesPerChunk);
    ENGINE_FIELD(spheresPerChunk);
    ENGINE_FIELD(capsulesPerChunk);
    ENGINE_FIELD(boxesPerChunk);
}
ENGINE_DESCRIBE(Zt::VoxelRendering::SdfCascadeCPU) {
    ENGINE_FIELD(volume);
    ENGINE_FIELD(RenderChunksPerTick);
    ENGINE_FIELD(sdfClearShader);
    ENGINE_FIELD(sdfCullShader);
    ENGINE_FIELD(sdfBakeShader);
    ENGINE_FIELD(sdfWriteShader);
}

namespace Zt::VoxelRendering {

using engine::ComputeShader, engine::GraphicsBuffer, engine::Held, engine::Vector3, engine::Vector4;

namespace {

constexpr int ThreadsPerGroup = 32, ListEntriesPerGroup = 64;

/// In the order in which they are baked.
const struct {
    // Rows share their index with m_kinds and with the perChunk array in InitializeData, so all
    // three have to keep one order. The cull and bake shaders use the same kernel names.
    const char* kernel;
    engine::Name buffer, dimensions, count, perChunk;
} s_KindNames[] = {
    {"CSMainSphere", "_spheres", "_spheresDimensions", "_numOfSpheres", "_spheresPerChunk"},
    {"CSMainCapsule", "_capsules", "_capsulesDimensions", "_numOfCapsules", "_capsulesPerChunk"},
    {"CSMainBox", "_boxes", "_boxesDimensions", "_numOfBoxes", "_boxesPerChunk"},
    {"CSMainTriangle", "_triangles", "_trianglesDimensions", "_numOfTriangles", "_trianglesPerChunk"},
};

// Rounds up: 65 items at 64 per group take 2 groups, and 0 items take none.
int GroupsFor(int items, int perGroup) { return (items + perGroup - 1) / perGroup; }

}

Vector4 GetCurrentOcclusionCascade(Vector3 position, float distance) {
    const double step = distance * 0.125;
    // Snaps to an eighth of the distance, so small camera movements do not start a new bake. For a
    // distance of 40 the step is 5: 12 becomes 10 and 13 becomes 15.
    const auto snap = [step](float value) { return float(std::nearbyint(value / step) * step); };
    return {snap(position.x), snap(position.y), snap(position.z), distance};
}

Vector4 CascadeAheadOfCamera(float distance) {
    const auto camera = VoxelRenderingSystem::CurrentCamera();
    if (!camera) return {1, 1, 1, 1};
    // The cube reaches `distance` to each side of its centre. With 40 the centre lies 20 ahead, so
    // a camera looking along an axis has about 60 in front and 20 behind before snapping.
    return GetCurrentOcclusionCascade(camera->Sceneling()->Position() + camera->Sceneling()->Forward() * (distance / 2),
                                      distance);
}

void SDFCascadeVolume::InitializeData(const std::string& prefix) {
    Dispose();
    // A real target carries the size in w, so it differs from this zero and the first CheckMove
    // starts a bake.
    m_movedCascade = m_currentCascade = {};
    chunkStart = m_bakedChunks = 0;
    m_chunkCount = chunks.Volume();
    const int perChunk[] = {spheresPerChunk, capsulesPerChunk, boxesPerChunk, trianglesPerChunk};
    int listWords = 1;
    // Stores the limit of each kind and sums them on top of one extra word per chunk. Limits of
    // 10, 10, 10 and 20 make 51 words for each chunk. Dispose has reset m_kinds, so this has to
    // follow it.
    for (size_t i = 0; i < m_kinds.size(); ++i) listWords += m_kinds[i].perChunk = perChunk[i];
    using Kind = GraphicsBuffer::Kind;
    m_sdfBuffer =
        engine::NewAsset<GraphicsBuffer>(prefix + "Distances", Kind::Raw, m_chunkCount * chunkDimensions.Volume(), 4);
    m_chunksBuffer = engine::NewAsset<GraphicsBuffer>(prefix + "Chunks", Kind::Structured, m_chunkCount,
                                                      int(sizeof(VolumeChunkData)));
    m_chunksPrimitivesBuffer =
        engine::NewAsset<GraphicsBuffer>(prefix + "Lists", Kind::Raw, m_chunkCount * listWords, 4);
    m_cmd = engine::NewAsset<engine::CommandBuffer>("BakeSDF_" + prefix);
    PrepareChunkData();
}

void SDFCascadeVolume::PrepareChunkData() {
    const uint32_t width = chunkDimensions.x, height = chunkDimensions.y, depth = chunkDimensions.z;
    std::vector<VolumeChunkData> table;
    // The last w is the chunk's first voxel in the distances buffer, and z runs fastest. With 2 *
    // 2 * 2 chunks of 8 * 8 * 8 voxels, entry 5 is chunk (1, 0, 1): offset (8, 0, 8), first voxel
    // 5 * 512 = 2560.
    for (int x = 0; x < chunks.x; ++x)
        for (int y = 0; y < chunks.y; ++y)
            for (int z = 0; z < chunks.z; ++z)
                table.push_back({{width, height, depth, width * depth},
                                 {x * width, y * height, z * depth, uint32_t(table.size()) * width * height * depth}});
    m_chunksBuffer->Write(table);
}

void SDFCascadeVolume::SetShaders(const Held<ComputeShader>& clear, const Held<ComputeShader>& cull,
                                  const Held<ComputeShader>& bake, const Held<ComputeShader>& write) {
    // Emptied first and set last, so that an early return does not leave a write kernel from
    // before.
    k_write = {};
    if (ArrayExtensions::IsAnyNull(std::array{clear, cull, bake, write})) return;
    // Copies: a shader keeps what is bound to it, and the shared ones would outlive this volume.
    const auto ownClear = clear->Copy(), ownCull = cull->Copy(), ownBake = bake->Copy();
    // Kernels of one shader share one copy, which lets a parameter set once on that copy serve all
    // of them.
    k_clearSDF = FindKernel(ownClear, "ClearSDF");
    k_clearPrimitives = FindKernel(ownClear, "ClearPrimitives");
    for (size_t i = 0; i < m_kinds.size(); ++i) {
        m_kinds[i].cull = FindKernel(ownCull, s_KindNames[i].kernel);
        m_kinds[i].bake = FindKernel(ownBake, s_KindNames[i].kernel);
    }
    k_write = FindKernel(write->Copy(), VoxelRenderingSystem::Uses3DTextures() ? "CSMain" : "CSMain2DArray");
}

void SDFCascadeVolume::SetBlitRT(const Held<engine::Texture>& atlas, Vector3 offset) {
    sdfVolumeRT = atlas;
    m_outputOffset = offset;
}

void SDFCascadeVolume::Dispose() {
    m_moved = false;
    m_sdfBuffer = m_chunksBuffer = m_chunksPrimitivesBuffer = {};
    m_cmd = {};
    sdfVolumeRT = {};
    m_kinds = {};
    k_clearSDF = k_clearPrimitives = k_write = {};
}

void SDFCascadeVolume::CheckMove() {
    // A move under way keeps its target until it is written; otherwise the buffer would mix chunks
    // baked around different centres.
    if (m_moved || !VoxelRenderingSystem::CurrentCamera()) return;
    const Vector4 target = CascadeAheadOfCamera(size);
    if (target == m_movedCascade) return;
    m_movedCascade = target;
    m_moved = true;
    // Starts from the first chunk again, since what is baked so far belongs to the old centre.
    chunkStart = m_bakedChunks = 0;
}

void SDFCascadeVolume::BakeIndirect(int chunkBatch) {
    if (AnyShaderNull() || !sdfVolumeRT || !m_cmd || GroupsPerChunk() < 1) return;
    // chunkStart says where the next batch begins, m_bakedChunks how much of the round is done. A
    // resting volume with a full round behind it has nothing to do.
    if (!m_moved && m_bakedChunks >= m_chunkCount) return;
    chunkBatch = std::max(1, chunkBatch);
    const VolumeData volume = VolumeAround(m_movedCascade.XYZ());
    // During a move nothing is written yet: m_currentCascade still names the old place, and the
    // texture has to match it.
    Bake(volume, chunkStart, chunkBatch, !m_moved);
    chunkStart += chunkBatch;
    m_bakedChunks += chunkBatch;
    // With 64 chunks and batches of 10, the seventh call starts at 60 and ends the round.
    if (chunkStart < m_chunkCount) return;
    chunkStart = 0;
    if (std::exchange(m_moved, false)) Write(volume);
}

VolumeData SDFCascadeVolume::VolumeAround(Vector3 center) const {
    const uint32_t x = chunkDimensions.x * chunks.x, y = chunkDimensions.y * chunks.y, z = chunkDimensions.z * chunks.z;
    // `size` is half the edge. A size of 32 with 64 voxels along an axis gives voxels of 64 / 64 =
    // 1.
    const float edge = 2 * size;
    return {
        {center - Vector3::One * size, 0}, {edge / float(x), edge / float(y), edge / float(z), 1}, {x, y, z, x * z}};
}

// A chunk of 8 * 8 * 8 voxels takes 16 groups. Below 32 voxels this is 0, and BakeIndirect returns
// early.
int SDFCascadeVolume::GroupsPerChunk() const { return chunkDimensions.Volume() / ThreadsPerGroup; }

void SDFCascadeVolume::Bake(const VolumeData& volume, int firstChunk, int chunkBatch, bool write) {
    using CommandBufferExtensions::DispatchComputeConditional;
    m_cmd->Clear();
    SetBaseCommandBufferData(volume);
    SetChunkStartCommandBufferData(firstChunk);
    const int batch = std::min(chunkBatch, m_chunkCount), groups = GroupsPerChunk();
    m_cmd->Dispatch(k_clearSDF.shader, k_clearSDF.index, groups, 1, batch);
    for (const PrimitiveKind& kind : m_kinds) {
        const int count = kind.primitives.count;
        // The kinds take turns with the same lists, so these are cleared before each cull fills
        // them and the bake reads them. A kind without primitives is passed over.
        DispatchComputeConditional(*m_cmd, k_clearPrimitives, batch, 1, 1, count > 0);
        DispatchComputeConditional(*m_cmd, kind.cull, GroupsFor(count, ThreadsPerGroup), batch, 1, count > 0);
        DispatchComputeConditional(*m_cmd, kind.bake, groups, GroupsFor(kind.perChunk, ListEntriesPerGroup), batch,
                                   count > 0);
    }
    DispatchComputeConditional(*m_cmd, k_write, groups, 1, batch, write);
    m_writes += write;
    m_cmd->Execute();
}

void SDFCascadeVolume::Write(const VolumeData& volume) {
    m_cmd->Clear();
    SetBaseCommandBufferData(volume);
    SetChunkStartCommandBufferData(0);
    m_cmd->Dispatch(k_write.shader, k_write.index, GroupsPerChunk(), 1, m_chunkCount);
    // Changes together with the texture, so that the published cascade describes what the texture
    // holds.
    m_currentCascade = m_movedCascade;
    ++m_writes;
    m_cmd->Execute();
}

void SDFCascadeVolume::SetBaseCommandBufferData(const VolumeData& volume) {
    using namespace CommandBufferExtensions;
    // Has to come first, as the size of the distances buffer is read below.
    if (ArrayExtensions::IsAnyNull(std::array{m_chunksPrimitivesBuffer, m_sdfBuffer, m_chunksBuffer}))
        engine::Raise("Graphics Buffer is Invalid!");
    engine::CommandBuffer& cmd = *m_cmd;
    const Held<ComputeShader>&clear = k_clearSDF.shader, &write = k_write.shader;
    // The first kind stands for all four, because their kernels come from the same two copies.
    const Held<ComputeShader>&cull = m_kinds[0].cull.shader, &bake = m_kinds[0].bake.shader;
    const NamedBuffer distances{"_sdfBuffer", "_sdfBufferDimensions", m_sdfBuffer};
    const NamedBuffer table{"_chunks", "_chunksDimensions", m_chunksBuffer};
    const NamedBuffer lists{"_chunksPrimitives", "_chunksPrimitivesDimensions", m_chunksPrimitivesBuffer};

    cmd.SetComputeTexture(write, k_write.index, WithVolumeSuffix("_sdfVolume"), sdfVolumeRT);
    cmd.SetComputeVector(write, "_outputOffsetUVW", {m_outputOffset, 0});
    SetComputeBufferParamMulti(cmd, lists, {k_clearPrimitives});
    SetComputeBufferParamMulti(cmd, distances, {k_clearSDF, k_write});
    SetComputeBufferParamMulti(cmd, table, {k_clearSDF, k_write});
    for (size_t i = 0; i < m_kinds.size(); ++i) {
        const PrimitiveKind& kind = m_kinds[i];
        const auto& names = s_KindNames[i];
        SetComputeIntParamMulti(cmd, names.perChunk, kind.perChunk, {cull, bake});
        cmd.SetComputeInt(cull, names.count, kind.primitives.count);
        SetComputePrimitivesBuffers(cmd, kind.cull, kind.bake, distances, table, lists,
                                    {names.buffer, names.dimensions, kind.primitives.buffer});
    }
    SetComputeVectorParamMulti(cmd, "_cascadeData", volume.start, {cull, bake});
    SetComputeVectorParamMulti(cmd, "_vSize", volume.size, {cull, bake});
    SetComputeVectorParamMulti(cmd, "_hVSize", volume.hSize, {cull, bake});
    SetComputeIntParamMulti(cmd, "_chunkCount", m_chunkCount, {clear, write, cull, bake});
    SetComputeIntParamMulti(cmd, "_sdfBufferSize", int(m_sdfBuffer->Size()), {clear, write, cull, bake});
    // In bytes: the extra words, 4 bytes for each chunk, stand before the lists. With 64 chunks
    // the lists begin at 256.
    SetComputeIntParamMulti(cmd, "_primitivesOffset", 4 * m_chunkCount, {cull, bake});
}

void SDFCascadeVolume::SetChunkStartCommandBufferData(int firstChunk) {
    CommandBufferExtensions::SetComputeIntParamMulti(
        *m_cmd, "_chunkStart", firstChunk,
        {k_clearSDF.shader, m_kinds[0].cull.shader, m_kinds[0].bake.shader, k_write.shader});
}

void SdfCascadeCPU::OnInitialize() {
    volume.InitializeData("SDF_Cascade_");
    volume.SetShaders(sdfClearShader, sdfCullShader, sdfBakeShader, sdfWriteShader);
    m_firstInitialization = true;
}

void SdfCascadeCPU::OnUpdate() {
    // A kind for which no buffer is returned keeps the one set before.
    if (const auto boxes = StaticShadows::GetBoxesBufferAndCount()) volume.SetBoxBuffer(*boxes);
    if (const auto spheres = StaticShadows::GetSpheresBufferAndCount()) volume.SetSphereBuffer(*spheres);
    if (const auto capsules = StaticShadows::GetCapsulesBufferAndCount()) volume.SetCapsuleBuffer(*capsules);
    if (const auto triangles = StaticShadows::GetTrianglesBufferAndCount()) volume.SetTriangleBuffer(*triangles);
    volume.SetPrimitivesVersion(StaticShadows::Version());
    // The first update does not spread the bake over ticks; at 4 per tick, 64 chunks would need
    // 16.
    if (std::exchange(m_firstInitialization, false))
        BakeInstant();
    else
        BakeIndirect(RenderChunksPerTick);
}

void SdfCascadeCPU::BakeIndirect(int chunkBatch) {
    // Goes first, so that a new centre already applies to this tick's batch.
    volume.CheckMove();
    volume.BakeIndirect(chunkBatch);
}

}
