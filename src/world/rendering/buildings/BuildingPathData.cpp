/*
 * Lists the authored fields of the path types for the engine and sums the height of a segment.
 * Corners, normals, inside points and chunks are absent from the lists, as generation computes
 * them.
 */
#include "world/rendering/buildings/BuildingPathData.h"

ENGINE_DESCRIBE(Zt::BuildingGeneratorSystem::BuildingPathSegmentLevel) {
    ENGINE_FIELD(floors);
    ENGINE_FIELD(frontID);
    ENGINE_FIELD(backID);
    ENGINE_FIELD(leftID);
    ENGINE_FIELD(rightID);
}
ENGINE_DESCRIBE(Zt::BuildingGeneratorSystem::BuildingPathSegment) {
    ENGINE_FIELD(roofID);
    ENGINE_FIELD(roofHeight);
    ENGINE_FIELD(baseID);
    ENGINE_FIELD(customHeight);
    ENGINE_FIELD(baseHeight);
    ENGINE_FIELD(levels);
    ENGINE_FIELD(isMissing);
}
ENGINE_DESCRIBE(Zt::BuildingGeneratorSystem::BuildingGeneratorSegmentDataform) {
    ENGINE_FIELD(roofID);
    ENGINE_FIELD(roofHeight);
    ENGINE_FIELD(data);
}
ENGINE_DESCRIBE(Zt::BuildingGeneratorSystem::BuildingGeneratorPathData) {
    ENGINE_FIELD(closed);
    ENGINE_FIELD(width);
    ENGINE_FIELD(frontPoints);
    ENGINE_FIELD(segments);
    ENGINE_FIELD(data);
}

namespace Zt::BuildingGeneratorSystem {

// The front type alone sets a level's floor height, so 3 floors of 4 m and 2 of 3 m give 18 m.
// Needs the path's data and, for each level, a front type known to it.
float BuildingPathSegment::Height(const BuildingGeneratorPathData& path) const {
    if (isMissing) return 0;
    float sum = 0;
    for (const BuildingPathSegmentLevel& level : levels)
        sum +=
            float(level.floors) * path.data->GetInstance(ChunkInstanceDataform::IdOf(level.frontID))->data.floorHeight;
    return sum;
}

}
