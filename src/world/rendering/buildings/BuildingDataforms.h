#pragma once
#include "engine/render/Material.h"
#include "engine/render/Mesh.h"
#include "world/rendering/buildings/BuildingChunks.h"

// The authored assets of generated buildings.
namespace Zt::BuildingGeneratorSystem {

struct BuildingMeshInfo {
    ENGINE_RECORD(BuildingMeshInfo)
    engine::Held<engine::Mesh> mesh;         ///< over the unit square
    engine::Held<engine::Mesh> meshCollider; ///< may be missing
    int32_t SubMeshIndex = 0;                ///< in the combined mesh; written when that is built
};

class MeshInfoDataform final : public engine::Asset {
    ENGINE_TYPE(MeshInfoDataform)
public:
    static BuildingMeshInfo InfoOf(const engine::Held<MeshInfoDataform>& asset) {
        return asset ? asset->data : BuildingMeshInfo();
    }

    BuildingMeshInfo data;
};

/// A chunk type.
class ChunkInstanceDataform final : public engine::Asset {
    ENGINE_TYPE(ChunkInstanceDataform)
public:
    static InstanceID IdOf(const engine::Held<ChunkInstanceDataform>& asset) {
        return asset ? asset->data.TypeID : InstanceID(-1);
    }
    static ChunkInstance DataOf(const engine::Held<ChunkInstanceDataform>& asset) {
        return asset ? asset->data : ChunkInstance();
    }
    MeshID BatchID() const { return MeshID(mesh->data.SubMeshIndex); }

    engine::Held<MeshInfoDataform> mesh;
    ChunkInstance data;
};

struct CullingSettings {
    ENGINE_RECORD(CullingSettings)
    bool ShouldUseHighResolution() const {
        return useHighResolutionLODs && transitionSqrDistance > 0 && updateEveryXFrame > 0;
    }
    bool ShouldUpdate() const; ///< in this frame

    bool useHighResolutionLODs = false; ///< nothing is drawn without it
    int32_t updateEveryXFrame = 10;
    float transitionSqrDistance = 1000; ///< squared metres within which walls are split into floor tiles
};

/// All meshes and chunk types of a scene's buildings, and how they are drawn.
class BuildingGeneratorInstancesDataform final : public engine::Asset {
    ENGINE_TYPE(BuildingGeneratorInstancesDataform)
public:
    using ChunkType = engine::Held<BuildingGeneratorSystem::ChunkInstanceDataform>;

    /// Numbers meshes and chunk types, and combines the meshes.
    void Initialize();
    void CheckSupport();
    void Combine();

    ChunkType GetInstance(InstanceID id) const; ///< empty for an unknown id
    BuildingMeshInfo GetMesh(MeshID id) const;
    int GetMeshesCount() const { return meshInfos ? int(meshInfos->size()) : 0; }
    bool HasMeshes() const { return bool(meshInfos); }
    bool HasInstances() const { return bool(instances); }
    const engine::List<ChunkType>& GetInstancesData() const { return ChunkInstanceDataform; }
    const engine::Held<engine::Mesh>& CombinedMesh() const { return m_mesh; }

    bool UseTextures = false; ///< shaders read textures instead of buffers; never cleared
    bool UseDepthPrepass = false;
    engine::Held<engine::Material> depthPrePassMaterial, material;
    engine::Held<engine::ComputeShader> writeShader; ///< fills the textures
    CullingSettings cullingSettings;
    engine::List<engine::Held<MeshInfoDataform>> chunkMeshesDataform; ///< the first is the plain quad
    engine::List<ChunkType> ChunkInstanceDataform;
    int32_t ChunkInstanceCount = 0;

private:
    engine::Held<engine::Mesh> m_mesh;
    std::optional<std::map<MeshID, engine::Held<MeshInfoDataform>>> meshInfos;
    std::optional<std::map<InstanceID, ChunkType>> instances;
};

}
