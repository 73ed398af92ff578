/*
 * Sorts building quads by their distance and direction from a viewpoint, and cuts the near ones
 * that face it into floor tiles. AddRangeMappedVorn asks Cull about each chunk that has a known
 * type; Map then takes the tile counts from TransformChunk and appends one MappedChunk for each
 * tile. The rest go on whole. Tile corners and mesh positions both come from the same bilinear
 * blend of the quad's four corners.
 */
#include "world/rendering/buildings/BuildingChunks.h"
#include "engine/core/Describe.h"
#include "engine/core/Text.h"

ENGINE_DESCRIBE(Zt::BuildingGeneratorSystem::TextureID) { ENGINE_FIELD(id); }
ENGINE_DESCRIBE(Zt::BuildingGeneratorSystem::ChunkInstance) {
    ENGINE_FIELD(textureID);
    ENGINE_FIELD(interiorStartID);
    ENGINE_FIELD(interiorEndID);
    ENGINE_FIELD(floorHeight);
    ENGINE_FIELD(floorWidth);
    ENGINE_FIELD(dimensions);
    ENGINE_FIELD(tilingAndOffset);
    ENGINE_FIELD(depths);
    ENGINE_FIELD(depthsRemap);
}

namespace Zt::BuildingGeneratorSystem {

using engine::Vector3, engine::Vector4;

namespace {

constexpr float DepthUnit = 5;          ///< metres that z = 1 of a chunk mesh lies behind the surface
constexpr double FacingTolerance = 0.1; ///< chunks seen edge-on still count as facing the camera

Vector3 Bilinear(Vector3 c0, Vector3 c1, Vector3 c2, Vector3 c3, float x, float y) {
    const Vector3 bottom = c0 + (c1 - c0) * x, top = c2 + (c3 - c2) * x;
    return bottom + (top - bottom) * y;
}

/// Halves round to the even neighbour. A type without a floor size has one tile.
int TileCount(float length, float tileSize) {
    // With tiles of 4 m, a length of 10 gives 2.5 and so 2 tiles, 14 gives 3.5 and so 4, and 1
    // still gives one.
    return tileSize > 0 ? int(std::max(1.0, std::nearbyint(double(length / tileSize)))) : 1;
}

}

// The last interior takes the lowest ten bits, the first interior the next ten and the texture
// those above, so an id over 1023 would spill into its neighbour. Texture 2 with interiors 3 to 5
// packs as 2 << 20 | 3 << 10 | 5. The depth remap is stored as reciprocals.
TypeArgs::TypeArgs(const ChunkInstance& type)
    : floorHeight(type.floorHeight),
      floorWidth(type.floorWidth),
      textureID(uint32_t(type.interiorEndID.id | type.interiorStartID.id << 10 | type.textureID.id << 20)),
      dimensions(type.dimensions),
      tilingAndOffset(type.tilingAndOffset),
      Depths(type.depths),
      DepthsRemap(1 / type.depthsRemap.x, 1 / type.depthsRemap.y, 1 / type.depthsRemap.z, 1 / type.depthsRemap.w) {}

int NativeChunk::Cull(const NativeChunk& chunk, Vector4 cullOriginAndSqrDistance) {
    engine::Bounds box;
    for (const Vector3 corner : {chunk.p0, chunk.p1, chunk.p2, chunk.p3}) box.Add(corner);
    const Vector3 origin = cullOriginAndSqrDistance.XYZ();
    // Measures to the nearest point of the corners' bounding box, so a long chunk counts as near
    // even if its centre is far off. A distance equal to the limit is already too far.
    if (!((box.ClosestPoint(origin) - origin).LengthSquared() < cullOriginAndSqrDistance.w)) return 0;
    const Vector3 normal = Cross(chunk.p0 - chunk.p1, chunk.p2 - chunk.p0).Unit();
    // Moving the centre one unit back along the normal favours facing: an origin in the chunk's
    // own plane, 10 units from the centre, gives about -0.1 and passes.
    return double(Dot(normal, (box.Center() - normal - origin).Unit())) < FacingTolerance;
}

TileIndex NativeChunk::TransformChunk(const TypeArgs& type, const NativeChunk& chunk) {
    const Vector3 across = chunk.p1 - chunk.p0;
    const Vector3 normal = Cross(across.Unit(), (chunk.p0 - chunk.p2).Unit()).Unit();
    // Perpendicular to the bottom edge within the quad, so a leaning side counts by its height: an
    // edge going 2 across and 3 up measures 3.
    const Vector3 up = Cross(across.Unit(), normal);
    return {TileCount(across.Length(), type.floorWidth), TileCount(Dot(up, chunk.p2 - chunk.p0), type.floorHeight)};
}

// Tile {1, 0} of {4, 2} spans x from 0.25 to 0.5 and y from 0 to 0.5. Neighbours compute a shared
// corner from the same fraction, which leaves no gap between them. Normals and type stay those of
// the whole chunk.
NativeChunk NativeChunk::MappedChunk(TileIndex tile, TileIndex counts, const NativeChunk& chunk) {
    const auto corner = [&](int x, int y) {
        return Bilinear(chunk.p0, chunk.p1, chunk.p2, chunk.p3, float(tile.x + x) / float(counts.x),
                        float(tile.y + y) / float(counts.y));
    };
    NativeChunk mapped = chunk;
    mapped.p0 = corner(0, 0);
    mapped.p1 = corner(1, 0);
    mapped.p2 = corner(0, 1);
    mapped.p3 = corner(1, 1);
    mapped.offsetX = tile.x;
    mapped.offsetY = tile.y;
    return mapped;
}

void NativeChunk::Map(const TypeArgs& type, const NativeChunk& chunk, std::vector<NativeChunk>& target) {
    const TileIndex counts = TransformChunk(type, chunk);
    for (int x = 0; x < counts.x; ++x)
        for (int y = 0; y < counts.y; ++y) target.push_back(MappedChunk({x, y}, counts, chunk));
}

std::string NativeChunkPathIndirection::ToString() const {
    return engine::FormatFixed("[instanceID: {0}][segmentID: {1}][levelID: {2}][sideID: {3}]", instanceID, segmentID,
                               levelID, sideID);
}

void AddRangeMappedVorn(const ChunkBatches& batches, int32_t id, std::span<const TypeArgs> typeArgs,
                        Vector4 cullOriginAndSqrDistance, std::span<const NativeChunk> chunks) {
    if (!batches.IsCreated()) return;
    // Looking up creates missing batches, even if no chunk follows. The first reference survives
    // the second insertion because std::map does not move its elements.
    auto &whole = batches.Map()[0], &tiles = batches.Map()[id];
    for (const NativeChunk& chunk : chunks) {
        // An id of -1 becomes a huge unsigned number and fails this test, so the chunk stays whole
        // and typeArgs is not indexed with it.
        const bool hasType = size_t(chunk.instanceID.id) < typeArgs.size();
        if (hasType && NativeChunk::Cull(chunk, cullOriginAndSqrDistance))
            NativeChunk::Map(typeArgs[chunk.instanceID.id], chunk, tiles);
        else
            whole.push_back(chunk);
    }
}

Vector3 BuildingGeneratorUtility::TransformInstancePosition(Vector3 position, const NativeChunk& chunk) {
    const Vector3 point = Bilinear(chunk.p0, chunk.p1, chunk.p2, chunk.p3, position.x, position.y);
    const Vector3 normal = Bilinear(chunk.n0, chunk.n1, chunk.n2, chunk.n3, position.x, position.y);
    // Depth runs against the blended normal: z = 0.2 lies 1 m behind the surface.
    return point + normal * (-DepthUnit * position.z);
}

}
