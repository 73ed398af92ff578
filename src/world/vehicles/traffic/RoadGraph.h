#pragma once
#include "engine/scene/Blueprint.h"
#include "foundation/app/BaseBehaviour.h"

namespace App {

class Road;
class RouteConnector;

enum class TrafficRoutePolarity : int32_t {
    Positive, ///< runs in the order of the road's segments
    Opposite
};

/// One straight piece of a road: +z points to its end, +x to its right.
class RoadSegment final : public BaseBehaviour {
    ENGINE_TYPE(RoadSegment)
public:
    engine::Vector3 GetEndPosition() const;
    /// A world position in the segment's frame.
    engine::Vector3 GetDistance(engine::Vector3 position) const { return Sceneling()->PointToLocal(position); }
    /// The nearest point of its axis.
    engine::Vector3 GetClosestPosition(engine::Vector3 position) const;
    /// Faces the next segment and measures itself.
    void SetUp();

    float Length = 0;         ///< metres
    float PreviousLength = 0; ///< metres of road before it
    float NextLength = 0;     ///< metres of road after it
    float maxSpeed = 14;      ///< metres per second
    engine::Ref<RoadSegment> previousSegment, nextSegment;
    engine::Vector3 endPoint; ///< in its own frame; counts only without a next segment
    engine::Ref<Road> road;
    /// A lane begins and ends this many times its offset before the corner point, so that lanes meet at an angle.
    float beginTangent = 0, endTangent = 0;

private:
    void OnObjectCreated() override { SetUp(); }
};

/// One lane along a whole road. A route position is the distance from the lane's start along the segments.
class TrafficRoute final : public BaseBehaviour {
    ENGINE_TYPE(TrafficRoute)
public:
    /// Nobody is on a lane that must be empty, or waits for one that goes first.
    bool CanEnter() const;
    bool IsOpposite() const { return polarity == TrafficRoutePolarity::Opposite; }

    engine::Ref<RoadSegment> GetBeginSegment() const;
    engine::Ref<RoadSegment> GetEndSegment() const;
    /// In the direction of travel; empty at the lane's end.
    engine::Ref<RoadSegment> GetNextSegment(const engine::Ref<RoadSegment>& segment) const;
    engine::Vector3 GetBeginPosition() const { return GetCornerPosition(!IsOpposite()); }
    engine::Vector3 GetEndPosition() const { return GetCornerPosition(IsOpposite()); }

    int GetNextRouteCount() const;
    engine::Ref<TrafficRoute> GetNextRoute(int connectedRouteIndex) const;

    /// x: metres right of the lane's centre line; y: height over the segment; z: metres left on the segment.
    engine::Vector3 GetSegmentRemainDistance(const engine::Ref<RoadSegment>& segment, engine::Vector3 position) const;
    /// Degrees that a direction points to the right of the direction of travel.
    float GetDistanceAngle(const engine::Ref<RoadSegment>& segment, engine::Vector3 direction) const;
    engine::Vector3 GetClosestPosition(engine::Vector3 referencePosition, engine::Ref<RoadSegment>& segment) const;
    /// Extrapolates beyond the lane's end.
    engine::Vector3 GetPosition(float position, engine::Ref<RoadSegment>& segment) const;
    /// position1 - position2 with +z ahead in the direction of travel.
    engine::Vector3 GetRelativeDistance(const engine::Ref<RoadSegment>& segment, engine::Vector3 position1,
                                        engine::Vector3 position2) const;
    /// How a car stands that drives along this lane on the segment.
    engine::Quaternion GetRotation(const engine::Ref<RoadSegment>& segment) const;

    int VehicleCount = 0;                                      ///< enabled road seekers on it
    int WaiterCount = 0;                                       ///< cars about to enter it
    engine::List<engine::Ref<TrafficRoute>> mustBeEmptyRoutes; ///< nobody enters while a car is on one of these
    engine::List<engine::Ref<TrafficRoute>> noWaiterRoutes;    ///< or waits for one of these
    TrafficRoutePolarity polarity = TrafficRoutePolarity::Positive;
    bool sharpCurved = false; ///< speed limits count three quarters
    float offset = 0;         ///< metres right of the segment's axis, whatever the polarity
    engine::Ref<Road> road;
    engine::Ref<RouteConnector> beginConnector, endConnector; ///< in the direction of travel; may be empty

private:
    engine::Vector3 GetCornerPosition(bool atRoadStart) const;
};

/// A chain of segments with its lanes.
class Road final : public BaseBehaviour {
    ENGINE_TYPE(Road)
public:
    static constexpr int MaxSegments = 300;

    /// Measures the segments and sums up their lengths.
    void SetUp();

    float Length = 0; ///< metres
    engine::Ref<RoadSegment> firstRoadSegment, lastRoadSegment;
    engine::List<engine::Ref<TrafficRoute>> routes;

private:
    void OnObjectCreated() override { SetUp(); }
};

/// Joins lanes: the mother continues into the children, and each child into the mother. Without a mother it offers its
/// children to every lane that ends here.
class RouteConnector final : public BaseBehaviour {
    ENGINE_TYPE(RouteConnector)
public:
    engine::Ref<TrafficRoute> motherRoute;
    engine::List<engine::Ref<TrafficRoute>> childRoutes;
};

/// Marks the object that holds the connectors and inner roads of one crossing.
class Crossroads final : public BaseBehaviour {
    ENGINE_TYPE(Crossroads)
};

/// The root of the roads between the crossings of a scene.
class RoadsContainer final : public BaseBehaviour {
    ENGINE_TYPE(RoadsContainer)
public:
    void CollectRoads();
    /// A place on a lane more than `minDistance` metres from the player.
    bool GetCarInFirePosition(engine::Vector3 playerPosition, float minDistance, engine::Ref<RoadSegment>& segment,
                              engine::Ref<TrafficRoute>& route, engine::Vector3& position,
                              engine::Quaternion& rotation) const;

    engine::List<engine::Ref<Road>> roads;

private:
    void OnObjectCreated() override { CollectRoads(); }
};

/// Road pieces for laying out roads by hand; the game does not read it.
class RoadsGeneratorConfig final : public engine::Asset {
    ENGINE_TYPE(RoadsGeneratorConfig)
public:
    engine::Held<engine::Blueprint> roadVBlueprint, roadHBlueprint, roadTLBlueprint, roadTRBlueprint, roadBLBlueprint,
        roadBRBlueprint, connectorBlueprint;
};

/// Replaces `into` with all segments whose collider touches the sphere, nearest first.
void FindRoadSegments(engine::Vector3 center, float radius, engine::List<engine::Ref<RoadSegment>>& into);

}
