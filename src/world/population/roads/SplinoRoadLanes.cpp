/*
 * Turns a street's centre points into lanes, cuts the street into sub-roads at junctions and
 * exports those outside crossroads as linked segments and routes. UpdateSubSplines builds the
 * full-length lanes and the map from centre points to lane points. UpdateSubroadSegments cuts the
 * same centre points into runs and repeats each lane's polarity and offset for them, so it has to
 * run after UpdateSubSplines. FinalizeRoad then exports whatever the last cut left. Polarity
 * changes reach the lane points through SubsplinesReferences, which must therefore match the
 * current lanes.
 */
#include "engine/splines/Spline.h"
#include "foundation/app/Layers.h"
#include "foundation/app/Tags.h"
#include "foundation/util/extensions/CustomVelmoExtensions.h"
#include "world/population/roads/SplinoCrossRoad.h"
#include "world/population/roads/SplinoRoad.h"
#include "world/vehicles/traffic/RoadGraph.h"

namespace App {

using engine::Ref;
using engine::Sceneling;

namespace {

struct LanePlan {
    Polarity polarity;
    float offset; ///< metres right of the spline
};

// The position in the plan becomes the lane's index, and CreateSubSpline marks even indexes as
// inner, so the order of the entries matters. With centerOffset 5 and spacingBetweenLines 5, two
// lanes each way lie at 5, 10, -5 and -10.
engine::List<LanePlan> PlanLanes(RoadType type, float inner, float outer) {
    using enum Polarity;
    switch (type) {
    case RoadType::OnePositiveOneNegative: return {{Positive, inner}, {Negative, -inner}};
    case RoadType::TwoPositiveTwoNegative:
        return {{Positive, inner}, {Positive, outer}, {Negative, -inner}, {Negative, -outer}};
    case RoadType::OnePositive: return {{Positive, inner}};
    case RoadType::OneNegative: return {{Negative, -inner}};
    case RoadType::TwoPositive: return {{Positive, inner}, {Positive, outer}};
    case RoadType::TwoNegative: return {{Negative, inner}, {Negative, outer}};
    }
    return {};
}

/// `speed` replaces the speeds of the points when it is given.
void ExportSegments(const Ref<Road>& road, const SplinoRoad::Points& points, std::optional<float> speed) {
    const std::string& roadName = road->Sceneling()->Name();
    for (int i = 0; i + 1 < points.Count(); ++i) {
        const engine::Vector3 from = points[i]->Position(), to = points[i + 1]->Position();
        // Two points at one place give no direction to look along. Skipping the pair leaves a gap
        // in the segment names but not in the links.
        if (from == to) continue;
        const auto segment =
            CreateChild<RoadSegment>("Segment_" + std::to_string(i) + "_" + roadName, road->Sceneling());
        const auto object = segment->Sceneling();
        object->SetPose(from, engine::Quaternion::Look(to - from));
        object->SetLayer(Layers::TrafficNode);
        object->SetTag(Tags::RoadSegment);
        segment->road = road;
        segment->maxSpeed = speed.value_or(points[i]->SegmentVehicleSpeed);
        // The object already looks at the next point, so in its own space the end lies straight
        // ahead and z holds the length, which FixOneSegmentRoad relies on.
        segment->endPoint = object->PointToLocal(to);
        segment->previousSegment = road->lastRoadSegment;
        (road->lastRoadSegment ? road->lastRoadSegment->nextSegment : road->firstRoadSegment) = segment;
        road->lastRoadSegment = segment;
    }
}

void ExportLane(const Ref<Road>& road, RoadSubSplinePath& lane) {
    const bool isOpposite = lane.PathPolarity() == Polarity::Negative;
    const std::string name = (isOpposite ? "OppositeRoute_" : "PositiveRoute_") + road->Sceneling()->Name();
    const auto route = road->routes.Add(CreateChild<TrafficRoute>(name, road->Sceneling()));
    route->road = road;
    route->offset = lane.Offset;
    route->polarity = isOpposite ? TrafficRoutePolarity::Opposite : TrafficRoutePolarity::Positive;
    lane.TrafficRoute = route;
}

}

void SplinoRoad::UpdateSubSplines() {
    DestroyAll(SubSplines);
    // The entries point into the lanes just destroyed, and an empty map also tells AddReference to
    // drop each centre point's old list.
    SubsplinesReferences.Clear();
    for (const auto [polarity, offset] : PlanLanes(roadType, centerOffset, centerOffset + spacingBetweenLines))
        SubSplines.Add(CreateSubSpline(polarity, offset, Sceneling(), CenterPoints, SubSplines.Count(), true));
    // Roads made by a crossroad keep the marks they were created with; on other roads each
    // referenced lane point is inverted once here.
    if (IsInnerCrossRoad) return;
    for (const auto& point : CenterPoints) UpdatePolaritySubsplines(point);
}

Ref<RoadSubSplinePath> SplinoRoad::CreateSubSpline(Polarity polarity, float offset,
                                                   const Ref<engine::Sceneling>& parent, const Points& points,
                                                   int index, bool addReference) {
    const bool isPositive = polarity == Polarity::Positive;
    const std::string name = (isPositive ? "SubsplinePathPositive_" : "SubsplinePathNegative_") + std::to_string(index);
    const auto lane = CreateChild<RoadSubSplinePath>(name, parent);
    lane->ParentRoad = this;
    lane->Index = index;
    lane->IsInner = index % 2 == 0;
    for (int i = 0; i < points.Count(); ++i) {
        // With four points a positive lane visits 0, 1, 2, 3 and a negative one 3, 2, 1, 0, so
        // each lane is ordered along its own direction of travel.
        const auto& center = points[isPositive ? i : points.Count() - 1 - i];
        const auto point = lane->CreateSubsplinePoint(center, polarity, offset, lane->SubSplinePoints.Count());
        if (point && addReference) AddReference(center, {lane, point});
    }
    return lane;
}

void SplinoRoad::AddReference(const Ref<CenterPoint>& point, const SubsplinePointReference& reference) {
    // The first reference since the map was cleared discards the point's old list; later lanes add
    // to it. The test must come first, because the lookup on the next line creates the entry.
    if (!SubsplinesReferences.Contains(point)) point->SubsplinePointReferences.Clear();
    SubsplinesReferences[point].Add(reference);
    point->SubsplinePointReferences.Add(reference);
}

// Rebuilds the map from the lane points that already exist, leaving lanes and marks as they are.
void SplinoRoad::RefreshSubsplineReferences() {
    SubsplinesReferences.Clear();
    for (const auto& lane : SubSplines)
        for (const auto& point : GetComponentsInChildrenSafe<SubsplinePoint>(lane->Sceneling()))
            AddReference(point->ParentCenterPoint, {lane, point});
}

// Works on the map, not on the point's own list. A second call restores the marks.
void SplinoRoad::UpdatePolaritySubsplines(const Ref<CenterPoint>& point) {
    for (const auto& reference : SubsplinesReferences.Get(point)) {
        Polarity& mark = reference.Point->Polarity;
        mark = mark == Polarity::Positive ? Polarity::Negative : Polarity::Positive;
    }
}

void SplinoRoad::ReversePolarity(const Ref<CenterPoint>& point) {
    point->ReversedPolarity = !point->ReversedPolarity;
    UpdatePolaritySubsplines(point);
}

void SplinoRoad::UpdateSubroadSegments() {
    DestroyAll(SubRoads);
    const int count = CenterPoints.Count();
    // A closed spline gets one extra step that returns to point 0, so the last run can reach the
    // start. With no points there are no steps, and the modulo below never divides by zero.
    const int steps = count > 0 && AssignedSpline && AssignedSpline->IsClosed() ? count + 1 : count;
    Points run;
    for (int i = 0; i < steps; ++i) {
        const auto& point = CenterPoints[i % count];
        run.AddUnique(point);
        // A junction ends a run only once the run has two points, so a junction at the very start
        // cuts nothing. For A, B, C, D, E with a junction at C the runs are A B C and C D E.
        if (i + 1 < steps && !(point->IsJunction() && run.Count() >= 2)) continue;
        AddSubRoad(run);
        // The junction also opens the next run, so neighbouring sub-roads meet without a gap.
        run = {point};
    }
}

SplinoCrossRoadReference SplinoRoad::FindEnclosingCrossRoad(const Points& run) const {
    const auto* enclosing = ConnectedCrossRoads.Find([&](const SplinoCrossRoadReference& reference) {
        // Points added by subdivision are exempt from the bounds test; each other point of the run
        // has to lie inside.
        return reference.CrossRoad && std::ranges::all_of(run, [&](const auto& point) {
                   return point->SubdividedPoint || reference.CrossRoad->crossroadBounds.Contains(point->Position());
               });
    });
    engine::List<Ref<SplinoCrossRoad>> touched;
    for (const auto& point : run)
        if (point->AssociatedCrossroad) touched.AddUnique(point->AssociatedCrossroad);
    // A run that touches two crossroads connects them and belongs to neither, even if one's bounds
    // hold all of it.
    return enclosing && touched.Count() <= 1 ? *enclosing : SplinoCrossRoadReference();
}

void SplinoRoad::AddSubRoad(const Points& run) {
    const auto subRoad = CreateChild<SubRoad>("SubRoad" + std::to_string(SubRoads.Count()), Sceneling());
    subRoad->ParentRoad = this;
    subRoad->CenterPoints = run;
    subRoad->CrossRoadReference = FindEnclosingCrossRoad(run);
    if (subRoad->CrossRoadReference.CrossRoad)
        for (const auto& point : run) point->InnerCrossroadCP = true;
    for (int i = 0; i < SubSplines.Count(); ++i) {
        const RoadSubSplinePath& lane = *SubSplines[i];
        // The copies stay out of the reference map, so polarity changes act on the full-length
        // lanes only.
        subRoad->SubSplinePaths.Add(
            CreateSubSpline(lane.PathPolarity(), lane.Offset, subRoad->Sceneling(), run, i, false));
    }
    SubRoads.Add(subRoad);
}

void SplinoRoad::FinalizeRoad(const Ref<engine::Sceneling>& parent, int firstRoadNumber, bool innerRoad,
                              bool optimized) {
    int number = firstRoadNumber;
    for (const auto& subRoad : SubRoads) {
        // Runs inside a crossroad are not exported here and use up no number.
        if (subRoad->CrossRoadReference.CrossRoad) continue;
        const auto road = subRoad->TrafficRoad = CreateChild<Road>("Road" + std::to_string(number++), parent);
        Points points = subRoad->CenterPoints;
        if (optimized)
            points.RemoveAll([](const auto& point) { return !point->SplinoCP && !point->AssociatedCrossroad; });
        ExportSegments(road, points, innerRoad ? std::optional(minSpeed) : std::nullopt);
        // Happens when fewer than two points remain or all of them coincide. Later steps read
        // firstRoadSegment without checking it.
        if (!road->firstRoadSegment)
            engine::Raise(subRoad->Sceneling()->Name() + " of " + ToString() + " has no length");
        for (const auto& lane : subRoad->SubSplinePaths) ExportLane(road, *lane);
    }
}

}
