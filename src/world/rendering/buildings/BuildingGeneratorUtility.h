#pragma once
#include "world/rendering/buildings/BuildingPathData.h"

/// The steps from an authored path to chunks, a collision mesh and shadow boxes.
namespace Zt::BuildingGeneratorSystem::BuildingGeneratorUtility {

using Side = BuildingPathSegmentLevel::Side;

struct StaticShadowBox {
    engine::Vector3 position, size;
    engine::Quaternion rotation;
};

/// One of the two segments that meet at a front point.
struct EdgeNeighbour {
    std::span<const BuildingPathSegmentLevel> levels;
    float baseHeight = 0;
    float top = -std::numeric_limits<float>::infinity(); ///< of a gap
    NativeChunkPathIndirection indirection;
};

// The footprint, in this order
void CalculateInsidePoints(BuildingGeneratorPathData& path, int count);
void PrepareSegments(BuildingGeneratorPathData& path);
void PrecalculateSegments(BuildingGeneratorPathData& path);
/// Where the line through `p` along the unit vector `r` meets that through `q` along `s`.
std::optional<engine::Vector2> IntersectLines(engine::Vector2 p, engine::Vector2 r, engine::Vector2 q,
                                              engine::Vector2 s);

/// Footprint and chunks of a whole path. False, and nothing is done, when the path is incomplete.
bool GenerateChunks(BuildingGeneratorPathData& path, int32_t objectID = 0);
void GenerateSegment(BuildingGeneratorPathData& path, const BuildingPathSegment& segment, float baseHeight,
                     NativeChunkPathIndirection indirection);
/// The part of the taller neighbour's end wall that rises above the other.
void GenerateSegmentEdge(BuildingGeneratorPathData& path, const EdgeNeighbour& ending, const EdgeNeighbour& starting,
                         engine::Vector3 front, engine::Vector3 inside);
void GenerateWallPart(BuildingGeneratorPathData& path, const BuildingPathSegmentLevel& level, engine::Vector3 p0,
                      engine::Vector3 p1, float startHeight, float baseHeight, float baseOffset, Side side,
                      NativeChunkPathIndirection indirection);
/// A hip roof over front start, front end, inside start and inside end.
void GenerateRoof(BuildingGeneratorPathData& path, const std::array<engine::Vector3, 4>& corners, float height,
                  InstanceID type, MeshID batch, NativeChunkPathIndirection indirection);

/// Creates the mesh when the slot is empty.
void GenerateColliderMesh(const BuildingGeneratorPathData& path, engine::Held<engine::Mesh>& slot);
std::vector<StaticShadowBox> GenerateStaticShadowBoxes(const BuildingGeneratorPathData& path);

}
