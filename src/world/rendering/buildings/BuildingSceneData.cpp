/*
 * Collects the chunks of the buildings into `batches` by mesh, then turns them into one indirect
 * draw per mesh, each with its own range of a shared instance list. `Initialize` must come first,
 * since it sizes the commands and creates the batches. The handle of a gathering is passed on to
 * `SetMeshCommandFromChunks`, whose jobs read what was gathered.
 */
#include "world/rendering/buildings/BuildingSceneData.h"
#include "world/rendering/buildings/BuildingGeneratorPath.h"

namespace Zt::BuildingGeneratorSystem {

using engine::JobHandle, engine::Jobs;

void BuildingSceneData::Initialize(const BuildingGeneratorInstancesDataform& asset) {
    commandData.assign(asset.GetMeshesCount(), {});
    batches = ChunkBatches::Create();
}

void BuildingSceneData::SetupPersistentData(const BuildingGeneratorInstancesDataform& asset) {
    for (int id = 0; id < asset.GetMeshesCount(); ++id) SetupPersistentCommandData(MeshID(id), asset);
}

void BuildingSceneData::SetupPersistentCommandData(MeshID mesh, const BuildingGeneratorInstancesDataform& asset) {
    const engine::Mesh::Submesh& part = asset.CombinedMesh()->submeshes.at(mesh.id);
    commandData.at(mesh.id) = {.indexCountPerInstance = part.indexCount, .startIndex = part.firstIndex};
}

void BuildingSceneData::Dispose() {
    // The gathering job reads `m_gathered` and writes `batches`, so it must end before either is
    // released.
    m_gathering.Complete();
    m_gathered = {};
    commandData = {};
    batches.Dispose();
}

template <class AddBatch>
JobHandle BuildingSceneData::Gather(const BuildingPaths& paths, JobHandle dependency, AddBatch add) {
    if (!batches.IsCreated()) return dependency;
    // The previous job still reads `m_gathered` through a span, so the list may change only after
    // that job has ended.
    m_gathering.Complete();
    m_gathered.clear();
    for (const auto& path : paths)
        if (path && path->GenerationData().Batches.IsCreated()) m_gathered.push_back(path->GenerationData().Batches);
    return m_gathering = Jobs::Run(
               [from = std::span(m_gathered), to = batches, add] {
                   to.Clear();
                   for (const ChunkBatches& building : from)
                       for (const auto& [id, chunks] : building.Map()) add(to, id, chunks);
               },
               dependency);
}

JobHandle BuildingSceneData::GatherChunksFromBuildings(const BuildingPaths& paths, JobHandle dependency) {
    return Gather(paths, dependency,
                  [](const ChunkBatches& to, int, const auto& chunks) { to.AddRangeVorn(0, chunks); });
}

JobHandle BuildingSceneData::GatherChunksMappedFromBuildings(engine::Vector4 cullOriginAndSqrDistance,
                                                             const BuildingPaths& paths,
                                                             std::span<const TypeArgs> typeArgs, JobHandle dependency) {
    return Gather(paths, dependency, [=](const ChunkBatches& to, int id, const auto& chunks) {
        if (id == 0)
            to.AddRangeVorn(0, chunks);
        else
            AddRangeMappedVorn(to, id, typeArgs, cullOriginAndSqrDistance, chunks);
    });
}

// A mesh without chunks has no entry and yields an empty span, so its command gets 0 instances.
std::span<const NativeChunk> BuildingSceneData::Batch(int id) const {
    const auto found = batches.Map().find(id);
    return found == batches.Map().end() ? std::span<const NativeChunk>() : found->second;
}

JobHandle BuildingSceneData::SetMeshCommandFromChunks(const BuildingGeneratorInstancesDataform& asset,
                                                      std::vector<InstanceArgs>& instances, JobHandle dependency) {
    if (!asset.CombinedMesh()) return dependency;
    const auto count = [this, &instances] {
        uint32_t total = 0;
        // Each start is the sum of the counts before it: batches of 3, 0 and 5 chunks start at 0,
        // 3 and 3. The total can't pass `MaxInstances`, so the subtraction can't wrap. With
        // 131,000 placed, a batch of 100 is cut to 72 and later ones get 0.
        for (int id = 0; DrawCommand & command : commandData) {
            command.startInstance = total;
            command.instanceCount = std::min(uint32_t(Batch(id++).size()), MaxInstances - total);
            total += command.instanceCount;
        }
        instances.resize(total);
    };
    const auto copy = [this, &instances](int id) {
        const DrawCommand& command = commandData[id];
        std::ranges::copy(Batch(id).first(command.instanceCount), instances.begin() + command.startInstance);
    };
    // Copying waits for the count job, which sets the ranges and resizes `instances`. The ranges
    // don't overlap, so the commands can be copied in parallel.
    return Jobs::RunParallel(commandData.size(), 1, copy, Jobs::Run(count, dependency));
}

}
