#pragma once
#include "engine/core/Event.h"
#include "engine/core/Map.h"
#include "world/population/roads/RoadAuthoring.h"

namespace App {

/// Authors one street: samples its spline into centre points, lays lanes beside them, cuts it into sub-roads at
/// junctions and exports those as road data.
class SplinoRoad final : public BaseBehaviour {
    ENGINE_TYPE(SplinoRoad)
public:
    using Points = engine::List<engine::Ref<CenterPoint>>;

    void UpdateRoad(bool reloadCrossroads, bool updateCenterPoints, bool updateSubSplines, bool updateSubRoads);
    void RefreshSettingsFromSpline();
    void RegisterOnRefreshEvent() { onRefreshEvent.AddUnique(this, &SplinoRoad::SplineRefreshed); }
    void SplineRefreshed() { UpdateRoad(true, true, true, true); }
    void FlipDirection();
    void UpdateCentroid();
    bool IsOneLineRoad() const { return roadType == RoadType::OnePositive || roadType == RoadType::OneNegative; }
    bool IsFourLine() const { return !IsOneLineRoad() && roadType != RoadType::OnePositiveOneNegative; }
    std::string ToString() const;

    // Centre points
    void UpdateCenterPoints();
    Points GetCenterPointsOnCurve();
    void CalculateSlowDownCenterPoints(const Points& points) const;
    /// Inserts points `slowDownSegmentOffset` before and after slow-down points.
    Points SubdivideCenterPoints(const Points& points, int iteration);
    static void RecalculateSegmentDistances(const Points& points);
    void RecalculateMeansSpeed();
    static engine::Ref<CenterPoint> AddCenterPoint(const engine::Ref<engine::Sceneling>& parent,
                                                   const engine::Ref<SplinoRoad>& road, engine::Vector3 position,
                                                   engine::Vector3 forward,
                                                   const engine::Ref<engine::SplinePoint>& controlPoint,
                                                   float distanceOnSpline, int number);
    static engine::Ref<CenterPoint> CloneCenterPoint(const engine::Ref<CenterPoint>& source,
                                                     const engine::Ref<engine::Sceneling>& parent,
                                                     const engine::Ref<SplinoRoad>& road);
    engine::Ref<CenterPoint> GetAssociatedCenterPoint(const engine::Ref<engine::SplinePoint>& controlPoint) const;

    // Lanes, sub-roads and export
    void UpdateSubSplines();
    engine::Ref<RoadSubSplinePath> CreateSubSpline(Polarity polarity, float offset,
                                                   const engine::Ref<engine::Sceneling>& parent, const Points& points,
                                                   int index, bool addReference);
    /// Inverts the marks of the lane points beside a centre point.
    void UpdatePolaritySubsplines(const engine::Ref<CenterPoint>& point);
    void ReversePolarity(const engine::Ref<CenterPoint>& point);
    void UpdateSubroadSegments();
    void RefreshSubsplineReferences();
    /// Exports the sub-roads that lie outside crossroads. `optimized` keeps only control points and junctions.
    void FinalizeRoad(const engine::Ref<engine::Sceneling>& parent, int firstRoadNumber, bool innerRoad,
                      bool optimized);

    RoadType roadType = RoadType::OnePositiveOneNegative;
    float centerOffset = 5;                     ///< metres from the spline to the inner lanes
    float spacingBetweenLines = 5;              ///< metres from an inner lane to the outer one
    float stepSize = 3;                         ///< metres between samples
    float dotProductThreshold = 0.0005f;        ///< change of direction that places a centre point
    float turnDetectionAngleThreshold = 4;      ///< degrees between neighbours that count as a turn
    float turnDetectionDistanceThreshold = 3;   ///< metres; only closer neighbours form a turn
    float minSpeed = 6, maxSpeed = 12;          ///< metres per second
    float segmentDistanceToSpeedMultiplier = 1; ///< speed for each metre between centre points
    float slowDownSegmentOffset = 6;            ///< metres
    engine::Vector3 centroid;
    engine::Ref<engine::Spline> AssignedSpline;
    engine::List<SplinoCrossRoadReference> ConnectedCrossRoads; ///< authored
    Points CenterPoints;
    engine::List<engine::Ref<RoadSubSplinePath>> SubSplines;
    engine::List<engine::Ref<SubRoad>> SubRoads;
    bool IsInnerCrossRoad = false;        ///< made by a crossroad for its export
    bool IsInnerCrossRoadSubroad = false; ///< and copied from a sub-road inside it
    engine::Event<> onRefreshEvent;
    engine::Map<engine::Ref<CenterPoint>, engine::List<SubsplinePointReference>> SubsplinesReferences;
    bool StartsFromOneLinerRoad = false, EndsInOneLinerRoad = false;

private:
    void OnObjectCreated() override;
    Points SampleSpline();
    void RefreshCrossRoadPoints() const;
    void AddReference(const engine::Ref<CenterPoint>& point, const SubsplinePointReference& reference);
    SplinoCrossRoadReference FindEnclosingCrossRoad(const Points& run) const;
    void AddSubRoad(const Points& run);
};

}
