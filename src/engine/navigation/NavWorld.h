#pragma once
#include "engine/core/Jobs.h"
#include "engine/navigation/Navigation.h"
#include "engine/navigation/Tiles.h"
#include <recastnavigation/DetourNavMesh.h>
#include <recastnavigation/DetourNavMeshQuery.h>

namespace engine {

class NavCrowd;

/// All active tiles of one agent type, with obstacles carved out.
class NavWorld {
public:
    explicit NavWorld(int agentType);
    ~NavWorld();

    /// The world of an agent type, up to date.
    static NavWorld& Of(int agentType);
    static std::vector<std::unique_ptr<NavWorld>>& All();
    /// A mesh was added, removed or rebuilt: the tiles are synchronized before the next query.
    static void MeshChanged();
    /// Background tasks, each polled once a frame.
    static std::vector<std::function<bool()>>& Work();
    static void SetCut(int id, const NavCut* cut);
    static void Update(bool waits);

    struct Place {
        dtPolyRef polygon = 0;
        Vector3 position;
        float distance = std::numeric_limits<float>::infinity();
    };
    Place Nearest(Vector3 position, float radius, const dtQueryFilter& filter) const;
    /// For the ends of paths and rays: close enough to count as standing there.
    Place Ground(Vector3 position, const dtQueryFilter& filter) const { return Nearest(position, m_Reach, filter); }
    bool FindPath(const Place& from, const Place& to, const dtQueryFilter& filter, NavPath& path) const;
    /// String-pulls a polygon corridor into corners and a status.
    void Straighten(Vector3 from, Vector3 to, std::span<const dtPolyRef> polygons, dtPolyRef last, NavPath& path) const;
    int AreaOf(dtPolyRef polygon) const;
    /// Neither removed nor on an island that is left out.
    bool IsOpen(dtPolyRef polygon) const;

    /// Valid until the next call; most calls ask with the same one as before.
    static const dtQueryFilter& Filter(const NavFilter& filter);

    dtNavMesh& Mesh() { return *m_Mesh; }
    dtNavMeshQuery& Query() const { return *m_Query; }
    NavCrowd& Crowd() { return *m_Crowd; }
    int AgentType() const { return m_AgentType; }
    /// The obstacles that reach into a tile.
    std::vector<NavCut> CutsAt(const NavTile& tile) const;
    int Changes() const { return m_Changes; } ///< incremented when polygons are added or removed

    static constexpr int MaxNodes = 65535; ///< polygons that one search may look at
    static constexpr int MaxPath = 2048;   ///< polygons of one path

private:
    using Key = std::array<int, 3>; ///< x, z, which mesh
    using Surface = std::shared_ptr<const std::vector<uint8_t>>;
    struct Live {
        std::shared_ptr<const NavTile> tile;
        Surface shown;
        dtTileRef ref = 0;
        bool isUncut = false; ///< needs carving again
    };
    struct Cutting {
        Key key;
        std::shared_ptr<const NavTile> tile;
        std::vector<NavCut> cuts;
        Surface result;

        /// What the result depends on, bit by bit.
        std::string Input() const;
    };
    struct TileBox {
        Bounds bounds;
        int index;
    };

    void Sync();
    void CloseIslands();
    bool IsIsland(dtPolyRef polygon);
    void Show(const Key& key, Live& live, Surface surface);
    Bounds Around(const NavTile& tile) const;
    void MarkUncut(const Bounds& bounds);
    void CutTiles(bool waits);

    int m_AgentType;
    TileGrid m_Grid;
    float m_Reach;
    std::unique_ptr<dtNavMesh> m_Mesh;
    std::unique_ptr<dtNavMeshQuery> m_Query;
    std::unique_ptr<NavCrowd> m_Crowd;
    std::map<Key, Live> m_Live;
    std::vector<TileBox> m_Boxes;                    ///< of all tiles that have polygons
    std::set<std::pair<int, int>> m_Shown;           ///< x, z of tiles that changed since islands were looked for
    std::vector<dtPolyRef> m_Island;                 ///< the polygons looked at last
    std::shared_ptr<std::vector<Cutting>> m_Cutting; ///< what the job below works on
    JobHandle m_CuttingJob;
    bool m_HasUncut = false; ///< some tile may be marked
    int m_Seen = -1;
    int m_Changes = 0;
};

/// The meshes in use.
struct NavUse {
    int id;
    Held<NavMesh> mesh;
    int layer; ///< distinguishes overlapping meshes
};
std::vector<NavUse>& MeshesInUse();

}
