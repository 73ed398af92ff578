/*
 * Describes the road generator's records to the engine field by field, and holds those of their
 * operations that need the full road and crossroad types or more than a line. A lane's path sets
 * its points beside the centre points of the road, one call for each, and the order of these calls
 * is the order of the lane: other methods read its start and its direction from the first and last
 * point. Pairs of such points make the turns of crossroads.
 */
#include "world/population/roads/RoadAuthoring.h"
#include "engine/core/Describe.h"
#include "engine/splines/Spline.h"
#include "foundation/util/extensions/CustomVelmoExtensions.h"
#include "world/population/roads/SplinoCrossRoad.h"
#include "world/population/roads/SplinoRoad.h"
#include "world/vehicles/traffic/RoadGraph.h"

// These numbers follow the order of the enumerators in the header and must change together with
// them.
ENGINE_DESCRIBE_ENUM(App::Polarity) { type.values = {{"Positive", 0}, {"Negative", 1}}; }
ENGINE_DESCRIBE_ENUM(App::RoadType) {
    type.values = {{"OnePositiveOneNegative", 0},
                   {"TwoPositiveTwoNegative", 1},
                   {"OnePositive", 2},
                   {"OneNegative", 3},
                   {"TwoPositive", 4},
                   {"TwoNegative", 5}};
}
ENGINE_DESCRIBE(App::RoadSplineSettings) {
    ENGINE_FIELD(roadType);
    ENGINE_FIELD(centerOffset);
    ENGINE_FIELD(spacingBetweenLines);
}
ENGINE_DESCRIBE(App::SubsplinePoint) {
    ENGINE_FIELD(Polarity);
    ENGINE_FIELD(ParentSubSplinePath);
    ENGINE_FIELD(ParentCenterPoint);
    ENGINE_FIELD(Offset);
}
ENGINE_DESCRIBE(App::SubsplinePointReference) {
    ENGINE_FIELD(AssignedPath);
    ENGINE_FIELD(Point);
}
ENGINE_DESCRIBE(App::CenterPoint) {
    ENGINE_FIELD(SubsplinePointReferences);
    ENGINE_FIELD(SplinoCP);
    ENGINE_FIELD(ConnectedCenterPoints);
    ENGINE_FIELD(ParentRoad);
    ENGINE_FIELD(SlowDownCenterPoint);
    ENGINE_FIELD(InnerCrossroadCP);
    ENGINE_FIELD(AssociatedCrossroad);
    ENGINE_FIELD(DistanceOnSpline);
    ENGINE_FIELD(CalculatedSegmentDistance);
    ENGINE_FIELD(SegmentVehicleSpeed);
    ENGINE_FIELD(ReversedPolarity);
    ENGINE_FIELD(SubdividedPoint);
}
ENGINE_DESCRIBE(App::RoadSubSplinePath) {
    ENGINE_FIELD(Offset);
    ENGINE_FIELD(CrossRoadSubsplinePair);
    ENGINE_FIELD(TrafficRoute);
    ENGINE_FIELD(ParentRoad);
    ENGINE_FIELD(IsInner);
    ENGINE_FIELD(Index);
}
ENGINE_DESCRIBE(App::SplinoCrossRoadReference) {
    ENGINE_FIELD(CrossRoad);
    ENGINE_FIELD(Connection);
}
ENGINE_DESCRIBE(App::SubRoad) {
    ENGINE_FIELD(ParentRoad);
    ENGINE_FIELD(CenterPoints);
    ENGINE_FIELD(Polarity);
    ENGINE_FIELD(CrossRoadReference);
    ENGINE_FIELD(SubSplinePaths);
    ENGINE_FIELD(TrafficRoad);
}
ENGINE_DESCRIBE(App::CenterPointPairs) {
    ENGINE_FIELD(CenterPointA);
    ENGINE_FIELD(CenterPointB);
    ENGINE_FIELD(MainTurnSplinoSpline);
    ENGINE_FIELD(SubPairs);
    ENGINE_FIELD(IsOneLinePair);
}
ENGINE_DESCRIBE(App::SubsplinePointPairs) {
    ENGINE_FIELD(ParentCenterPointPair);
    ENGINE_FIELD(SubsplinePointA);
    ENGINE_FIELD(SubsplinePointB);
    ENGINE_FIELD(ParentCenterPointA);
    ENGINE_FIELD(ParentCenterPointB);
    ENGINE_FIELD(Turn);
    ENGINE_FIELD(CenterPoints);
    ENGINE_FIELD(TurnSplinoSpline);
}
ENGINE_DESCRIBE(App::CrossRoadTurn) {
    ENGINE_FIELD(ParentCrossroad);
    ENGINE_FIELD(PairsReference);
    ENGINE_FIELD(Index);
}

namespace App {

using engine::Ref;
using engine::Vector3;

// Only the first point in build order counts; `AssignedPath` must be set.
bool SubsplinePointReference::IsStartingPoint() const { return AssignedPath->SubSplinePoints.IndexOf(Point) == 0; }

bool CenterPoint::IsJunction() const { return SplinoCP && SplinoCP->Connection(); }

// A longer gap between centre points allows more speed, within the limits of the road: 20 metres
// at a multiplier of 0.5 give 10. A slow-down point gets the minimum whatever its gap.
void CenterPoint::CalculateSegmentSpeed() {
    const SplinoRoad& road = *ParentRoad;
    const float speed = CalculatedSegmentDistance * road.segmentDistanceToSpeedMultiplier;
    SegmentVehicleSpeed = SlowDownCenterPoint ? road.minSpeed : engine::Clamp(speed, road.minSpeed, road.maxSpeed);
}

Ref<SubsplinePoint> RoadSubSplinePath::CreateSubsplinePoint(const Ref<CenterPoint>& centerPoint, Polarity polarity,
                                                            float offset, int pointIndex) {
    const Vector3 forward = centerPoint->ForwardDirection();
    // A positive offset lies to the right: facing +z with an offset of 5, the point moves 5 along
    // +x. The cross product with the up vector is level, so the point keeps the height of its
    // centre point.
    const Vector3 position = centerPoint->Position() - Cross(forward, Vector3::Up) * offset;
    // Callers must expect an empty result; the lane's own `Offset` is then left as it was.
    if (SubSplinePoints.Find([&](const auto& point) { return point->Position() == position; })) return {};
    // The lane takes over the offset of its newest point, and `PathPolarity` reads the sign of it.
    Offset = offset;
    const auto point = CreateChild<SubsplinePoint>("SubsplinePoint" + std::to_string(pointIndex), Sceneling());
    point->Sceneling()->SetPose(position, engine::Quaternion::Look(forward));
    point->Polarity = polarity;
    point->ParentCenterPoint = centerPoint;
    point->ParentSubSplinePath = this;
    point->Offset = offset;
    return SubSplinePoints.Add(point);
}

void RoadSubSplinePath::CleanUp() { DestroyAll(SubSplinePoints); }

// The lane drives in when its end is nearer to the centroid than its start; equal distances count
// as driving out. It needs at least one point.
bool RoadSubSplinePath::SubsplineDrivingIntoCrossroad(const Ref<SplinoCrossRoad>& crossRoad) const {
    return Distance(LastPosition(), crossRoad->centroid) < Distance(FirstPosition(), crossRoad->centroid);
}

void RoadSubSplinePath::OnObjectEnabled() {
    // The list is not among the described fields, so it is gathered again from the child objects
    // that `CreateSubsplinePoint` made.
    SubSplinePoints = GetComponentsInChildrenSafe<SubsplinePoint>(Sceneling());
}

// Makes sense only if at least one of the two roads has one lane. A is asked first, and B is taken
// unchecked when A is not such a road.
RoadType CenterPointPairs::OneLinerType() const {
    return (CenterPointA->ParentRoad->IsOneLineRoad() ? CenterPointA : CenterPointB)->ParentRoad->roadType;
}

Polarity CenterPointPairs::OneLinerPolarity() const {
    return OneLinerType() == RoadType::OnePositive ? Polarity::Positive : Polarity::Negative;
}

// The spline and both ends turn round together, so the turn still runs from A to B. A second call
// restores the first state.
void SubsplinePointPairs::Reverse() {
    TurnSplinoSpline->Reverse();
    std::swap(SubsplinePointA, SubsplinePointB);
    std::swap(ParentCenterPointA, ParentCenterPointB);
}

void MovePivot(const Ref<engine::Sceneling>& object, Vector3 pivot) {
    // Taken before the object moves. From x = 2 to a pivot at 5 the shift is 3, and a child at
    // local 4 goes to 1, which is still 6 in the world. With a rotated or scaled object, local and
    // world shifts would differ.
    const Vector3 shift = pivot - object->Position();
    object->SetPosition(pivot);
    for (const auto& child : object->Children()) child->SetLocalPosition(child->LocalPosition() - shift);
}

}
