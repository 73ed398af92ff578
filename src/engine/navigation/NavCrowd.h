#pragma once
#include "engine/navigation/NavWorld.h"
#include <recastnavigation/DetourLocalBoundary.h>
#include <recastnavigation/DetourObstacleAvoidance.h>
#include <recastnavigation/DetourPathCorridor.h>
#include <recastnavigation/DetourProximityGrid.h>

namespace engine {

/// Somebody who plans and steers over a mesh, without any scene object.
struct NavWalker {
    // Set from outside at any time
    float radius = 0.4f, speed = 3.5f, acceleration = 8, stoppingDistance = 0;
    bool brakes = true;  ///< slows down before the destination
    bool repaths = true; ///< looks for a better way when the mesh changes
    int quality = 3;     ///< of avoidance, 0 (none) to 4
    int priority = 50;   ///< gives way only to those of the same or a lower number
    dtQueryFilter filter;
    bool isStopped = false;

    // Written while it walks
    bool isOnMesh = false;
    bool hasPath = false;
    bool isPending = false; ///< a search for a new destination has not answered yet
    NavStatus status = NavStatus::Invalid;
    Vector3 position, velocity;
    Vector3 desired;     ///< velocity towards the next corner, others left aside
    Vector3 destination; ///< on the mesh

private:
    friend class NavCrowd;
    dtPathCorridor corridor;
    dtLocalBoundary walls;
    dtPolyRef destinationPolygon = 0;
    bool isReady = false;
    bool isQueued = false;
    bool isEndReal = true; ///< the known way ends at the destination
    int changes = -1;      ///< of the mesh, when the path was last looked over
    int tries = -1;        ///< of the mesh, when it was last looked for below the feet
    Vector3 tried;         ///< where
    float sinceBetter = 0; ///< seconds
    float sinceSearch = 0; ///< seconds; the destination has been moved by hand since
    bool isDestinationMoved = false;
    Vector3 avoiding, push;
    std::array<Vector3, 4> corners;
    int cornerCount = 0;
    bool isLastCornerEnd = false;
};

/// What moves or stands without being cut out of the mesh.
struct NavBump {
    Vector3 position, velocity;
    float radius = 0;
};

/// All walkers of one mesh.
class NavCrowd {
public:
    explicit NavCrowd(NavWorld& world);

    /// Stands it on the mesh near its position; it tries again by itself whenever the mesh changes.
    void Add(NavWalker& walker);
    void Remove(NavWalker& walker);
    void Warp(NavWalker& walker, Vector3 position);
    /// Follows where its body went.
    void MoveTo(NavWalker& walker, Vector3 position);
    bool SetDestination(NavWalker& walker, Vector3 destination);
    bool SetPath(NavWalker& walker, const NavPath& path);
    void ClearPath(NavWalker& walker);
    bool FindPath(const NavWalker& walker, Vector3 destination, NavPath& path) const;
    /// What is left of the way; infinite while it is not known.
    float Remaining(const NavWalker& walker) const;
    void ReadPath(const NavWalker& walker, NavPath& path) const;
    Vector3 NextCorner(const NavWalker& walker) const {
        return walker.cornerCount > 0 ? walker.corners[0] : walker.position;
    }

    void Step(float seconds, std::span<const NavBump> bumps);

private:
    bool Join(NavWalker& walker, Vector3 position);
    void LookOver(NavWalker& walker);
    void Queue(NavWalker& walker);
    void Search();
    void Follow(NavWalker& walker, std::vector<dtPolyRef>& polygons, dtPolyRef last);
    bool LeadIn(const NavWalker& walker, std::vector<dtPolyRef>& polygons) const;
    void Steer(NavWalker& walker, float seconds);
    void Avoid(NavWalker& walker, size_t index, std::span<const NavBump> bumps);
    void Part(std::span<const NavBump> bumps);

    NavWorld& m_World;
    std::vector<NavWalker*> m_Walkers;
    std::deque<NavWalker*> m_Waiting; ///< for a search, the first one is being served
    bool m_IsSearching = false;
    dtPolyRef m_SearchedPolygon = 0;
    dtNavMeshQuery m_Search; ///< keeps its state over several frames
    std::vector<dtPolyRef> m_Found;
    dtObstacleAvoidanceQuery m_Avoidance;
    std::unique_ptr<dtProximityGrid> m_Grid; ///< finds neighbours; made anew when it has to hold more
    size_t m_GridSize = 0;
    bool m_HasSearch = false;
};

}
