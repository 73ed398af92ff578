#pragma once
#include "world/rendering/buildings/BuildingDataforms.h"

namespace Zt::BuildingGeneratorSystem {

struct BuildingGeneratorPathData;

/// Some floors of one look.
struct BuildingPathSegmentLevel {
    ENGINE_RECORD(BuildingPathSegmentLevel)
    enum class Side : int32_t { Front, Back, Left, Right, Top, Bottom };

    float Height() const { return frontID->data.floorHeight * float(floors); }
    InstanceID IdFromSide(Side side) const { return ChunkInstanceDataform::IdOf(TypeOfSide(side)); }
    MeshID MeshIdFromSide(Side side) const { return TypeOfSide(side)->BatchID(); }

    int32_t floors = 0;
    engine::Held<ChunkInstanceDataform> frontID, backID, leftID, rightID;
    float height = 0; ///< metres; the generator writes it into its own copy

private:
    const engine::Held<ChunkInstanceDataform>& TypeOfSide(Side side) const {
        return side == Side::Back ? backID : side == Side::Left ? leftID : side == Side::Right ? rightID : frontID;
    }
};

/// What stands between two front points.
struct BuildingPathSegment {
    ENGINE_RECORD(BuildingPathSegment)
    float Height(const BuildingGeneratorPathData& path) const;
    void CalculateHeight(const BuildingGeneratorPathData& path) { height = Height(path); }

    engine::Held<ChunkInstanceDataform> roofID; ///< may be missing
    float roofHeight = 0;                       ///< metres from the eaves to the ridge
    engine::Held<ChunkInstanceDataform> baseID; ///< may be missing
    bool customHeight = false;                  ///< `baseHeight` is authored, not taken from the front points
    float baseHeight = 0;
    engine::List<BuildingPathSegmentLevel> levels; ///< bottom first; without any there are only base and roof
    bool isMissing = false;                        ///< a gap in the path, where nothing stands

    // Computed
    std::array<engine::Vector3, 4> points; ///< front start, front end, inside start, inside end
    std::array<engine::Vector3, 2> normals;
    float height = 0;
};

/// A preset of a segment.
class BuildingGeneratorSegmentDataform final : public engine::Asset {
    ENGINE_TYPE(BuildingGeneratorSegmentDataform)
public:
    BuildingPathSegment ToSegment() const { return {.roofID = roofID, .roofHeight = roofHeight, .levels = data}; }

    engine::Held<ChunkInstanceDataform> roofID;
    float roofHeight = 0;
    engine::List<BuildingPathSegmentLevel> data;
};

/// One building: a polyline in world space, extruded to its left.
struct BuildingGeneratorPathData {
    ENGINE_RECORD(BuildingGeneratorPathData)
    bool closed = false;
    float width = 20; ///< metres from the front to the back
    engine::List<engine::Vector3> frontPoints;
    engine::List<BuildingPathSegment> segments;            ///< one for each front point; an open path skips the last
    engine::Held<BuildingGeneratorInstancesDataform> data; ///< the renderer's when left empty

    // Computed
    engine::List<engine::Vector3> insidePoints;
    ChunkBatches Batches;
    BuildingBatches<NativeChunkPathIndirection> Indirection;
    bool isEditing = false; ///< set by tools that want `Indirection` filled
};

}
