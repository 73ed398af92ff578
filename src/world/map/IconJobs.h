#pragma once
#include "world/map/MapRayTraceStructure.h"
#include "world/map/MapUtility.h"

namespace Zt::Map {

/// How each slot of the registry is drawn in this frame.
struct IconsBatch {
    enum Visibility : int32_t { Hidden, Icon, Edge };
    std::vector<Visibility> visibility;
    std::vector<engine::Matrix4> mtx;
};

/// Instance matrices by kind id. The lists are emptied each frame and keep their memory.
struct IconBatches {
    void Clear();
    std::map<int, std::vector<engine::Matrix4>> batchMap;
};

/// Copies the poses of the followed objects into the registry's records. Scene objects are main thread only, so this
/// is no job; no icon job may be running.
void GatherIcons();

/// Places one slot's icon, and decides whether it is drawn on the map, at its edge, or not at all.
struct PrepareAllIconsJob {
    void Execute(int slot) const;

    IconsBatch* batch = nullptr;
    const MapRayTraceStructure* rts = nullptr;
    engine::Matrix4 view; ///< projection times view
    engine::Quaternion baseRot;
    float scaling = 1;
    engine::Vector3 camPos;
    engine::Bounds edgeBounds; ///< in projected units
    float edgeDistance = 1, edgeIconScale = 1, aspectRatio = 1;
};

/// Sorts the slots' matrices by kind.
struct GatherAllBatchIconsJob {
    void operator()() const;

    const IconsBatch* batch;
    IconBatches *batches, *edgeBatches;
};

}
