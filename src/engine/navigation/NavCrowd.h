#pragma once
#include "engine/navigation/NavWorld.h"
#include <recastnavigation/DetourLocalBoundary.h>
#include <recastnavigation/DetourObstacleAvoidance.h>
#include <recastnavigation/DetourPathCorridor.h>
#include <recastnavigation/DetourProximityGrid.h>

namespace engine {

/// A crowd agent, independent of scene objects.
struct NavCrowdAgent {
    // Set from outside at any time
    float radius = 0.4f, speed = 3.5f, acceleration = 8, stoppingDistance = 0;
    bool brakes = true;  ///< slows down before the destination
    bool repaths = true; ///< looks for a better way when the mesh changes
    int quality = 3;     ///< of avoidance, 0 (none) to 4
    int priority = 50;   ///< gives way only to those of the same or a lower number
    dtQueryFilter filter;
    bool isStopped = false;

    // Outputs
    bool isOnMesh = false;
    bool hasPath = false;
    bool isPending = false; ///< a path request has not completed yet
    NavStatus status = NavStatus::Invalid;
    Vector3 position, velocity;
    Vector3 desired;     ///< velocity towards the next corner, before avoidance
    Vector3 destination; ///< on the mesh

private:
    friend class NavCrowd;
    /// It was moved off its path, and a search for the new one has not ended.
    bool IsWaitingForWay() const {
        return isQueued && corridor.getPathCount() == 1 && destinationPolygon != corridor.getFirstPoly();
    }

    dtPathCorridor corridor;
    dtLocalBoundary walls;
    dtPolyRef destinationPolygon = 0;
    bool isReady = false;
    bool isQueued = false;
    bool isEndReal = true;  ///< the path reaches the destination
    int changes = -1;       ///< mesh version at which the path was last validated
    int tries = -1;         ///< mesh version at the last attempt to join the mesh
    Vector3 tried;          ///< where
    float sinceBetter = 0;  ///< seconds since it looked its way over
    bool isAstray = false;  ///< has left its way since that was last looked over
    float wayCost = 0;      ///< of what was left of it when it was last changed; infinite after a search
    float straightTime = 0; ///< seconds for which it heads straight for the corner, after it has touched a wall
    int side = 0;           ///< on which it passes somebody who stands in its way: 1 is right, 0 that nobody does
    float sinceSearch = 0;  ///< seconds; the destination has been moved by hand since
    bool isDestinationMoved = false;
    Vector3 avoiding, push;
    std::array<Vector3, 4> corners;
    std::array<dtPolyRef, 4> behind{}; ///< the polygon behind each corner, 0 behind the end
    dtPolyRef blocked = 0;             ///< the one that it cannot reach past a bystander
    int cornerCount = 0;
    bool isLastCornerEnd = false;
};

/// An obstacle that is avoided but not carved.
struct NavDynamicObstacle {
    Vector3 position, velocity;
    float radius = 0;
};

/// All crowd agents of one mesh.
class NavCrowd {
public:
    explicit NavCrowd(NavWorld& world);

    /// Places it on the mesh near its position, and retries whenever the mesh changes.
    void Add(NavCrowdAgent& walker);
    void Remove(NavCrowdAgent& walker);
    void Warp(NavCrowdAgent& walker, Vector3 position);
    /// Syncs it to its body's position.
    void MoveTo(NavCrowdAgent& walker, Vector3 position);
    bool SetDestination(NavCrowdAgent& walker, Vector3 destination);
    bool SetPath(NavCrowdAgent& walker, const NavPath& path);
    void ClearPath(NavCrowdAgent& walker);
    bool FindPath(const NavCrowdAgent& walker, Vector3 destination, NavPath& path) const;
    /// The remaining path length; infinite while unknown.
    float Remaining(const NavCrowdAgent& walker) const;
    void ReadPath(const NavCrowdAgent& walker, NavPath& path) const;

    void Step(float seconds, std::span<const NavDynamicObstacle> bumps);

private:
    bool Join(NavCrowdAgent& walker, Vector3 position);
    void LookOver(NavCrowdAgent& walker);
    void Queue(NavCrowdAgent& walker);
    void Search();
    void Follow(NavCrowdAgent& walker, std::vector<dtPolyRef>& polygons, dtPolyRef last);
    bool LeadIn(const NavCrowdAgent& walker, std::vector<dtPolyRef>& polygons) const;
    void Shift(NavCrowdAgent& walker, Vector3 position);
    Vector3 PlaceOf(const NavCrowdAgent& walker) const;
    float Cost(const NavCrowdAgent& walker, std::span<const dtPolyRef> polygons) const;
    bool Shorten(NavCrowdAgent& walker);
    void Steer(NavCrowdAgent& walker, float seconds);
    bool LeadRound(NavCrowdAgent& walker, Vector3 other, float room, int side) const;
    void Avoid(NavCrowdAgent& walker, size_t index, std::span<const NavDynamicObstacle> bumps);
    void Part(std::span<const NavDynamicObstacle> bumps);

    NavWorld& m_World;
    std::vector<NavCrowdAgent*> m_Walkers;
    std::deque<NavCrowdAgent*> m_Waiting; ///< path requests; the first is in progress
    bool m_IsSearching = false;
    dtPolyRef m_SearchedPolygon = 0;
    dtNavMeshQuery m_Search; ///< sliced query, spanning several frames
    std::vector<dtPolyRef> m_Found;
    dtObstacleAvoidanceQuery m_Avoidance;
    std::unique_ptr<dtProximityGrid> m_Grid; ///< for neighbour queries; recreated when it must grow
    size_t m_GridSize = 0;
    bool m_HasSearch = false;
};

}
