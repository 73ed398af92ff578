#pragma once
// Shapes that share what is expensive to make. Only the sources of this folder include it.
#include <btBulletCollisionCommon.h>
#include <BulletCollision/CollisionShapes/btHeightfieldTerrainShape.h>
#include <BulletCollision/CollisionShapes/btTriangleInfoMap.h>
#include "engine/render/Mesh.h"

namespace engine {

/// The triangles of one mesh at one scale, used by all colliders that show it.
struct Triangles {
    std::vector<Vector3> points;
    std::vector<int> indices;
    std::vector<Vector2> uvs; ///< may be empty
    std::unique_ptr<btTriangleIndexVertexArray> source;
    std::unique_ptr<btBvhTriangleMeshShape> shape;
    std::unique_ptr<btTriangleInfoMap> edges; ///< so that nothing stumbles over the seams between flat triangles
};

struct TriangleShape final : btScaledBvhTriangleMeshShape {
    explicit TriangleShape(std::shared_ptr<const Triangles> triangles)
        : btScaledBvhTriangleMeshShape(triangles->shape.get(), btVector3(1, 1, 1)), triangles(std::move(triangles)) {}
    std::shared_ptr<const Triangles> triangles;
};

/// Heights with the first one at the shape's origin.
struct TerrainShape final : btHeightfieldTerrainShape {
    TerrainShape(int columns, int rows, Vector3 spacing, std::vector<float> heights, float low, float high);
    std::vector<float> heights;
    btVector3 middle; ///< of the grid, where the solver has its origin

private:
    static float ToMiddle(int count, float spacing) { return (count - 1) * spacing / 2; }
};

// Nothing when the mesh has nothing to touch.
std::unique_ptr<btCollisionShape> MakeHull(const Mesh& mesh, Vector3 scale);
std::unique_ptr<btCollisionShape> MakeTriangles(const Mesh& mesh, Vector3 scale);
std::unique_ptr<btCollisionShape> MakeTerrain(int columns, int rows, Vector3 spacing, std::span<const float> heights);

}
