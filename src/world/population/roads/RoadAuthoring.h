#pragma once
#include "foundation/app/BaseBehaviour.h"

namespace engine {
class Spline;
class SplineConnection;
class SplinePoint;
}

// The records that the road generator keeps between its commands. They are rebuilt, never patched.
namespace App {

class CenterPoint;
class CenterPointPairs;
class CrossRoadTurn;
class Road;
class RoadSubSplinePath;
class SplinoCrossRoad;
class SplinoRoad;
class SubsplinePointPairs;
class TrafficRoute;

/// Whether a lane runs along its road's spline or against it.
enum class Polarity : int32_t { Positive, Negative };

enum class RoadType : int32_t {
    OnePositiveOneNegative,
    TwoPositiveTwoNegative,
    OnePositive,
    OneNegative,
    TwoPositive,
    TwoNegative
};

/// Stands beside the spline of a street and says which lanes it has.
class RoadSplineSettings final : public engine::Component {
    ENGINE_TYPE(RoadSplineSettings)
public:
    RoadType roadType = RoadType::OnePositiveOneNegative;
    float centerOffset = 5;        ///< metres from the spline to the inner lanes
    float spacingBetweenLines = 5; ///< metres from an inner lane to the outer one
};

/// One point of one lane, beside a centre point.
class SubsplinePoint final : public BaseBehaviour {
    ENGINE_TYPE(SubsplinePoint)
public:
    App::Polarity Polarity = App::Polarity::Positive; ///< the mark by which crossroads pair lane points
    engine::Ref<RoadSubSplinePath> ParentSubSplinePath;
    engine::Ref<CenterPoint> ParentCenterPoint;
    float Offset = 0; ///< metres
};

struct SubsplinePointReference {
    ENGINE_RECORD(SubsplinePointReference)
    bool IsStartingPoint() const;
    friend bool operator==(const SubsplinePointReference&, const SubsplinePointReference&) = default;

    engine::Ref<RoadSubSplinePath> AssignedPath;
    engine::Ref<SubsplinePoint> Point;
};

/// One sample of a road's centre line.
class CenterPoint final : public BaseBehaviour {
    ENGINE_TYPE(CenterPoint)
public:
    engine::Vector3 ForwardDirection() const { return Sceneling()->Forward(); }
    void SetForwardDirection(engine::Vector3 direction) { Sceneling()->SetForward(direction); }
    /// It lies on a control point that has a connection.
    bool IsJunction() const;
    void CalculateSegmentSpeed();

    engine::List<SubsplinePointReference> SubsplinePointReferences; ///< one for each lane
    engine::Ref<engine::SplinePoint> SplinoCP;                      ///< empty between control points
    engine::List<engine::Ref<CenterPoint>> ConnectedCenterPoints;   ///< the others on the same connection
    engine::Ref<SplinoRoad> ParentRoad;
    bool SlowDownCenterPoint = false;
    bool InnerCrossroadCP = false; ///< lies on a sub-road inside a crossroad
    engine::Ref<SplinoCrossRoad> AssociatedCrossroad;
    float DistanceOnSpline = 0;          ///< metres
    float CalculatedSegmentDistance = 1; ///< mean metres to its neighbours
    float SegmentVehicleSpeed = 14;      ///< metres per second
    bool ReversedPolarity = false;
    bool SubdividedPoint = false;
};

/// One lane of a road or of a sub-road.
class RoadSubSplinePath final : public BaseBehaviour {
    ENGINE_TYPE(RoadSubSplinePath)
public:
    /// The direction of the exported lane.
    Polarity PathPolarity() const { return Offset >= 0 ? Polarity::Positive : Polarity::Negative; }
    /// Empty when the lane has a point at that place already.
    engine::Ref<SubsplinePoint> CreateSubsplinePoint(const engine::Ref<CenterPoint>& centerPoint, Polarity polarity,
                                                     float offset, int pointIndex);
    void CleanUp();
    bool SubsplineDrivingIntoCrossroad(const engine::Ref<SplinoCrossRoad>& crossRoad) const;
    engine::Vector3 FirstPosition() const { return SubSplinePoints.First()->Position(); }
    engine::Vector3 LastPosition() const { return SubSplinePoints.Last()->Position(); }

    engine::List<engine::Ref<SubsplinePoint>> SubSplinePoints; ///< in build order
    float Offset = 0;                                          ///< metres right of the spline
    engine::Ref<SubsplinePointPairs> CrossRoadSubsplinePair;   ///< only on the lanes of turns
    engine::Ref<App::TrafficRoute> TrafficRoute;               ///< of the last export
    engine::Ref<SplinoRoad> ParentRoad;
    bool IsInner = false;
    int Index = 0; ///< among the lanes of its road

private:
    void OnObjectEnabled() override;
};

struct SplinoCrossRoadReference {
    ENGINE_RECORD(SplinoCrossRoadReference)
    engine::Ref<SplinoCrossRoad> CrossRoad;
    engine::Ref<engine::SplineConnection> Connection;
};

/// A run of centre points between two junctions; becomes one exported road.
class SubRoad final : public BaseBehaviour {
    ENGINE_TYPE(SubRoad)
public:
    engine::Ref<SplinoRoad> ParentRoad;
    engine::List<engine::Ref<CenterPoint>> CenterPoints;
    App::Polarity Polarity = App::Polarity::Positive;
    SplinoCrossRoadReference CrossRoadReference; ///< names a crossroad when the whole run lies inside it
    engine::List<engine::Ref<RoadSubSplinePath>> SubSplinePaths;
    engine::Ref<Road> TrafficRoad; ///< of the last export
};

/// Two centre points that a crossroad joins.
class CenterPointPairs final : public BaseBehaviour {
    ENGINE_TYPE(CenterPointPairs)
public:
    RoadType OneLinerType() const;
    Polarity OneLinerPolarity() const;

    engine::Ref<CenterPoint> CenterPointA, CenterPointB;
    engine::Ref<engine::Spline> MainTurnSplinoSpline;
    engine::List<engine::Ref<SubsplinePointPairs>> SubPairs;
    bool IsOneLinePair = false;
};

/// The two lane points that one turn joins, from A to B.
class SubsplinePointPairs final : public BaseBehaviour {
    ENGINE_TYPE(SubsplinePointPairs)
public:
    void Reverse();

    engine::Ref<CenterPointPairs> ParentCenterPointPair;
    SubsplinePointReference SubsplinePointA, SubsplinePointB;
    engine::Ref<CenterPoint> ParentCenterPointA, ParentCenterPointB;
    engine::Ref<CrossRoadTurn> Turn;
    engine::List<engine::Ref<CenterPoint>> CenterPoints;
    engine::Ref<engine::Spline> TurnSplinoSpline;
    engine::Ref<engine::Sceneling> SplinoGenerator; ///< never filled
    bool Selected = false;
};

class CrossRoadTurn final : public BaseBehaviour {
    ENGINE_TYPE(CrossRoadTurn)
public:
    void ReverseTurn() { PairsReference->Reverse(); }

    engine::Ref<SplinoCrossRoad> ParentCrossroad;
    engine::Ref<SubsplinePointPairs> PairsReference;
    int Index = 0; ///< from 1
    bool isSelected = false;
};

/// A new child object with one component.
template <class T>
engine::Ref<T> CreateChild(std::string name, const engine::Ref<engine::Sceneling>& parent) {
    return engine::Sceneling::Create(std::move(name), parent)->AddComponent<T>();
}

/// Destroys the objects of those that still exist, and empties the list.
template <class T>
void DestroyAll(engine::List<engine::Ref<T>>& components) {
    for (const auto& component : std::exchange(components, {}))
        if (component) component->Sceneling()->DestroyNow();
}

/// Moves an unrotated object to `pivot` and leaves its children where they are.
void MovePivot(const engine::Ref<engine::Sceneling>& object, engine::Vector3 pivot);

}
