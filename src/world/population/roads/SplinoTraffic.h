#pragma once
#include "foundation/app/BaseBehaviour.h"

namespace App {

class Crossroads;
class RouteConnector;
class TrafficManager;
class TrafficRoute;

/// The root of one authored road network. Its three commands run in this order: update, finalize, fix.
class SplinoTraffic final : public BaseBehaviour {
    ENGINE_TYPE(SplinoTraffic)
public:
    template <class T>
    using Placed = engine::List<std::pair<engine::Ref<T>, engine::Vector3>>;

    void UpdateAllRoads(bool rebuildCrossRoads, bool updateCenterPoints, bool updateSubSplines, bool updateSubRoads);
    /// Gives all roads the shared speed settings without sampling them again.
    void UpdateSpeeds();
    /// Exports a new tree "Traffic_Generated" at the scene's root.
    engine::Ref<TrafficManager> FinalizeAllRoads(bool optimized);
    /// Completes the connectors of an exported tree.
    static void FixGeneratedTraffic(const engine::Ref<TrafficManager>& manager);

    static engine::Ref<RouteConnector> CreateMissingConnector(const engine::Ref<TrafficRoute>& route,
                                                              const engine::Ref<Crossroads>& crossroads,
                                                              engine::Vector3 position,
                                                              const Placed<TrafficRoute>& borderPoints);
    static engine::Ref<TrafficRoute>
    FindClosestRoadByRoadPoints(engine::Vector3 position, const Placed<TrafficRoute>& points,
                                const engine::List<engine::Ref<TrafficRoute>>& ignored);
    static engine::Ref<RouteConnector> FindClosestRoadByRoutes(engine::Vector3 position,
                                                               const Placed<RouteConnector>& connectors);
    /// The nearest of the points when it is within 5 m, else `position`.
    static engine::Vector3 FindClosestMidPoint(engine::Vector3 position, const engine::List<engine::Vector3>& points);

    // See `SplinoRoad`, which is given these.
    float minCarSpeed = 6, maxCarSpeed = 12;
    float slowDownSegmentOffset = 6;
    float segmentDistanceToSpeedMultiplier = 1;
    float turnDetectionAngleThreshold = 4, turnDetectionDistanceThreshold = 3;
    float roadsIterationStepSize = 7, roadsDotProductThreshold = 0.001f;
    float innerCrossroadsStepSize = 2, innerCrossroadsDotProductThreshold = 0.01f; ///< for the turns
};

}
