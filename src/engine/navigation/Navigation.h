#pragma once
#include "engine/assets/Asset.h"
#include "engine/navigation/NavFilter.h"
#include "engine/navigation/NavPath.h"

namespace engine {

class NavMesh;

/// The dimensions of an agent type, for which its meshes are built.
struct NavAgentType {
    ENGINE_RECORD(NavAgentType)
    std::string m_Name = "Humanoid";
    float m_Radius = 0.4f, m_Height = 1.8f; ///< metres
    float m_Step = 0.4f;                    ///< step height, metres
    float m_Slope = 45;                     ///< maximum slope, degrees
    float m_CellSize = 0;                   ///< voxel size in metres; 0: half the radius
};

struct NavArea {
    ENGINE_RECORD(NavArea)
    std::string m_Name;
    float m_Cost = 1; ///< of a metre, at least 1 for best paths
};

/// The authored table of agent types and areas; list indices are their ids.
class NavSettings final : public Asset {
    ENGINE_TYPE(NavSettings)
public:
    List<NavAgentType> m_AgentTypes{{}};
    List<NavArea> m_Areas{{"Walkable"}}; ///< at most 16
};

/// A point on the navigation mesh; tests false when there is none.
struct NavPoint {
    Vector3 position;
    float distance = std::numeric_limits<float>::infinity();
    int area = -1;
    explicit operator bool() const { return area >= 0; }
};

/// A hit on an edge of the mesh.
struct NavHit {
    bool isHit = false;
    Vector3 position, normal;
    float distance = std::numeric_limits<float>::infinity();
    explicit operator bool() const { return isHit; }
};

/// A handle to an added mesh.
class NavHandle {
public:
    bool operator==(const NavHandle&) const = default;

private:
    friend class Navigation;
    int m_Id = 0;
};

/// All navigation meshes in use, one surface for each agent type. Main thread only.
class Navigation {
public:
    static void Configure(const NavSettings& settings);
    static const NavAgentType& AgentType(int index);
    static const List<NavArea>& Areas();
    static int FindAgentType(std::string_view name); ///< 0 when unknown
    static int FindArea(std::string_view name);      ///< -1 when unknown

    /// Agents keep their paths when a mesh is replaced by another: remove the old, add the new.
    static NavHandle Add(const Held<NavMesh>& mesh);
    static void Remove(NavHandle handle);
    static bool IsInUse(NavHandle handle);

    /// The nearest point within a radius, which may be as large as the world.
    static NavPoint Nearest(Vector3 position, float radius, const NavFilter& filter = {});
    /// Both ends are snapped to the mesh. False when there is not even a partial path.
    static bool FindPath(Vector3 from, Vector3 to, const NavFilter& filter, NavPath& path);
    /// A raycast along the mesh. From off the mesh it hits at an infinite distance.
    static NavHit Ray(Vector3 from, Vector3 to, const NavFilter& filter = {});
    /// The mesh edge nearest to a point on it.
    static NavHit Edge(Vector3 position, const NavFilter& filter = {});

    /// Waits until all obstacles are carved, for loading screens and tests; otherwise that happens within some frames.
    static void FinishCarving();
};

}
