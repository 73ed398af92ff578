/*
 * Carries icons from scene objects to lists of instance matrices by kind. GatherIcons copies
 * changed poses into the shared slot records, PrepareAllIconsJob places each slot and marks it
 * hidden, icon or edge, and GatherAllBatchIconsJob appends the visible matrices to the list of
 * their kind. The steps must run in this order, since each reads what the one before wrote, and a
 * slot number means the same icon in all the arrays.
 */
#include "world/map/IconJobs.h"
#include "world/map/MapRenderingUtility.h"

namespace Zt::Map {

using engine::Vector3;

constexpr float SnapDistance = 1'000'000; ///< metres
constexpr float ShortestMove = 0.1f;      ///< metres; shorter moves give no direction of travel

void IconBatches::Clear() {
    for (auto& [kind, matrices] : batchMap) matrices.clear();
}

void GatherIcons() {
    for (size_t slot = 0; slot < MapUtility::RefArray().size(); ++slot) {
        const engine::Ref<engine::Sceneling>& object = MapUtility::RefArray()[slot];
        IconTransform& icon = MapUtility::RefArrayTransforms()[slot];
        if (!object) {
            icon = {};
            continue;
        }
        const Vector3 position = object->Position(), moved = position - icon.position;
        const engine::Quaternion rotation = object->Rotation();
        // An unchanged pose leaves the record alone, so a placed icon keeps its final position and
        // is not cast onto the map again.
        if (position == icon.position && rotation == icon.rotation) continue;
        // A move of 0.05 metres takes the object's forward as direction, a move of 3 metres the
        // direction of the move itself.
        icon = {IconTransform::Moved,
                position,
                rotation,
                {},
                moved.Length() <= ShortestMove ? rotation * Vector3::Forward : moved.Unit()};
    }
}

void PrepareAllIconsJob::Execute(int slot) const {
    namespace Utility = MapRenderingUtility;
    IconTransform& icon = MapUtility::RefArrayTransforms()[slot];
    batch->visibility[slot] = IconsBatch::Hidden;
    if (icon.found == IconTransform::Empty) return;
    const MapIconTransformData& kind = MapUtility::NativeData().at(MapUtility::RefIndices()[slot]);
    // The records are shared between renderers, so the first job after a move does the cast and
    // later ones reuse finalPosition.
    if (icon.found == IconTransform::Moved) {
        icon.found = IconTransform::Placed;
        icon.finalPosition = icon.position + kind.offset;
        if (kind.mapSnapping)
            if (const auto hit = rts->RayTrace(icon.finalPosition, Vector3::Down, SnapDistance))
                icon.finalPosition = hit->XYZ();
    }

    if (Utility::CheckIfOnScreenVorn(view, icon.finalPosition, 1)) {
        batch->mtx[slot] = Utility::IconMatrix(icon.finalPosition, icon, baseRot, kind, scaling);
        batch->visibility[slot] = IconsBatch::Icon;
        return;
    }
    if (!kind.edgeIconEnabled) return;
    const Vector3 inFront =
        Utility::WorldToScreenPointProjected(baseRot * Vector3::Forward, camPos, icon.finalPosition);
    const auto [isInside, projected] = Utility::CheckIfOnScreenPos(view, inFront, {edgeDistance, edgeDistance});
    // Off the screen by the first test but inside the edge bounds: the slot stays hidden.
    if (isInside) return;
    batch->mtx[slot] = Utility::EdgeIconMatrix(projected, kind, edgeBounds, edgeIconScale, aspectRatio);
    batch->visibility[slot] = IconsBatch::Edge;
}

void GatherAllBatchIconsJob::operator()() const {
    // One thread walks the slots after they have been placed, so appending to the lists needs no
    // lock.
    for (size_t slot = 0; slot < batch->visibility.size(); ++slot) {
        if (batch->visibility[slot] == IconsBatch::Hidden) continue;
        IconBatches& into = batch->visibility[slot] == IconsBatch::Icon ? *batches : *edgeBatches;
        into.batchMap[MapUtility::RefIndices()[slot]].push_back(batch->mtx[slot]);
    }
}

}
