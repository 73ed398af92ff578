#pragma once
#include "engine/core/Jobs.h"
#include "engine/core/List.h"
#include "engine/core/Ref.h"
#include "world/rendering/buildings/BuildingChunks.h"

namespace Zt::BuildingGeneratorSystem {

class BuildingGeneratorInstancesDataform;
class BuildingGeneratorPath;
using BuildingPaths = engine::List<engine::Ref<BuildingGeneratorPath>>;

/// The chunks of all buildings by mesh, and one indirect draw for each mesh. Jobs write both: complete the returned
/// handle before reading them.
class BuildingSceneData {
public:
    static constexpr int MaxInstances = 131'072;

    struct DrawCommand {
        uint32_t indexCountPerInstance = 0, instanceCount = 0, startIndex = 0, baseVertexIndex = 0, startInstance = 0;
    };

    void Initialize(const BuildingGeneratorInstancesDataform& asset);
    void SetupPersistentData(const BuildingGeneratorInstancesDataform& asset);
    void SetupPersistentCommandData(MeshID mesh, const BuildingGeneratorInstancesDataform& asset);
    void Dispose();

    /// Every chunk is drawn whole, with mesh 0.
    engine::JobHandle GatherChunksFromBuildings(const BuildingPaths& paths, engine::JobHandle dependency);
    /// Near chunks become floor tiles of their own meshes. `typeArgs` must outlive the job.
    engine::JobHandle GatherChunksMappedFromBuildings(engine::Vector4 cullOriginAndSqrDistance,
                                                      const BuildingPaths& paths, std::span<const TypeArgs> typeArgs,
                                                      engine::JobHandle dependency);
    /// Fills the commands, and `instances` with the chunks in the order of their meshes, at most `MaxInstances`.
    engine::JobHandle SetMeshCommandFromChunks(const BuildingGeneratorInstancesDataform& asset,
                                               std::vector<InstanceArgs>& instances, engine::JobHandle dependency);

    std::vector<DrawCommand> commandData;
    ChunkBatches batches;

private:
    template <class AddBatch>
    engine::JobHandle Gather(const BuildingPaths& paths, engine::JobHandle dependency, AddBatch add);
    std::span<const NativeChunk> Batch(int id) const;

    std::vector<ChunkBatches> m_gathered; ///< keeps the chunks of a path alive that is disabled during a gathering
    engine::JobHandle m_gathering;
};

}
