#pragma once
#include "world/rendering/voxel/support/GraphicsUtilities.h"
#include "world/rendering/voxel/support/PrimitivePersistentData.h"

namespace Zt::VoxelRendering {

/// One record of the chunk table.
struct VolumeChunkData {
    std::array<uint32_t, 4> dimensions; ///< voxels of a chunk; w: x times z
    std::array<uint32_t, 4> offset;     ///< its first voxel in the volume; w: its first word in the SDF buffer
};

/// A cube around a position, snapped to an eighth of its half edge; w: the half edge.
engine::Vector4 GetCurrentOcclusionCascade(engine::Vector3 position, float distance);
/// The same, half of `distance` ahead of the current camera; (1, 1, 1, 1) without one.
engine::Vector4 CascadeAheadOfCamera(float distance);

/// A cube of signed distances that follows the camera. It is baked a few chunks at a time into its block of an atlas;
/// after a move all chunks are baked first and written at once.
class SDFCascadeVolume {
    ENGINE_RECORD(SDFCascadeVolume)
public:
    void InitializeData(const std::string& prefix);
    void SetShaders(const engine::Held<engine::ComputeShader>& clear, const engine::Held<engine::ComputeShader>& cull,
                    const engine::Held<engine::ComputeShader>& bake, const engine::Held<engine::ComputeShader>& write);
    void SetBlitRT(const engine::Held<engine::Texture>& atlas, engine::Vector3 offset);
    void SetBoundsExtent(float halfEdge) { size = halfEdge; }
    void SetSphereBuffer(const BufferAndCount& spheres) { m_kinds[0].primitives = spheres; }
    void SetCapsuleBuffer(const BufferAndCount& capsules) { m_kinds[1].primitives = capsules; }
    void SetBoxBuffer(const BufferAndCount& boxes) { m_kinds[2].primitives = boxes; }
    void SetTriangleBuffer(const BufferAndCount& triangles) { m_kinds[3].primitives = triangles; }
    /// Another number than before: what is baked is out of date.
    void SetPrimitivesVersion(int version) {
        if (std::exchange(m_primitivesVersion, version) != version) m_bakedChunks = 0;
    }
    void Dispose();

    /// Starts a re-bake when the camera has left the cube's snapped position, unless one is running.
    void CheckMove();
    /// Does nothing while all chunks are up to date.
    void BakeIndirect(int chunkBatch);

    int ChunkCount() const { return m_chunkCount; }
    /// How often its block of the atlas was written.
    int Writes() const { return m_writes; }
    /// Centre and half edge of the block in the atlas; zero before the first write.
    engine::Vector4 Cascade() const { return m_currentCascade; }
    engine::Bounds Bounds() const {
        return engine::Bounds::Around(m_currentCascade.XYZ(), engine::Vector3::One * (2 * size));
    }
    bool AnyShaderNull() const { return !k_write.shader; }

    int cascadeIndex = 0;
    float size = 1; ///< half the edge, metres
    Int3 chunkDimensions{8, 8, 8};
    Int3 chunks{4, 4, 4};
    int trianglesPerChunk = 1024, spheresPerChunk = 256, capsulesPerChunk = 256, boxesPerChunk = 256;

private:
    /// Spheres, capsules, boxes or triangles.
    struct PrimitiveKind {
        BufferAndCount primitives; ///< borrowed from the registry
        ComputeKernel cull, bake;
        int perChunk = 0;
    };

    void PrepareChunkData();
    VolumeData VolumeAround(engine::Vector3 center) const;
    int GroupsPerChunk() const;
    void Bake(const VolumeData& volume, int firstChunk, int chunkBatch, bool write);
    void Write(const VolumeData& volume);
    void SetBaseCommandBufferData(const VolumeData& volume);
    void SetChunkStartCommandBufferData(int firstChunk);

    engine::Held<engine::Texture> sdfVolumeRT;
    engine::Vector3 m_outputOffset; ///< voxels
    int chunkStart = 0;             ///< of the next batch
    int m_chunkCount = 0;
    int m_bakedChunks = 0; ///< since the last change
    int m_primitivesVersion = 0;
    int m_writes = 0;
    bool m_moved = false; ///< a re-bake around `m_movedCascade` is running
    engine::Vector4 m_movedCascade, m_currentCascade;
    engine::Held<engine::CommandBuffer> m_cmd;
    engine::Held<engine::GraphicsBuffer> m_sdfBuffer, m_chunksBuffer, m_chunksPrimitivesBuffer;
    std::array<PrimitiveKind, 4> m_kinds;
    ComputeKernel k_clearSDF, k_clearPrimitives, k_write;
};

/// Drives one cascade: feeds it the registry's primitives and bakes a batch in each update.
class SdfCascadeCPU {
    ENGINE_RECORD(SdfCascadeCPU)
public:
    void OnInitialize();
    void OnUpdate();
    void BakeIndirect(int chunkBatch);
    /// All chunks around the camera at once.
    void BakeInstant() { BakeIndirect(volume.ChunkCount()); }
    void SetBoundsExtents(float size) { volume.SetBoundsExtent(size); }
    void SetBlitRT(const engine::Held<engine::Texture>& atlas, engine::Vector3 offset) {
        volume.SetBlitRT(atlas, offset);
    }
    engine::Vector4 Cascade() const { return volume.Cascade(); }
    int Writes() const { return volume.Writes(); }
    void Dispose() { volume.Dispose(); }

    SDFCascadeVolume volume;
    int RenderChunksPerTick = 8;
    engine::Held<engine::ComputeShader> sdfClearShader, sdfCullShader, sdfBakeShader, sdfWriteShader;

private:
    bool m_firstInitialization = false;
};

}
