#include "world/population/roads/RoadGenerator.h"
#include "engine/physics/Collider.h"
#include "engine/scene/Scene.h"
#include "engine/splines/Spline.h"
#include "foundation/util/extensions/CustomVelmoExtensions.h"
#include "world/population/roads/RoadDescription.h"
#include "world/population/roads/SplinoCrossRoad.h"
#include "world/population/roads/SplinoRoad.h"
#include "world/population/roads/SplinoTraffic.h"
#include "world/vehicles/traffic/RoadGraph.h"
#include "world/vehicles/traffic/TrafficManager.h"
#include <fstream>

namespace App {

using engine::Ref;
using engine::Vector3;

namespace {

constexpr float SharpTurnAngle = 45;  ///< degrees from which a way through a crossing is a sharp curve
constexpr float PassingClearance = 3; ///< metres between two lanes on which cars can pass each other

/// Cars see the rules of a crossing only from the last segment of their lane, so that segment must not be a stub.
/// Centre points near a junction that lie on a straight line anyway are removed.
void LengthenApproaches(SplinoRoad& road) {
    auto& points = road.CenterPoints;
    const auto isNear = [&](int index, int other) {
        return points[other]->IsJunction() &&
               std::abs(points[other]->DistanceOnSpline - points[index]->DistanceOnSpline) <
                   road.slowDownSegmentOffset - 1;
    };
    for (int i = 1; i + 1 < points.Count(); ++i) {
        const Vector3 here = points[i]->Position();
        if (points[i]->SplinoCP || !(isNear(i, i - 1) || isNear(i, i + 1))) continue;
        if (Angle(here - points[i - 1]->Position(), points[i + 1]->Position() - here) > 2) continue;
        points[i]->Sceneling()->DestroyNow();
        points.RemoveAt(i--);
    }
    SplinoRoad::RecalculateSegmentDistances(points);
}

Vector3 TravelDirection(const SubsplinePointReference& reference) {
    const Vector3 forward = reference.Point->ParentCenterPoint->ForwardDirection();
    return reference.AssignedPath->PathPolarity() == Polarity::Positive ? forward : -forward;
}

bool IsIncoming(const SubsplinePointReference& reference, const SplinoCrossRoad& crossRoad) {
    return Dot(TravelDirection(reference), crossRoad.centroid - reference.Point->ParentCenterPoint->Position()) > 0;
}

/// Turns are made between lane points of opposite marks and in a direction that depends on how the roads were drawn.
/// This gives all incoming lanes one mark, and lets every turn start on one of them.
void BuildTurns(SplinoCrossRoad& crossRoad) {
    for (const auto& point : crossRoad.CenterPoints) {
        const auto& lane = point->SubsplinePointReferences.First();
        if (IsIncoming(lane, crossRoad) != (lane.Point->Polarity == Polarity::Negative))
            point->ParentRoad->ReversePolarity(point);
    }
    // A road that only touches the crossing with both its ends has no way through it but a turn into itself.
    crossRoad.UpdateSubRoadsReferences();
    crossRoad.CrossroadFromOneRoad = true;
    for (const auto& through : crossRoad.ContainedSubroads)
        crossRoad.ForbiddenConnections.Add({through->ParentRoad, through->ParentRoad, true});
    crossRoad.UpdateCrossRoad(true);

    for (const auto& turn : crossRoad.Turns()) {
        const SubsplinePointPairs& pair = *turn->PairsReference;
        if (!IsIncoming(pair.SubsplinePointA, crossRoad)) turn->ReverseTurn();
        // The bulge towards the centroid would lead a car that goes straight on into the oncoming lane.
        const Vector3 from = pair.SubsplinePointA.Point->Position(), to = pair.SubsplinePointB.Point->Position();
        const Vector3 in = TravelDirection(pair.SubsplinePointA), out = TravelDirection(pair.SubsplinePointB);
        if (Angle(in, out) >= SharpTurnAngle) continue;
        pair.TurnSplinoSpline->Points()[1]->Sceneling()->SetPosition((from + to) / 2 +
                                                                     (in - out) * (Distance(from, to) / 8));
        pair.TurnSplinoSpline->MarkChanged();
    }
}

/// Lets the lanes of neighbouring segments meet on the bisector of their corner.
void MitreCorners(const Road& road) {
    for (auto segment = road.firstRoadSegment; segment->nextSegment; segment = segment->nextSegment) {
        const auto next = segment->nextSegment;
        const float turn =
            SignedAngle(segment->Sceneling()->Forward().Flat(), next->Sceneling()->Forward().Flat(), Vector3::Up);
        segment->endTangent = std::tan(turn / 2 * engine::ToRadians);
        next->beginTangent = -segment->endTangent;
    }
}

/// Degrees that a lane turns to the right from its start to its end.
float TurnOf(const TrafficRoute& route) {
    const auto heading = [](const TrafficRoute& lane, const Ref<RoadSegment>& segment) {
        return (lane.GetRotation(segment) * Vector3::Forward).Flat();
    };
    const auto& arriving = route.beginConnector->motherRoute;
    const auto& leaving = route.endConnector->motherRoute;
    return SignedAngle(heading(*arriving, arriving->GetEndSegment()), heading(*leaving, leaving->GetBeginSegment()),
                       Vector3::Up);
}

bool PassTooClosely(const TrafficRoute& a, const TrafficRoute& b) {
    Ref<RoadSegment> segment;
    for (float along = 0; along < a.road->Length; along += 0.5f) {
        const Vector3 position = a.GetPosition(along, segment);
        if (Distance(b.GetClosestPosition(position, segment), position) < PassingClearance) return true;
    }
    return false;
}

/// The export only keeps cars out of lanes whose chords cross. Here curves that brush each other wait too.
void WriteRightOfWay(const Crossroads& crossroads, float throughSpeed) {
    const auto routes = GetComponentsInChildrenSafe<TrafficRoute>(crossroads.Sceneling());
    for (int i = 0; i < routes.Count(); ++i) {
        const auto& route = routes[i];
        route->sharpCurved = std::abs(TurnOf(*route)) >= SharpTurnAngle;
        for (auto segment = route->road->firstRoadSegment; segment; segment = segment->nextSegment)
            segment->maxSpeed = std::min(segment->maxSpeed, throughSpeed);
        // Cars that come from the same lane follow each other anyway.
        route->mustBeEmptyRoutes.RemoveAll(
            [&](const auto& other) { return other->beginConnector == route->beginConnector; });
        for (const auto& other : routes.Span().first(i)) {
            if (other->beginConnector == route->beginConnector || other->road == route->road) continue;
            if (!route->mustBeEmptyRoutes.Contains(other) && !PassTooClosely(*route, *other)) continue;
            route->mustBeEmptyRoutes.AddUnique(other);
            other->mustBeEmptyRoutes.AddUnique(route);
        }
    }
}

/// Spawners find roads by these. The roads inside crossings get none, so that no car appears there.
void AddQueryColliders(const Road& road) {
    for (auto segment = road.firstRoadSegment; segment; segment = segment->nextSegment) {
        const auto box = segment->Sceneling()->AddComponent<engine::BoxCollider>();
        box->SetTrigger(true);
        box->SetCenter({0, -0.5f, segment->Length / 2}); // below the surface, where no other query meets it
        box->SetSize({0.2f, 0.2f, segment->Length});
    }
}

/// Where a car finds itself that joins the lane at a place beside it: it looks from the lane's begin on.
Ref<RoadSegment> SegmentOnJoining(const TrafficRoute& lane, Vector3 place) {
    auto segment = lane.GetBeginSegment();
    while (lane.GetSegmentRemainDistance(segment, place).z < 0 && lane.GetNextSegment(segment))
        segment = lane.GetNextSegment(segment);
    return segment;
}

/// Pursuers appear where a segment begins, and a long straight is a single one. So stubs lie on it that lead onto a
/// lane, each too short for traffic to appear there.
void AddStarts(const Road& road, const Ref<engine::Sceneling>& parent) {
    constexpr float Long = 100, Apart = 30, Length = 8; // metres
    for (auto segment = road.firstRoadSegment; segment; segment = segment->nextSegment) {
        const int parts = segment->Length > Long ? int(std::ceil(segment->Length / Apart)) : 1;
        for (int i = 1; i < parts; ++i) {
            const Vector3 place = Lerp(segment->Position(), segment->GetEndPosition(), float(i) / float(parts));
            const auto* joined =
                road.routes.Find([&](const auto& lane) { return SegmentOnJoining(*lane, place) == segment; });
            if (!joined) continue;
            const auto start = CreateChild<Road>("Start " + std::to_string(parent->ChildCount() + 1), parent);
            const auto stub = CreateChild<RoadSegment>("Segment", start->Sceneling());
            stub->Sceneling()->SetPose(place, segment->Sceneling()->Rotation());
            stub->endPoint = {0, 0, Length};
            stub->maxSpeed = segment->maxSpeed;
            const auto lane = start->routes.Add(CreateChild<TrafficRoute>("Lane", start->Sceneling()));
            lane->polarity = (*joined)->polarity;
            lane->endConnector = (*joined)->beginConnector;
            start->firstRoadSegment = start->lastRoadSegment = stub;
            stub->road = lane->road = start;
            start->SetUp();
            AddQueryColliders(*start);
        }
    }
}

}

Ref<TrafficManager> GenerateRoads(engine::Json description) {
    const auto traffic = ReadRoadDescription(description);
    const auto crossRoads = GetComponentsInChildrenSafe<SplinoCrossRoad>(traffic->Sceneling());
    traffic->UpdateSpeeds(); // roads are sampled with the settings they have by then
    traffic->UpdateAllRoads(false, true, false, false);
    for (const auto& road : GetComponentsInChildrenSafe<SplinoRoad>(traffic->Sceneling())) LengthenApproaches(*road);
    traffic->UpdateAllRoads(false, false, true, false);
    for (const auto& crossRoad : crossRoads) crossRoad->UpdateCentroid();
    traffic->UpdateAllRoads(false, false, false, true);
    for (const auto& crossRoad : crossRoads) BuildTurns(*crossRoad);

    const auto manager = traffic->FinalizeAllRoads(false);
    SplinoTraffic::FixGeneratedTraffic(manager);
    for (const auto& road : GetComponentsInChildrenSafe<Road>(manager->Sceneling())) MitreCorners(*road);
    const auto starts = engine::Sceneling::Create("Starts", manager->Sceneling());
    for (const auto& road : manager->FindInChildren<RoadsContainer>()->roads) {
        AddQueryColliders(*road);
        AddStarts(*road, starts);
    }
    for (const auto& crossroads : GetComponentsInChildrenSafe<Crossroads>(manager->Sceneling()))
        WriteRightOfWay(*crossroads, (traffic->minCarSpeed + traffic->maxCarSpeed) / 2);
    traffic->Sceneling()->DestroyNow();
    return manager;
}

void GenerateRoadFile(const std::filesystem::path& description, const std::filesystem::path& output) {
    engine::Scenes::SetActive(engine::Scenes::Create("Roads"));
    const std::string text = WriteRoadGraph(GenerateRoads(engine::JsonDocument::Read(description).Root()));
    std::ofstream file(output);
    file << "// Generated from " << description.filename().string() << " by tools/content/make road_graphs.\n" << text;
    if (!file.flush()) engine::Raise("Cannot write " + output.string());
}

}
