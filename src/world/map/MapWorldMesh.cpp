/*
 * Turns the loaded scene into one simplified mesh for the maps. Mesh() gathers renderers and box
 * colliders by layer and feeds them to a TileBuilder, which sorts coloured triangles into square
 * tiles and finally joins them with one submesh per tile. Water has to go in before surfaces,
 * since surfaces are tested against the water boxes collected so far. The result is kept in
 * m_Mesh, so later changes to the scene do not show in it.
 */
#include "world/map/MapWorldMesh.h"
#include "engine/physics/Collider.h"
#include "engine/render/MeshRenderer.h"
#include "engine/scene/Layers.h"
#include "engine/scene/Scene.h"

#include <climits>
#include <map>

ENGINE_DESCRIBE(Zt::Map::MapWorldMesh) {
    ENGINE_FIELD(m_ExtraSurfaces);
    ENGINE_FIELD(m_TileSize);
    ENGINE_FIELD(m_BuildingHeightScale);
    ENGINE_FIELD(m_WaterColor);
    ENGINE_FIELD(m_RoofColor);
    ENGINE_FIELD(m_WallColor);
}

namespace Zt::Map {

using engine::Bounds, engine::Color, engine::Ref, engine::Vector3;

namespace {

// This is the cosine of the slope, so faces up to about 72 degrees stay; walls and faces that look
// down fall below it.
constexpr float SteepestSurface = 0.3f; ///< least y of a face's unit normal
constexpr float SmallestBuilding = 12;  ///< square metres; chimneys and roof huts are left out

/// Collects triangles by the tile of their centre.
class TileBuilder {
public:
    // The lower limit of 1 keeps a zero or negative setting from breaking the division in Add.
    explicit TileBuilder(float tileSize) : m_TileSize(std::max(tileSize, 1.0f)) {}

    void AddWater(const Bounds& box, Color color) {
        const float y = box.max.y;
        // Going round in this order makes the cross product point up, the same sense that
        // AddSurface tests for.
        AddQuad({box.min.x, y, box.min.z}, {box.min.x, y, box.max.z}, {box.max.x, y, box.max.z},
                {box.max.x, y, box.min.z}, color);
        m_Waters.push_back(box);
    }

    /// After all water: what lies under it is left out.
    void AddSurface(const engine::MeshData& mesh, const engine::Matrix4& toWorld) {
        // Indices left over after the last full triple are ignored.
        for (size_t start = 0; start + 2 < mesh.indices.size(); start += 3) {
            Triangle triangle;
            for (size_t corner = 0; corner < 3; ++corner) {
                const uint32_t index = mesh.indices[start + corner];
                // A mesh may have fewer colours than positions, or none; such corners get the
                // default colour.
                triangle[corner] = {toWorld.Point(mesh.positions[index]),
                                    index < mesh.colors.size() ? mesh.colors[index] : engine::VertexColor()};
            }
            const Vector3 a = triangle[0].position, b = triangle[1].position, c = triangle[2].position;
            if (Cross(b - a, c - a).Unit().y < SteepestSurface) continue;
            // All three corners must be under water. A shore triangle with one corner above stays
            // whole, so no gap opens along the waterline.
            if (IsSubmerged(a) && IsSubmerged(b) && IsSubmerged(c)) continue;
            Add(triangle);
        }
    }

    void AddBuilding(const engine::BoxCollider& box, float heightScale, Color roof, Color wall) {
        const Vector3 half = box.Size() / 2;
        const auto corner = [&](float x, float z) {
            // The corners are taken in the box's own space and then transformed, so a turned
            // building keeps its turned footprint.
            return box.Sceneling()->PointToWorld(box.Center() + half * Vector3{x, 1, z});
        };
        std::array top{corner(-1, -1), corner(-1, 1), corner(1, 1), corner(1, -1)};
        // The length of the cross product of two adjacent edges is the roof's area: 3 by 4 metres
        // gives 12 and stays, 3 by 3 gives 9 and is left out.
        if (Cross(top[1] - top[0], top[3] - top[0]).Length() < SmallestBuilding) return;
        // The lower of the object's origin and a bottom corner of the box, so the walls reach down
        // to whichever lies deeper.
        const float ground =
            std::min(box.Sceneling()->Position().y, box.Sceneling()->PointToWorld(box.Center() - half).y);
        // Shrinks the height above the ground, not the height above zero: ground 2, top 22 and
        // scale 0.35 give 2 + 0.35 * 20 = 9.
        for (Vector3& point : top) point.y = std::lerp(ground, point.y, heightScale);
        AddQuad(top[0], top[1], top[2], top[3], roof);
        for (size_t side = 0; side < 4; ++side) {
            const Vector3 a = top[side], b = top[(side + 1) % 4];
            // Starting from b makes the wall face away from the block.
            AddQuad(b, a, {a.x, ground, a.z}, {b.x, ground, b.z}, wall);
        }
    }

    engine::MeshData Finish() const {
        engine::MeshData mesh;
        size_t count = 0;
        for (const auto& [tile, vertices] : m_Tiles) count += vertices.size();
        mesh.indices.reserve(count);
        for (const auto& [tile, vertices] : m_Tiles) {
            // Start and length are noted before the tile's indices are appended. Each stored
            // vertex yields one index, even when its position is shared, so the vertex count is
            // also the index count.
            mesh.submeshes.push_back({uint32_t(mesh.indices.size()), uint32_t(vertices.size()), {}});
            std::map<std::array<float, 7>, uint32_t> known; // corners that triangles share are placed once
            for (const Vertex& vertex : vertices) {
                const Vector3 p = vertex.position;
                const Color c = vertex.color;
                // Corners are joined only where position and colour match exactly, so the edge
                // between roof and wall keeps a sharp change of colour. A quad's six corners
                // become four positions. The table starts afresh for each tile, so submeshes share
                // no vertices.
                const auto [entry, isNew] =
                    known.try_emplace({p.x, p.y, p.z, c.r, c.g, c.b, c.a}, uint32_t(mesh.positions.size()));
                mesh.indices.push_back(entry->second);
                if (!isNew) continue;
                mesh.positions.push_back(p);
                mesh.colors.push_back(vertex.color);
            }
        }
        mesh.positions.shrink_to_fit(), mesh.colors.shrink_to_fit();
        mesh.RecomputeBounds();
        return mesh;
    }

private:
    struct Vertex {
        Vector3 position;
        engine::VertexColor color;
    };
    using Triangle = std::array<Vertex, 3>;

    bool IsSubmerged(Vector3 point) const {
        return std::ranges::any_of(m_Waters, [&](const Bounds& water) {
            // The point is lifted to the water's top for the test, so that only the footprint
            // matters and ground far below a thin sheet still counts as submerged.
            return point.y < water.max.y && water.Contains({point.x, water.max.y, point.z});
        });
    }

    void AddQuad(Vector3 a, Vector3 b, Vector3 c, Vector3 d, Color screenColor) {
        const engine::Vector4 light = engine::ToLight(screenColor);
        // The alpha of the configured colour is dropped in favour of 1.
        const Color color{light.x, light.y, light.z, 1};
        Add({{{a, color}, {b, color}, {c, color}}});
        Add({{{a, color}, {c, color}, {d, color}}});
    }

    void Add(const Triangle& triangle) {
        Bounds box;
        for (const Vertex& vertex : triangle) box.Add(vertex.position);
        const Vector3 centre = box.Center() / m_TileSize;
        // Huge triangles share a submesh of their own: they would keep a whole tile from being culled.
        const bool isHuge = box.Size().Flat().Length() > 2 * m_TileSize;
        // floor, not a plain cast, which rounds towards zero: with tiles of 40 metres a centre at
        // x = -20 gives -0.5 and tile -1, where a cast would merge it into tile 0. A triangle 60
        // by 60 metres spans about 85, over the limit of 80, and goes to the shared key, which
        // sorts last.
        const std::pair tile =
            isHuge ? std::pair(INT_MAX, INT_MAX) : std::pair(int(std::floor(centre.x)), int(std::floor(centre.z)));
        m_Tiles[tile].insert(m_Tiles[tile].end(), triangle.begin(), triangle.end());
    }

    float m_TileSize;
    std::vector<Bounds> m_Waters;
    std::map<std::pair<int, int>, std::vector<Vertex>> m_Tiles;
};

}

const engine::Held<engine::Mesh>& MapWorldMesh::Mesh() {
    if (m_Mesh) return m_Mesh;
    const int water = engine::Layers::Find("WaterSurface"), ground = engine::Layers::Find("Ground"),
              climbable = engine::Layers::Find("Climbable");
    engine::List<Ref<engine::MeshRenderer>> renderers;
    engine::List<Ref<engine::BoxCollider>> boxes;
    engine::Scenes::FindAll(renderers);
    engine::Scenes::FindAll(boxes);

    TileBuilder builder(m_TileSize);
    // A pass of its own, so that all water is known before the first surface is tested. World
    // bounds are axis-aligned: a turned sheet is drawn as the rectangle around it.
    for (const auto& renderer : renderers)
        if (renderer->Sceneling()->Layer() == water) builder.AddWater(renderer->WorldBounds(), m_WaterColor);
    for (const auto& renderer : renderers) {
        const Ref<engine::Sceneling> object = renderer->Sceneling();
        if (renderer->SharedMesh() && (object->Layer() == ground || m_ExtraSurfaces.Contains(object)))
            builder.AddSurface(*renderer->SharedMesh(), object->ToWorld());
    }
    for (const auto& box : boxes)
        if (box->Sceneling()->Layer() == climbable && !box->IsTrigger())
            builder.AddBuilding(*box, m_BuildingHeightScale, m_RoofColor, m_WallColor);
    return m_Mesh = engine::NewAsset<engine::Mesh>("World map", builder.Finish());
}

}
