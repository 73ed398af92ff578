/*
 * Builds a building's geometry from its polyline: a footprint offset to the left, quads for walls,
 * roof and base, and from these results a collision mesh and shadow boxes. GenerateChunks fixes
 * the order: inside points, base heights, then corners and total heights, which the edge walls and
 * roofs read. Quads are appended to the path's batches, keyed by mesh. GenerateColliderMesh and
 * GenerateStaticShadowBoxes read what it leaves in the path and so must come after it.
 */
#include "world/rendering/buildings/BuildingGeneratorUtility.h"

namespace Zt::BuildingGeneratorSystem::BuildingGeneratorUtility {

using engine::Vector2, engine::Vector3;

namespace {

// About 8 degrees. A gentler turn keeps the plain offset point, since nearly parallel lines meet
// at a poorly defined spot.
constexpr double StraightCorner = 0.99; ///< cosine above which a corner is not mitred

Vector3 AtHeight(Vector3 point, float y) { return {point.x, y, point.z}; }
Vector3 LeftOf(Vector3 direction) { return {-direction.z, 0, direction.x}; }

int UsedSegments(const BuildingGeneratorPathData& path) { return path.frontPoints.Count() - !path.closed; }

// Null for a gap and for an index past the list, so both count as nothing standing there.
BuildingPathSegment* SegmentAt(BuildingGeneratorPathData& path, int index) {
    return index < path.segments.Count() && !path.segments[index].isMissing ? &path.segments[index] : nullptr;
}

// A segment stands level on the higher of its two ends: front points at 3 m and 5 m give a base of
// 5 m.
void TakeBaseFromPoints(BuildingGeneratorPathData& path, int index) {
    const auto& front = path.frontPoints;
    if (BuildingPathSegment* segment = SegmentAt(path, index); segment && !segment->customHeight)
        segment->baseHeight = std::max(front[index].y, front[(index + 1) % front.Count()].y);
}

// Corners are ordered lower start, lower end, upper start, upper end. The indirection is added
// under the same batch key and in the same order as the chunk.
void Emit(BuildingGeneratorPathData& path, const std::array<Vector3, 4>& corners, Vector3 normal, InstanceID type,
          MeshID batch, NativeChunkPathIndirection indirection, Side side) {
    path.Batches.Add(batch.id,
                     {corners[0], corners[1], corners[2], corners[3], normal, normal, normal, normal, -1, -1, type});
    indirection.sideID = int32_t(side);
    path.Indirection.Add(batch.id, indirection);
}

/// Calls `visit(level, height below it, its index)` from the bottom up, with the level's height filled in.
template <class Visit>
void ForEachLevel(std::span<const BuildingPathSegmentLevel> levels, Visit visit) {
    float below = 0;
    for (int index = 0; BuildingPathSegmentLevel level : levels) {
        // The loop variable is a copy, so the authored level stays unchanged. Levels of 8 m and 6
        // m are visited with 0 m and 8 m below them.
        level.height = level.Height();
        visit(level, below, index++);
        below += level.height;
    }
}

EdgeNeighbour NeighbourAt(BuildingGeneratorPathData& path, int index, NativeChunkPathIndirection source) {
    const BuildingPathSegment* segment = SegmentAt(path, index);
    // The default top of minus infinity makes a gap lower than anything that stands.
    if (!segment) return {.indirection = source.WithSegmentID(index)};
    return {segment->levels.Span(), segment->baseHeight, segment->baseHeight + segment->height,
            source.WithSegmentID(index)};
}

}

// The first term is the foot of q on the first line; the second slides it along r to the crossing,
// which relies on r having unit length. With p (0,0), r (1,0), q (5,3) and s (1,1) the foot is at
// 5, the correction is 3 and the result is (2,0). Parallel lines give nothing.
std::optional<Vector2> IntersectLines(Vector2 p, Vector2 r, Vector2 q, Vector2 s) {
    const float cross = r.x * s.y - r.y * s.x;
    if (cross == 0) return std::nullopt;
    const Vector2 way = q - p;
    return p + r * (Dot(way, r) - (way.y * r.x - way.x * r.y) * Dot(r, s) / cross);
}

// Offsets the segments by the width, then moves each real corner to where its two offset lines
// meet. With width 20 and front points (0,0), (30,0), (30,30) in x and z, the middle point is
// first (10,0), from the second segment, and then becomes (10,20).
void CalculateInsidePoints(BuildingGeneratorPathData& path, int count) {
    const auto& front = path.frontPoints;
    auto& inside = path.insidePoints = engine::List<Vector3>(count);
    engine::List<Vector3> directions(count);
    for (int i = 0; i < count - !path.closed; ++i) {
        const int next = (i + 1) % count;
        directions[i] = (front[next] - front[i]).Flat().Unit();
        const Vector3 offset = LeftOf(directions[i]) * path.width;
        inside[i] = front[i] + offset;
        // In a closed path the last segment must leave point 0 on the first segment's line,
        // because the mitre of that corner still needs it there.
        if (next != 0) inside[next] = front[next] + offset;
    }
    for (int i = 0; i < (path.closed ? count : count - 2); ++i) {
        const int next = (i + 1) % count;
        const Vector3 a = directions[i], b = directions[next];
        if (double(Dot(a, b)) >= StraightCorner) continue;
        if (const auto corner =
                IntersectLines({inside[i].x, inside[i].z}, {a.x, a.z}, {inside[next].x, inside[next].z}, {b.x, b.z}))
            inside[next] = {corner->x, inside[next].y, corner->y};
    }
}

void PrepareSegments(BuildingGeneratorPathData& path) {
    // Emit appends, so a new generation has to start from empty batches.
    path.Batches = ChunkBatches::Create();
    if (path.isEditing) path.Indirection = BuildingBatches<NativeChunkPathIndirection>::Create();
    for (int i = 0; i < path.frontPoints.Count(); ++i) TakeBaseFromPoints(path, i);
}

void PrecalculateSegments(BuildingGeneratorPathData& path) {
    const auto &front = path.frontPoints, &inside = path.insidePoints;
    for (int i = 0; i < UsedSegments(path); ++i) {
        BuildingPathSegment* segment = SegmentAt(path, i);
        if (!segment) continue;
        TakeBaseFromPoints(path, i);
        const int next = (i + 1) % front.Count();
        segment->points = {front[i], front[next], inside[i], inside[next]};
        for (Vector3& point : segment->points) point.y = segment->baseHeight;
        segment->normals = {(front[i] - inside[i]).Flat().Unit(), (front[next] - inside[next]).Flat().Unit()};
        segment->CalculateHeight(path);
    }
}

void GenerateWallPart(BuildingGeneratorPathData& path, const BuildingPathSegmentLevel& level, Vector3 p0, Vector3 p1,
                      float startHeight, float baseHeight, float baseOffset, Side side,
                      NativeChunkPathIndirection indirection) {
    // The offset raises only the lower edge, which cuts the wall from below instead of lifting it.
    const float bottom = baseHeight + startHeight + baseOffset, top = baseHeight + startHeight + level.height;
    // The normal points to the right of the way from p0 to p1, so callers choose the facing by the
    // order of the two points.
    Emit(path, {AtHeight(p0, bottom), AtHeight(p1, bottom), AtHeight(p0, top), AtHeight(p1, top)},
         LeftOf((p0 - p1).Flat().Unit()), level.IdFromSide(side), level.MeshIdFromSide(side), indirection, side);
}

void GenerateRoof(BuildingGeneratorPathData& path, const std::array<Vector3, 4>& corners, float height, InstanceID type,
                  MeshID batch, NativeChunkPathIndirection indirection) {
    const auto& [p0, p1, p2, p3] = corners;
    const Vector3 backwards = (p0 - p1).Unit(), up = Cross(backwards, (p2 - p0).Unit());
    // Half the mean of the shorter pair of opposite sides, which keeps the ridge ends from
    // crossing: 30 by 20 m gives an inset of 10 m and a 10 m ridge, 20 by 20 m a single peak.
    const float inset = 0.25f * std::min(Distance(p1, p0) + Distance(p3, p2), Distance(p2, p0) + Distance(p3, p1));
    const Vector3 r0 = (p0 + p2) / 2 + up * height - backwards * inset;
    const Vector3 r1 = (p1 + p3) / 2 + up * height + backwards * inset;
    // The two end slopes repeat a ridge point and so become triangles.
    const std::array<Vector3, 4> slopes[] = {{p0, p1, r0, r1}, {p3, p2, r1, r0}, {p2, p0, r0, r0}, {p1, p3, r1, r1}};
    for (const auto& slope : slopes) Emit(path, slope, up, type, batch, indirection, Side::Top);
}

void GenerateSegment(BuildingGeneratorPathData& path, const BuildingPathSegment& segment, float baseHeight,
                     NativeChunkPathIndirection indirection) {
    const auto& p = segment.points;
    if (const auto& base = segment.baseID)
        Emit(path, {p[2], p[3], p[0], p[1]}, Vector3::Down, base->data.TypeID, base->BatchID(),
             indirection.WithLevelID(0), Side::Bottom);
    if (const auto& roof = segment.roofID) {
        auto eaves = p;
        for (Vector3& corner : eaves) corner.y += segment.height;
        GenerateRoof(path, eaves, segment.roofHeight, roof->data.TypeID, roof->BatchID(), indirection.WithLevelID(0));
    }
    ForEachLevel(segment.levels.Span(), [&](const auto& level, float below, int index) {
        GenerateWallPart(path, level, p[0], p[1], below, baseHeight, 0, Side::Front, indirection.WithLevelID(index));
        // The back runs from end to start, which turns its normal away from the front.
        GenerateWallPart(path, level, p[3], p[2], below, baseHeight, 0, Side::Back, indirection.WithLevelID(index));
    });
}

void GenerateSegmentEdge(BuildingGeneratorPathData& path, const EdgeNeighbour& ending, const EdgeNeighbour& starting,
                         Vector3 front, Vector3 inside) {
    // Equal tops need no wall, which also covers two gaps in a row, both at minus infinity.
    if (ending.top == starting.top) return;
    const bool isRight = ending.top > starting.top;
    const EdgeNeighbour& taller = isRight ? ending : starting;
    const float low = std::min(ending.top, starting.top);
    ForEachLevel(taller.levels, [&](const auto& level, float below, int index) {
        // How much of this level the lower neighbour covers. With two levels of 6 m on base 0
        // beside a top of 7 m, the first is covered by 6 m and shrinks to no height, the second by
        // 1 m and spans 7 to 12 m. Beside a gap nothing is covered.
        const float hidden = std::min(std::max(low - taller.baseHeight - below, 0.0f), level.height);
        GenerateWallPart(path, level, isRight ? front : inside, isRight ? inside : front, below, taller.baseHeight,
                         hidden, isRight ? Side::Right : Side::Left, taller.indirection.WithLevelID(index));
    });
}

bool GenerateChunks(BuildingGeneratorPathData& path, int32_t objectID) {
    const int count = path.frontPoints.Count();
    if (path.segments.Count() < 2 || count < 2 || !path.data) return false;
    CalculateInsidePoints(path, count);
    PrepareSegments(path);
    PrecalculateSegments(path);

    const auto neighbour = [&](int index) { return NeighbourAt(path, index, {objectID}); };
    const auto edge = [&](const EdgeNeighbour& ending, const EdgeNeighbour& starting, int point) {
        GenerateSegmentEdge(path, ending, starting, path.frontPoints[point], path.insidePoints[point]);
    };
    if (!path.closed) { // an end cap is the edge towards a gap
        edge({}, neighbour(0), 0);
        edge(neighbour(count - 2), {}, count - 1);
    }
    for (int i = 0; i < UsedSegments(path); ++i) {
        const int next = (i + 1) % count;
        // The last point of an open path already has its cap. With four points the joints are 1
        // and 2.
        if (path.closed || next != count - 1) edge(neighbour(i), neighbour(next), next);
        if (const BuildingPathSegment* segment = SegmentAt(path, i))
            GenerateSegment(path, *segment, segment->baseHeight, {objectID, i});
    }
    return true;
}

void GenerateColliderMesh(const BuildingGeneratorPathData& path, engine::Held<engine::Mesh>& slot) {
    if (!slot) slot = engine::NewAsset<engine::Mesh>("building_generated_collider");
    engine::MeshData& mesh = *slot;
    mesh = {};
    for (const auto& [batch, chunks] : path.Batches.Map())
        for (const NativeChunk& chunk : chunks) {
            const auto& source = path.data->GetInstance(chunk.instanceID)->mesh->data.meshCollider;
            if (!source) continue;
            const auto vertexBase = uint32_t(mesh.positions.size());
            for (const Vector3 position : source->positions)
                mesh.positions.push_back(TransformInstancePosition(position, chunk));
            const engine::Mesh::Submesh& part = source->submeshes.at(0);
            // Indices are rebased onto the vertices appended so far: after a chunk of four
            // vertices, index 2 becomes 6.
            for (const uint32_t index : std::span(source->indices).subspan(part.firstIndex, part.indexCount))
                mesh.indices.push_back(vertexBase + index);
        }
    mesh.submeshes.push_back({0, uint32_t(mesh.indices.size())});
    mesh.RecomputeBounds();
    slot->Changed();
}

std::vector<StaticShadowBox> GenerateStaticShadowBoxes(const BuildingGeneratorPathData& path) {
    std::vector<StaticShadowBox> boxes;
    for (int i = 0; i < path.segments.Count() - !path.closed; ++i) {
        const BuildingPathSegment& segment = path.segments[i];
        if (segment.isMissing || segment.levels.IsEmpty()) continue;
        const Vector3 origin = segment.points[0];
        const auto rotation = engine::Quaternion::Look((segment.points[1] - origin).Unit());
        auto local = segment.points;
        for (Vector3& point : local) point = rotation.Inverse() * (point - origin);
        const auto& [a, b, c, d] = local;
        // Takes the later start and the earlier end along the wall, so the box stays within mitred
        // ends: a front from 0 to 30 m and an inside from 0 to 10 m give 0 to 10 m. Across the
        // wall the same max and min yield a negative width, hence the abs below.
        const Vector3 from{std::max(a.x, c.x), a.y, std::max(a.z, c.z)};
        const Vector3 to{std::min(b.x, d.x), a.y + segment.height, std::min(b.z, d.z)};
        boxes.push_back({origin + rotation * ((from + to) / 2),
                         {std::abs(to.x - from.x), std::abs(to.y - from.y), std::abs(to.z - from.z)},
                         rotation});
    }
    return boxes;
}

}
