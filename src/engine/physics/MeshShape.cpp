/*
 * Builds Bullet collision shapes from meshes, boxes and height grids, and lets colliders of one
 * mesh at one scale share the costly part. MakeHull and MakeTriangles ask Share, which looks in
 * s_Made and runs HullPoints or Cook only when no living result is there. What they return is a
 * small shape of its own that holds a shared pointer to the common data, so the data outlives each
 * shape that reads it. Boxes and terrain are built directly, without the map.
 */
#include "engine/physics/MeshShape.h"
#include "engine/assets/KeptAssets.h"
#include <BulletCollision/CollisionDispatch/btInternalEdgeUtility.h>
#include <BulletCollision/CollisionShapes/btShapeHull.h>
#include <LinearMath/btConvexHullComputer.h>

namespace engine {
namespace {

/// What was made of one mesh. Meshes that change are made anew.
struct MeshKey {
    // Compared by address alone. Made::IsGone has to weed out entries of dead meshes, or a new
    // mesh at the same address could be given the old one's data.
    const Mesh* mesh;
    uint32_t version;
    std::array<float, 3> scale;
    bool isHull;
    auto operator<=>(const MeshKey&) const = default;
};

constexpr int MostHullPoints = 64;
constexpr float HullMargin = 0.01f; ///< metres that hulls reach beyond their points

struct Made {
    std::weak_ptr<void> shape;
    std::shared_ptr<void> kept; ///< holds it as long as the mesh lives; empty unless assets are kept
    Ref<const Mesh> mesh;
    bool IsGone() const { return shape.expired() || !mesh; }
};
std::map<MeshKey, Made> s_Made;

// T hangs on isHull: the map stores void pointers, so a key must be used with the same T each time
// or the cast gives garbage.
template <class T, class Make>
std::shared_ptr<const T> Share(const Mesh& mesh, Vector3 scale, bool isHull, Make make) {
    const MeshKey key{&mesh, mesh.Version(), {scale.x, scale.y, scale.z}, isHull};
    if (const auto found = s_Made.find(key); found != s_Made.end() && !found->second.IsGone())
        return std::static_pointer_cast<T>(found->second.shape.lock());
    // Runs on a miss only, which keeps lookups cheap and still stops the map from growing with
    // dead entries.
    std::erase_if(s_Made, [](const auto& entry) { return entry.second.IsGone(); });
    std::shared_ptr<T> made = make();
    // Without `kept` the entry is only a weak pointer, and the data goes with the last shape that
    // uses it.
    s_Made[key] = {made, KeepsImmutableAssets() ? made : nullptr, &mesh};
    return made;
}

std::shared_ptr<std::vector<btVector3>> HullPoints(const Mesh& mesh, Vector3 scale) {
    auto points = std::make_shared<std::vector<btVector3>>();
    std::vector<Vector3> scaled;
    // One NaN or infinite position would spoil the whole hull, so such points are left out. If
    // none remain the result is empty, and MakeHull turns that into null.
    for (Vector3 p : mesh.positions)
        if (p.IsFinite()) scaled.push_back(p * scale);
    if (scaled.empty()) return points;
    btConvexHullComputer hull;
    hull.compute(&scaled[0].x, sizeof(Vector3), int(scaled.size()), 0, 0);
    for (int i = 0; i < hull.vertices.size(); ++i) points->push_back(hull.vertices[i]);
    if (points->size() <= MostHullPoints) return points;
    // Above the limit the hull is sampled again in a fixed set of directions, which gives a
    // coarser hull with fewer points.
    btConvexHullShape whole(&(*points)[0].x(), int(points->size()), sizeof(btVector3));
    btShapeHull fewer(&whole);
    // Three points or fewer enclose no volume; then the full set stays, even though it is over the
    // limit.
    if (fewer.buildHull(0) && fewer.numVertices() > 3)
        points->assign(fewer.getVertexPointer(), fewer.getVertexPointer() + fewer.numVertices());
    return points;
}

/// Contacts near an inner edge count as lying on the flat, which all of a strip that is thinner than "near" would do: a
/// kerb's wall would push back whatever rolls against its top.
void ForgetSeamsOfThinBorders(const Triangles& mesh) {
    for (int i = 0; i + 2 < int(mesh.indices.size()); i += 3) {
        // Bullet numbers the triangles of a single index array from 0, so the position in
        // `indices` divided by three is the key.
        const btHashInt key(i / 3);
        const btTriangleInfo* info = mesh.edges->find(key);
        // An edge without a neighbour keeps its initial angle of a full turn, so a largest angle
        // below that means no border.
        if (!info || std::max({info->m_edgeV0V1Angle, info->m_edgeV1V2Angle, info->m_edgeV2V0Angle}) < SIMD_2_PI)
            continue; // inner edges all round
        const Vector3 a = mesh.points[mesh.indices[i]], b = mesh.points[mesh.indices[i + 1]],
                      c = mesh.points[mesh.indices[i + 2]];
        const float longest = std::max({Distance(a, b), Distance(b, c), Distance(c, a)});
        // The cross product's length is longest side times height, so this compares the height.
        // Legs of 4 m and 0.05 m give 0.2 / 4.0003, about 0.05 m. Without its entry a triangle
        // keeps its contact normals as they are.
        if (Cross(b - a, c - a).Length() / longest < mesh.edges->m_edgeDistanceThreshold) mesh.edges->remove(key);
    }
}

std::shared_ptr<Triangles> Cook(const Mesh& mesh, Vector3 scale) {
    auto made = std::make_shared<Triangles>();
    made->uvs = mesh.uvs;
    made->points.reserve(mesh.positions.size());
    made->indices.reserve(mesh.indices.size());
    // Points are copied one for one, even unused ones, so that indices and texture coordinates
    // still fit them.
    for (Vector3 p : mesh.positions) made->points.push_back(p * scale);
    // An odd number of negative factors turns the winding round: (-1, 1, 1) gives -1 and needs the
    // swap below, (-1, -1, 1) gives 1 and does not. Rays and sweeps tell front from back by the
    // winding.
    const bool isMirrored = scale.x * scale.y * scale.z < 0;
    for (size_t i = 0; i + 2 < mesh.indices.size(); i += 3) {
        uint32_t a = mesh.indices[i], b = mesh.indices[i + 1], c = mesh.indices[i + 2];
        if (std::max({a, b, c}) >= made->points.size()) continue;
        const Vector3 area = Cross(made->points[b] - made->points[a], made->points[c] - made->points[a]);
        // The squared length is compared: legs of 1 mm and 0.05 mm give 5e-8, squared 2.5e-15, and
        // are dropped. Answer later divides by this value.
        if (!area.IsFinite() || area.LengthSquared() < 1e-14f) continue; // nothing to touch
        if (isMirrored) std::swap(b, c);
        // Dropped triangles leave no hole, so triangle numbers from Bullet count in this list and
        // not in the mesh's.
        made->indices.insert(made->indices.end(), {int(a), int(b), int(c)});
    }
    if (made->indices.empty()) return made;
    // Bullet keeps pointers into both vectors, so neither may change size from here on.
    made->source = std::make_unique<btTriangleIndexVertexArray>(int(made->indices.size() / 3), made->indices.data(),
                                                                int(3 * sizeof(int)), int(made->points.size()),
                                                                &made->points[0].x, int(sizeof(Vector3)));
    made->shape = std::make_unique<btBvhTriangleMeshShape>(made->source.get(), true);
    made->edges = std::make_unique<btTriangleInfoMap>();
    btGenerateInternalEdgeInfo(made->shape.get(), made->edges.get());
    ForgetSeamsOfThinBorders(*made);
    return made;
}

}

std::unique_ptr<btCollisionShape> MakeHull(const Mesh& mesh, Vector3 scale) {
    auto points = Share<std::vector<btVector3>>(mesh, scale, true, [&] { return HullPoints(mesh, scale); });
    // HullShape's constructor takes the address of the first point, so an empty list must not
    // reach it.
    if (points->empty()) return nullptr;
    auto shape = std::make_unique<HullShape>(std::move(points));
    shape->setMargin(HullMargin);
    return shape;
}

std::unique_ptr<btCollisionShape> MakeBevelledBox(const btVector3& half, Vector2 bevel) {
    // The margin is added again on the outside. Half sizes of 0.5 with a bevel of 0.1 give 0.49
    // and 0.39 here, and the finished box still reaches 0.5.
    btVector3 most = half - btVector3(HullMargin, HullMargin, HullMargin);
    most.setMax({0, 0, 0});
    const float x = std::max(most.x() - bevel.x, 0.0f), z = std::max(most.z() - bevel.y, 0.0f);
    auto shape = std::make_unique<btConvexHullShape>();
    for (const float right : {-1.0f, 1.0f})
        for (const float up : {-1.0f, 1.0f})
            for (const float forward : {-1.0f, 1.0f}) {
                // Two points for each of the eight corners, one drawn in along x and one along z.
                // `false` puts off the bounding box, which is worked out once after the last
                // point.
                shape->addPoint({right * x, up * most.y(), forward * most.z()}, false);
                shape->addPoint({right * most.x(), up * most.y(), forward * z}, false);
            }
    shape->setMargin(HullMargin);
    shape->recalcLocalAabb();
    return shape;
}

std::unique_ptr<btCollisionShape> MakeTriangles(const Mesh& mesh, Vector3 scale) {
    auto triangles = Share<Triangles>(mesh, scale, false, [&] { return Cook(mesh, scale); });
    if (!triangles->shape) return nullptr;
    auto shape = std::make_unique<TriangleShape>(std::move(triangles));
    shape->setMargin(0);
    return shape;
}

// The base class is built first and keeps the pointer to the heights without copying them. Moving
// the vector afterwards hands on the same buffer; a copy would leave the base with a dead pointer.
// Bullet centres the grid, hence `middle`: 5 columns 2 m apart give (5 - 1) * 2 / 2 = 4.
TerrainShape::TerrainShape(int columns, int rows, Vector3 spacing, std::vector<float> taken, float low, float high)
    : btHeightfieldTerrainShape(columns, rows, taken.data(), low, high, 1, false),
      heights(std::move(taken)),
      middle(ToMiddle(columns, spacing.x), (low + high) / 2 * spacing.y, ToMiddle(rows, spacing.z)) {
    setLocalScaling({spacing.x, spacing.y, spacing.z});
    buildAccelerator();
}

std::unique_ptr<btCollisionShape> MakeTerrain(int columns, int rows, Vector3 spacing, std::span<const float> heights) {
    // Needs at least one height, since minmax has no answer for an empty range.
    const auto [low, high] = std::ranges::minmax(heights);
    return std::make_unique<TerrainShape>(columns, rows, spacing, std::vector(heights.begin(), heights.end()), low,
                                          high);
}

}
