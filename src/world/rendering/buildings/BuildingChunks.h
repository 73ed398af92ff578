#pragma once
#include "engine/core/Type.h"
#include "engine/math/Math.h"

// The plain records of generated buildings. See docs/world.md.
namespace Zt::BuildingGeneratorSystem {

template <class Tag>
struct TypedID {
    TypedID() = default;
    explicit TypedID(int32_t id) : id(id) {}
    explicit operator int32_t() const { return id; }
    friend auto operator<=>(const TypedID&, const TypedID&) = default;

    int32_t id = 0;
};
using InstanceID = TypedID<struct ChunkTypeTag>; ///< index of a chunk type; -1 for none
using MeshID = TypedID<struct ChunkMeshTag>;     ///< index of a mesh, which is also its batch

/// Only the building shader interprets it.
struct TextureID {
    ENGINE_RECORD(TextureID)
    TextureID() = default;
    explicit TextureID(int32_t id) : id(id) {}
    explicit operator int32_t() const { return id; }
    friend auto operator<=>(const TextureID&, const TextureID&) = default;

    int32_t id = 0;
};

/// One kind of facade, roof or base. Buildings.shader says what it makes of the values that the library only carries.
struct ChunkInstance {
    ENGINE_RECORD(ChunkInstance)
    TextureID textureID, interiorStartID, interiorEndID;
    float floorHeight = 0, floorWidth = 0; ///< metres of one floor tile
    engine::Vector2 dimensions;
    engine::Vector4 tilingAndOffset, depths, depthsRemap;
    InstanceID TypeID; ///< written when the instances asset is initialised
};

/// A chunk type as shaders read it.
struct TypeArgs {
    static constexpr int size = 68, elem = 17;
    TypeArgs() = default;
    explicit TypeArgs(const ChunkInstance& type);

    float floorHeight = 0, floorWidth = 0;
    uint32_t textureID = 0; ///< ten bits each: texture, first interior, last interior
    engine::Vector2 dimensions;
    engine::Vector4 tilingAndOffset, Depths, DepthsRemap;
};
static_assert(sizeof(TypeArgs) == TypeArgs::size);

struct TileIndex {
    int x = 0, y = 0; ///< column and row, or their counts
    friend bool operator==(const TileIndex&, const TileIndex&) = default;
};

/// A quad over which a chunk type's mesh is stretched.
struct NativeChunk {
    static constexpr int size = 108, elem = 27;

    /// 1 when the chunk faces the origin (xyz) and is nearer than the squared distance (w), else 0.
    static int Cull(const NativeChunk& chunk, engine::Vector4 cullOriginAndSqrDistance);
    /// How many floor tiles it has across and up.
    static TileIndex TransformChunk(const TypeArgs& type, const NativeChunk& chunk);
    static NativeChunk MappedChunk(TileIndex tile, TileIndex counts, const NativeChunk& chunk);
    /// Appends all its floor tiles.
    static void Map(const TypeArgs& type, const NativeChunk& chunk, std::vector<NativeChunk>& target);

    engine::Vector3 p0, p1, p2, p3; ///< bottom start, bottom end, top start, top end
    engine::Vector3 n0, n1, n2, n3;
    int32_t offsetX = -1, offsetY = -1; ///< column and row of a floor tile; -1 on a whole chunk
    InstanceID instanceID;
};
static_assert(sizeof(NativeChunk) == NativeChunk::size);

/// Shaders read chunks byte for byte.
using InstanceArgs = NativeChunk;

/// Where a chunk came from, for authoring tools.
struct NativeChunkPathIndirection {
    NativeChunkPathIndirection WithSegmentID(int32_t id) const { return {instanceID, id, levelID, sideID}; }
    NativeChunkPathIndirection WithLevelID(int32_t id) const { return {instanceID, segmentID, id, sideID}; }
    std::string ToString() const;

    int32_t instanceID = 0; ///< of the path's scene object
    int32_t segmentID = 0, levelID = 0, sideID = 0;
};

/// Lists of records by batch id. Copies share one map, which lives until the last of them is disposed, so a job that
/// holds a copy never reads freed memory.
template <class T>
class BuildingBatches {
public:
    using BatchMap = std::map<int32_t, std::vector<T>>;
    static BuildingBatches Create() { return BuildingBatches(std::make_shared<BatchMap>()); }
    BuildingBatches() = default;

    bool IsCreated() const { return bool(m_batchMap); }
    BatchMap& Map() const { return *m_batchMap; } ///< only while it is created

    void Add(int32_t id, const T& record) const {
        if (IsCreated()) Map()[id].push_back(record);
    }
    void AddRangeVorn(int32_t id, std::span<const T> records) const {
        if (IsCreated()) Map()[id].insert(Map()[id].end(), records.begin(), records.end());
    }
    /// Keeps the ids and the lists' capacity.
    void Clear() const {
        if (!IsCreated()) return;
        for (auto& [id, records] : Map()) records.clear();
    }
    void Dispose() { m_batchMap = nullptr; }

private:
    explicit BuildingBatches(std::shared_ptr<BatchMap> map) : m_batchMap(std::move(map)) {}
    std::shared_ptr<BatchMap> m_batchMap;
};

using ChunkBatches = BuildingBatches<NativeChunk>;

/// Near chunks that face the origin go into batch `id` as floor tiles, all others into batch 0 as they are.
void AddRangeMappedVorn(const ChunkBatches& batches, int32_t id, std::span<const TypeArgs> typeArgs,
                        engine::Vector4 cullOriginAndSqrDistance, std::span<const NativeChunk> chunks);

namespace BuildingGeneratorUtility {
/// From a chunk mesh's space into the world: x and y span the quad, z is depth behind it in units of 5 m.
engine::Vector3 TransformInstancePosition(engine::Vector3 position, const NativeChunk& chunk);
}

}
