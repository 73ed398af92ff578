#pragma once
#include "world/rendering/voxel/StaticShadowCaster.h"
#include "world/rendering/voxel/support/PrimitivePersistentData.h"
#include "world/rendering/voxel/support/SdfPrimitives.h"

namespace Zt::VoxelRendering {

/// Collects the enabled shadow casters in one store for each kind of primitive. The sky occlusion creates and disposes
/// it; while it does not exist, casters wait in its queue.
class StaticShadows {
public:
    static constexpr int PrimitivesCapacity = 4096, TrianglesCapacity = 32768;

    static bool IsCreated();
    /// Queues all enabled casters again.
    static void Init();
    static void Dispose();
    static bool CheckOrCreate();
    static void Clear();

    static void Register(StaticShadowCaster& caster);
    static void Unregister(StaticShadowCaster& caster);

    /// Increases when a caster comes, goes or moves.
    static int Version();
    static void UpdateBuffers();
    static void BeginUpdateBuffers();
    static void EndUpdateBuffers();

    /// Empty while the registry does not exist.
    static std::optional<BufferAndCount> GetTrianglesBufferAndCount();
    static std::optional<BufferAndCount> GetSpheresBufferAndCount();
    static std::optional<BufferAndCount> GetCapsulesBufferAndCount();
    static std::optional<BufferAndCount> GetBoxesBufferAndCount();

private:
    static void UpdateEventHandler();
};

}
