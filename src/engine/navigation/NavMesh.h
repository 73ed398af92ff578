#pragma once
#include "engine/assets/Asset.h"
#include "engine/math/Shapes.h"
#include "engine/scene/Runlet.h"

namespace engine {

struct AssetLoader;
struct NavGeometry;
struct NavTile;

/// Where one agent type can walk: built from ground and walls, at run time or ahead of it.
class NavMesh final : public Asset {
    ENGINE_TYPE(NavMesh)
public:
    NavMesh() = default;
    explicit NavMesh(int agentType) : m_AgentType(agentType) {}
    int AgentType() const { return m_AgentType; }

    /// Builds all tiles that the box touches, inside the call, and walkable only within it; other tiles stay. A tile
    /// whose ground is the same costs next to nothing, so a mesh can grow by boxes that hold the earlier ones.
    void Build(const NavGeometry& geometry, const Bounds& box);
    /// The same beside the game; until the returned wait is over, everybody walks on the old one.
    Wait BuildAsync(NavGeometry geometry, const Bounds& box);
    bool IsBuilding() const;

    /// One file for content; reading a damaged one raises an error.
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
