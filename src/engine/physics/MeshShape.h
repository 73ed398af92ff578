#pragma once
// Collision shapes that share expensive data. Internal to this folder.
#include "engine/render/Mesh.h"
#include <BulletCollision/CollisionShapes/btHeightfieldTerrainShape.h>
#include <BulletCollision/CollisionShapes/btTriangleInfoMap.h>
#include <btBulletCollisionCommon.h>

namespace engine {

/// The triangles of one mesh at one scale, shared by all colliders that use it.
struct Triangles {
    std::vector<Vector3> points;
    std::vector<int> indices;
    std::vector<Vector2> uvs; ///< may be empty
    std::unique_ptr<btTriangleIndexVertexArray> source;
    std::unique_ptr<btBvhTriangleMeshShape> shape;
    std::unique_ptr<btTriangleInfoMap>
        edges; ///< internal edge data, against ghost collisions at the seams of coplanar triangles
};

struct TriangleShape final : btScaledBvhTriangleMeshShape {
    explicit TriangleShape(std::shared_ptr<const Triangles> triangles)
        : btScaledBvhTriangleMeshShape(triangles->shape.get(), btVector3(1, 1, 1)), triangles(std::move(triangles)) {}
    std::shared_ptr<const Triangles> triangles;
};

/// Keeps the hull's points for the next collider of the same mesh.
struct HullShape final : btConvexHullShape {
    explicit HullShape(std::shared_ptr<const std::vector<btVector3>> points)
        : btConvexHullShape(&points->front().x(), int(points->size()), int(sizeof(btVector3))),
          points(std::move(points)) {}
    std::shared_ptr<const std::vector<btVector3>> points;
};

/// Heights with the first one at the shape's origin.
struct TerrainShape final : btHeightfieldTerrainShape {
    TerrainShape(int columns, int rows, Vector3 spacing, std::vector<float> heights, float low, float high);
    std::vector<float> heights;
    btVector3 middle; ///< of the grid, where the solver has its origin

private:
    static float ToMiddle(int count, float spacing) { return (count - 1) * spacing / 2; }
};

// Null for a degenerate mesh.
std::unique_ptr<btCollisionShape> MakeHull(const Mesh& mesh, Vector3 scale);
/// The bevel is cut off its upright edges, along x and z.
std::unique_ptr<btCollisionShape> MakeBevelledBox(const btVector3& half, Vector2 bevel);
std::unique_ptr<btCollisionShape> MakeTriangles(const Mesh& mesh, Vector3 scale);
std::unique_ptr<btCollisionShape> MakeTerrain(int columns, int rows, Vector3 spacing, std::span<const float> heights);

}
