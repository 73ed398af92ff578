/*
 * Prepares the building assets for lookup and drawing. Initialize settles whether textures are
 * used, fills the tables of meshes and chunk types by id, and then merges the chunk meshes into a
 * single mesh with one submesh for each entry. GetInstance and GetMesh read those tables and give
 * empty results until they exist.
 */
#include "world/rendering/buildings/BuildingDataforms.h"
#include "engine/loop/Time.h"
#include "engine/render/Device.h"

ENGINE_DESCRIBE(Zt::BuildingGeneratorSystem::BuildingMeshInfo) {
    ENGINE_FIELD(mesh);
    ENGINE_FIELD(meshCollider);
}
ENGINE_DESCRIBE(Zt::BuildingGeneratorSystem::MeshInfoDataform) { ENGINE_FIELD(data); }
ENGINE_DESCRIBE(Zt::BuildingGeneratorSystem::ChunkInstanceDataform) {
    ENGINE_FIELD(mesh);
    ENGINE_FIELD(data);
}
ENGINE_DESCRIBE(Zt::BuildingGeneratorSystem::CullingSettings) {
    ENGINE_FIELD(useHighResolutionLODs);
    ENGINE_FIELD(updateEveryXFrame);
    ENGINE_FIELD(transitionSqrDistance);
}
ENGINE_DESCRIBE(Zt::BuildingGeneratorSystem::BuildingGeneratorInstancesDataform) {
    ENGINE_FIELD(UseTextures);
    ENGINE_FIELD(UseDepthPrepass);
    ENGINE_FIELD(depthPrePassMaterial);
    ENGINE_FIELD(material);
    ENGINE_FIELD(writeShader);
    ENGINE_FIELD(cullingSettings);
    ENGINE_FIELD(chunkMeshesDataform);
    ENGINE_FIELD(ChunkInstanceDataform);
}

namespace Zt::BuildingGeneratorSystem {

bool CullingSettings::ShouldUpdate() const {
    // An interval of 3 updates on frames 0, 3, 6 and so on. It must not be zero while high
    // resolution is in use, as it is the divisor.
    return ShouldUseHighResolution() && engine::Time::Frame() % updateEveryXFrame == 0;
}

void BuildingGeneratorInstancesDataform::Initialize() {
    CheckSupport();
    meshInfos.emplace();
    instances.emplace();
    for (int i = 0; i < chunkMeshesDataform.Count(); ++i) meshInfos->emplace(MeshID(i), chunkMeshesDataform[i]);
    for (int i = 0; i < ChunkInstanceDataform.Count(); ++i) {
        // Ids are positions in the list, so reordering the list changes which type a stored id
        // means.
        ChunkInstanceDataform[i]->data.TypeID = InstanceID(i);
        instances->emplace(InstanceID(i), ChunkInstanceDataform[i]);
    }
    ChunkInstanceCount = ChunkInstanceDataform.Count();
    Combine();
}

// Can only switch textures on: a value already set is kept, and otherwise they stay off just for
// FullES3 with a version text that lacks "OpenGL".
void BuildingGeneratorInstancesDataform::CheckSupport() {
    if (UseTextures) return;
    const bool readsBuffers = engine::Device::Interface() == engine::GraphicsInterface::FullES3;
    UseTextures = !readsBuffers || engine::Device::Version().find("OpenGL") != std::string::npos;
}

void BuildingGeneratorInstancesDataform::Combine() {
    if (!meshInfos) return;
    engine::MeshData combined;
    for (const auto& [id, info] : *meshInfos) {
        const engine::Mesh& source = *info->data.mesh;
        const engine::Mesh::Submesh& part = source.submeshes.at(0);
        const auto vertexBase = uint32_t(combined.positions.size());
        // The count before the push is the index that the new submesh will get.
        info->data.SubMeshIndex = int(combined.submeshes.size());
        combined.submeshes.push_back({uint32_t(combined.indices.size()), part.indexCount});
        combined.positions.insert(combined.positions.end(), source.positions.begin(), source.positions.end());
        // Indices are shifted past the vertices already merged: after a mesh of 24 vertices, index
        // 2 becomes 26. All of the source's positions are copied, though only its first submesh is
        // drawn, so this one offset holds.
        for (const uint32_t index : std::span(source.indices).subspan(part.firstIndex, part.indexCount))
            combined.indices.push_back(vertexBase + index);
    }
    combined.RecomputeBounds();
    m_mesh = engine::NewAsset<engine::Mesh>("Building chunks", std::move(combined));
}

BuildingGeneratorInstancesDataform::ChunkType BuildingGeneratorInstancesDataform::GetInstance(InstanceID id) const {
    // An id that is not in the table, such as -1, gives an empty result.
    return instances && instances->contains(id) ? instances->at(id) : ChunkType();
}

BuildingMeshInfo BuildingGeneratorInstancesDataform::GetMesh(MeshID id) const {
    return meshInfos && meshInfos->contains(id) ? MeshInfoDataform::InfoOf(meshInfos->at(id)) : BuildingMeshInfo();
}

}
