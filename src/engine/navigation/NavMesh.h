#pragma once
#include "engine/assets/Asset.h"
#include "engine/math/Shapes.h"
#include "engine/scene/Runlet.h"

namespace engine {

struct AssetLoader;
struct NavGeometry;
struct NavTile;

/// The navigation mesh of one agent type, built at run time or baked.
class NavMesh final : public Asset {
    ENGINE_TYPE(NavMesh)
public:
    NavMesh() = default;
    explicit NavMesh(int agentType) : m_AgentType(agentType) {}
    int AgentType() const { return m_AgentType; }

    /// Synchronously builds all tiles that the box touches, clipped to the box; other tiles stay. Tiles with unchanged
    /// geometry are reused, so a mesh can grow cheaply by ever larger boxes.
    void Build(const NavGeometry& geometry, const Bounds& box);
    /// The same in the background; agents use the old mesh until the returned wait ends.
    Wait BuildAsync(NavGeometry geometry, const Bounds& box);

    /// Keeps how the present obstacles carve it, so that a scene that begins with them need not.
    void CarveObstacles();

    /// The middles of the tiles that would come out differently today.
    List<Vector3> ChangedTiles(const NavGeometry& geometry, const Bounds& box) const;

    /// One file for content; reading a damaged one throws.
    void Save(const std::filesystem::path& path) const;
    static Held<NavMesh> Read(const std::filesystem::path& path);

private:
    friend class Navigation;
    friend class NavWorld;
    using Tiles = std::vector<std::shared_ptr<const NavTile>>;
    struct Job;
    static const AssetLoader s_Loader;
    void Replace(const Bounds& box, Tiles tiles);

    int m_AgentType = 0;
    Tiles m_Tiles;
    std::shared_ptr<Job> m_Job;
};

}
