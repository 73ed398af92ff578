/*
 * Samples a road's spline into centre points and works out from them where vehicles slow down and
 * how fast each stretch is driven. An update runs from centre points through sub-splines to
 * sub-roads, and then passes the new centre points on to the connected crossings. Sampling marks
 * bends and junctions, adds points around the marks, measures the gaps and finally evens out the
 * speeds of neighbours. The centre points are child objects of the road, and a rebuild destroys
 * them, so references held elsewhere have to be fetched again.
 */
#include "world/population/roads/SplinoRoad.h"
#include "engine/core/Describe.h"
#include "engine/splines/Spline.h"
#include "foundation/util/extensions/CustomVelmoExtensions.h"
#include "world/population/roads/SplinoCrossRoad.h"

ENGINE_DESCRIBE(App::SplinoRoad) {
    ENGINE_FIELD(roadType);
    ENGINE_FIELD(centerOffset);
    ENGINE_FIELD(spacingBetweenLines);
    ENGINE_FIELD(stepSize);
    ENGINE_FIELD(dotProductThreshold);
    ENGINE_FIELD(turnDetectionAngleThreshold);
    ENGINE_FIELD(turnDetectionDistanceThreshold);
    ENGINE_FIELD(minSpeed);
    ENGINE_FIELD(maxSpeed);
    ENGINE_FIELD(segmentDistanceToSpeedMultiplier);
    ENGINE_FIELD(slowDownSegmentOffset);
    ENGINE_FIELD(centroid);
    ENGINE_FIELD(AssignedSpline);
    ENGINE_FIELD(ConnectedCrossRoads);
    ENGINE_FIELD(CenterPoints);
    ENGINE_FIELD(SubSplines);
    ENGINE_FIELD(SubRoads);
    ENGINE_FIELD(IsInnerCrossRoad);
    ENGINE_FIELD(IsInnerCrossRoadSubroad);
    ENGINE_FIELD(StartsFromOneLinerRoad);
    ENGINE_FIELD(EndsInOneLinerRoad);
}

namespace App {

using engine::Ref;
using engine::Vector3;

void SplinoRoad::OnObjectCreated() {
    UpdateSubroadSegments();
    RefreshSubsplineReferences();
}

void SplinoRoad::UpdateRoad(bool reloadCrossroads, bool updateCenterPoints, bool updateSubSplines,
                            bool updateSubRoads) {
    if (updateCenterPoints) UpdateCenterPoints();
    if (updateSubSplines) UpdateSubSplines();
    if (updateSubRoads) UpdateSubroadSegments();
    // Runs after new centre points even if no reload was asked for, since the crossings would
    // otherwise keep references to destroyed ones.
    if ((reloadCrossroads || updateCenterPoints) && !IsInnerCrossRoad) RefreshCrossRoadPoints();
}

void SplinoRoad::RefreshCrossRoadPoints() const {
    for (const auto& reference : ConnectedCrossRoads) {
        SplinoCrossRoad& crossRoad = *reference.CrossRoad;
        // Rebuilds the list from all roads of the crossing, not just this one. Pairs and turns
        // stay untouched until SplinoCrossRoad::UpdateCrossRoad.
        crossRoad.CenterPoints.Clear();
        for (const auto& road : crossRoad.ConnectedRoads)
            for (const auto& controlPoint : crossRoad.SplinoConnection->Points())
                if (const auto point = road->GetAssociatedCenterPoint(controlPoint))
                    crossRoad.CenterPoints.Add(point)->AssociatedCrossroad = reference.CrossRoad;
    }
}

void SplinoRoad::RefreshSettingsFromSpline() {
    const auto settings = AssignedSpline->FindComponent<RoadSplineSettings>();
    roadType = settings->roadType;
    centerOffset = settings->centerOffset;
    spacingBetweenLines = settings->spacingBetweenLines;
}

// Reverses the spline alone; the centre points keep the old direction until the next UpdateRoad.
void SplinoRoad::FlipDirection() { AssignedSpline->Reverse(); }

void SplinoRoad::UpdateCentroid() {
    // Takes the middle entry of the list, not an average: index 2 for four points as well as for
    // five. The list must not be empty.
    centroid = CenterPoints[CenterPoints.Count() / 2]->Position();
    MovePivot(Sceneling(), centroid);
}

std::string SplinoRoad::ToString() const { return AssignedSpline ? AssignedSpline->Sceneling()->Name() : Path(); }

void SplinoRoad::UpdateCenterPoints() {
    // A road without a spline keeps the points it has; the through roads of a crossing rely on
    // this.
    if (!AssignedSpline) return;
    DestroyAll(CenterPoints);
    // Catches centre points that are still children of the road but no longer in its list.
    Points strays = GetComponentsInChildrenSafe<CenterPoint>(Sceneling());
    DestroyAll(strays);
    CenterPoints = GetCenterPointsOnCurve();
    RecalculateMeansSpeed();
}

SplinoRoad::Points SplinoRoad::GetCenterPointsOnCurve() {
    Points points = SampleSpline();
    // The marks must be set before the subdivision, which works around them, and the distances
    // measured after it, because inserted points change who is next to whom.
    CalculateSlowDownCenterPoints(points);
    if (!IsInnerCrossRoad) points = SubdivideCenterPoints(points, 1);
    RecalculateSegmentDistances(points);
    for (const auto& point : points) {
        // Moving each point to the end in turn leaves the children in road order, although
        // inserted points were created later than the samples.
        point->Sceneling()->SetSiblingIndex(Sceneling()->ChildCount() - 1);
        point->CalculateSegmentSpeed();
    }
    return points;
}

SplinoRoad::Points SplinoRoad::SampleSpline() {
    const engine::Spline& spline = *AssignedSpline;
    const auto& controlPoints = spline.Points();
    if (controlPoints.IsEmpty()) engine::Raise("the spline has no control points");
    // A step of 0 would never advance the loop below. Written this way, the test also rejects NaN.
    if (!(stepSize > 0)) engine::Raise("the step size must be above 0");

    Points points;
    const auto add = [&](Vector3 position, Vector3 forward, const Ref<engine::SplinePoint>& controlPoint,
                         float distance) {
        points.Add(AddCenterPoint(Sceneling(), this, position, forward, controlPoint, distance, points.Count() + 1));
    };
    Vector3 last = spline.PositionAt(0), previousDirection;
    add(last, (spline.PositionAt(stepSize) - last).Unit(), controlPoints.First(), 0);

    // Control points are taken in turn, so one that lies less than a step behind another is not stepped over.
    int next = 1;
    // Runs one step past the length so that the end is reached when the length is no multiple of
    // the step, and longer while control points are left. Control points at the position of the
    // last point are skipped, as no direction can be drawn to them.
    for (float h = stepSize; h <= spline.Length() + stepSize || next < controlPoints.Count(); h += stepSize) {
        while (next < controlPoints.Count() && spline.PositionAt(controlPoints[next]->Distance()) == last) ++next;
        // Arc lengths are sums, so "exactly at h" needs a margin.
        if (next < controlPoints.Count() && controlPoints[next]->Distance() <= h + 1e-3f) {
            const auto& controlPoint = controlPoints[next++];
            const Vector3 position = spline.PositionAt(controlPoint->Distance());
            previousDirection = (position - last).Unit();
            add(position, previousDirection, controlPoint, controlPoint->Distance());
            last = position;
            // The loop's own increment still follows: with a step of 2 and a control point at 5, h
            // becomes 7 here and 9 on the next pass.
            h = controlPoint->Distance() + stepSize;
            continue;
        }
        const Vector3 position = spline.PositionAt(h);
        if (position == last) continue;
        const Vector3 direction = (position - last).Unit();
        // The value is 0 for a straight line and grows with the bend. At a threshold of 0.01 a
        // bend of 5 degrees (0.004) adds no point, while one of 10 degrees (0.015) does.
        if (std::abs(1 - Dot(previousDirection, direction)) >= std::abs(dotProductThreshold))
            add(position, direction, {}, h);
        // Moves on even when no point was added, so each step is compared with the one before it,
        // not with the last point kept.
        last = position;
        previousDirection = direction;
    }
    return points;
}

void SplinoRoad::CalculateSlowDownCenterPoints(const Points& points) const {
    // The last point has no successor to compare with and is not marked here.
    for (int i = 0; i + 1 < points.Count(); ++i) {
        CenterPoint &point = *points[i], &next = *points[i + 1];
        const float angle = Angle(point.ForwardDirection().Flat().Unit(), next.ForwardDirection().Flat().Unit());
        // A turn needs both a large enough angle and a short enough gap. A point is also marked if
        // it or a direct neighbour is a junction.
        const bool isTurn = angle >= turnDetectionAngleThreshold &&
                            Distance(point.Position(), next.Position()) < turnDetectionDistanceThreshold;
        point.SlowDownCenterPoint = isTurn || point.IsJunction() || next.IsJunction() ||
                                    (i > 0 && points[i - 1]->IsJunction()) || point.InnerCrossroadCP;
        if (point.SlowDownCenterPoint) point.Sceneling()->SetName("slowDown_" + point.Sceneling()->Name());
    }
}

// Puts a point at slowDownSegmentOffset before and after each slow-down point, unless another
// point already lies in that range. For a point at 20 and an offset of 5, that means one at 15 and
// one at 25. No points are added between two neighbouring junctions.
SplinoRoad::Points SplinoRoad::SubdivideCenterPoints(const Points& points, int iteration) {
    if (iteration <= 0) return points;
    Points output;
    int number = 0;
    const auto rename = [&](const Ref<CenterPoint>& point, const char* name) {
        point->Sceneling()->SetName(name + std::to_string(number));
    };
    for (int i = 0; i < points.Count(); ++i) {
        const Ref<CenterPoint>& point = points[i];
        ++number;
        if (!point->SlowDownCenterPoint) {
            output.Add(point);
            continue;
        }
        const auto hasOtherPoint = [&](float from, float to) {
            return points.Find([&](const auto& other) {
                return other != point && other->DistanceOnSpline >= from && other->DistanceOnSpline <= to;
            });
        };
        const auto insert = [&](float distance, float sign) {
            const Vector3 position = AssignedSpline->PositionAt(distance);
            // The sign keeps the direction along the road: for a point inserted before, the
            // difference points backwards and is turned round.
            const Vector3 forward = ((position - point->Position()) * sign).Unit();
            const auto added = output.Add(AddCenterPoint(Sceneling(), this, position, forward, {}, distance, number));
            // Keeps turns from attaching to this point, as LanePointsMarked skips it.
            added->SubdividedPoint = true;
            return added;
        };
        const float here = point->DistanceOnSpline, length = AssignedSpline->Length();
        const float before = engine::Clamp(here - slowDownSegmentOffset, 0, length);
        const float after = engine::Clamp(here + slowDownSegmentOffset, 0, length);

        if (i == 0 || hasOtherPoint(before, here)) {
            rename(point, "SlowDown_CenterPoint");
        } else if (points[i - 1]->IsJunction() && point->IsJunction()) {
            // Added here because the rest of the pass is skipped, so nothing is inserted after
            // this junction either.
            rename(output.Add(point), "CenterPoint");
            continue;
        } else {
            rename(insert(before, -1), "CenterPointAddedBefore");
            ++number;
            rename(point, "CenterPoint");
        }
        output.Add(point);

        if (i + 1 == points.Count() || hasOtherPoint(here, after)) continue;
        if (points[i + 1]->IsJunction() && point->IsJunction()) {
            rename(point, "CenterPoint");
        } else {
            const auto added = insert(after, 1);
            ++number;
            rename(added, "CenterPointAddedAfter");
        }
    }

    Points ascending;
    // Drops a point that lies no further along than the entry before it, as when the ranges of two
    // marks overlap: of 10, 12, 11 and 13, the 11 goes. Its object stays under the road until the
    // next UpdateCenterPoints collects the strays.
    for (int i = 0; i < output.Count(); ++i)
        if (i == 0 || output[i]->DistanceOnSpline > output[i - 1]->DistanceOnSpline) ascending.Add(output[i]);
    return IsInnerCrossRoad ? ascending : SubdivideCenterPoints(ascending, iteration - 1);
}

void SplinoRoad::RecalculateSegmentDistances(const Points& points) {
    for (int i = 0; i < points.Count(); ++i) {
        float sum = 0;
        int neighbours = 0;
        for (const int other : {i - 1, i + 1}) {
            if (other < 0 || other >= points.Count()) continue;
            sum += Distance(points[i]->Position(), points[other]->Position());
            ++neighbours;
        }
        // The mean gap to the neighbours: 4 and 6 give 5, and an end point uses its only gap. The
        // lower bound of 1 avoids a division by zero for a single point, which gets 0.
        points[i]->CalculatedSegmentDistance = sum / float(std::max(neighbours, 1));
    }
}

void SplinoRoad::RecalculateMeansSpeed() {
    for (int i = 0; i + 1 < CenterPoints.Count(); ++i) {
        CenterPoint &point = *CenterPoints[i], &next = *CenterPoints[i + 1];
        // Both speeds are worked out anew for each couple, so a mean from the previous pass does
        // not carry over. If they come out as 10, 20 and 40, the first pass sets 15 and 15, the
        // second 30 and 30, which leaves 15, 30, 30.
        point.CalculateSegmentSpeed();
        next.CalculateSegmentSpeed();
        point.SegmentVehicleSpeed = next.SegmentVehicleSpeed =
            (point.SegmentVehicleSpeed + next.SegmentVehicleSpeed) / 2;
    }
}

Ref<CenterPoint> SplinoRoad::AddCenterPoint(const Ref<engine::Sceneling>& parent, const Ref<SplinoRoad>& road,
                                            Vector3 position, Vector3 forward,
                                            const Ref<engine::SplinePoint>& controlPoint, float distanceOnSpline,
                                            int number) {
    const auto point = CreateChild<CenterPoint>("CenterPoint" + std::to_string(number), parent);
    point->SplinoCP = controlPoint;
    point->ParentRoad = road;
    point->SetPosition(position);
    point->SetForwardDirection(forward);
    point->DistanceOnSpline = distanceOnSpline;
    return point;
}

Ref<CenterPoint> SplinoRoad::CloneCenterPoint(const Ref<CenterPoint>& source, const Ref<engine::Sceneling>& parent,
                                              const Ref<SplinoRoad>& road) {
    // The copy keeps the control point, so it can be found by it on the new road. Marks for
    // slowing down or subdivision are not taken over, and each copy is named "CenterPoint0".
    return AddCenterPoint(parent, road, source->Position(), source->ForwardDirection(), source->SplinoCP,
                          source->DistanceOnSpline, 0);
}

Ref<CenterPoint> SplinoRoad::GetAssociatedCenterPoint(const Ref<engine::SplinePoint>& controlPoint) const {
    // Pass a control point that is set: samples between control points store null there and would
    // match null. Destroyed entries are skipped, and the result is null if no point belongs to it.
    const auto* found = CenterPoints.Find([&](const auto& point) { return point && point->SplinoCP == controlPoint; });
    return found ? *found : nullptr;
}

}
