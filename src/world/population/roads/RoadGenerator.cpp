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

/// One way over a large crossing. It consists of several lanes, so that others needn't wait until it is empty from end
/// to end. Turning cars are slow, because people walk on the zebras.
class Passage {
public:
    /// Replaces the lane that leads from stop line to stop line.
    Passage(const TrafficRoute& whole, float throughSpeed)
        : begin(whole.beginConnector),
          end(whole.endConnector),
          isTurn(std::abs(TurnOf(whole)) >= SharpTurnAngle),
          m_Speed(isTurn ? 1.8f : throughSpeed) {
        isTurn ? Bend() : Cut(whole);
        lanes.Last()->endConnector = end;
        end->childRoutes.Add(lanes.Last());
    }

    /// Whether a car on a lane of the other way is about to cross this one when a car from the stop line gets there.
    bool MustWaitFor(const Passage& other, int lane) const {
        constexpr float CarLength = 4, Margin = 0.5f; // metres, seconds
        constexpr float SameDirection = 30;           // degrees
        for (const Place& here : m_Places)
            for (const Place& there : other.m_Places) {
                const bool isAhead = lane > 0 && Angle(here.heading, there.heading) < SameDirection; // and drives on
                if (isAhead || Distance(here.position, there.position) > PassingClearance) continue;
                const float arrival = TimeTo(here.along);
                const float first = other.TimeTo(there.along) - other.TimeTo(other.m_Ends[lane + 1]);
                const float last = other.TimeTo(there.along + CarLength) - other.TimeTo(other.m_Ends[lane]);
                if (first < arrival + Margin && last > arrival) return true;
            }
        return false;
    }

    Ref<RouteConnector> begin, end;
    bool isTurn;
    engine::List<Ref<TrafficRoute>> lanes;

private:
    struct Place {
        Vector3 position, heading;
        float along; ///< metres from the stop line
    };
    static constexpr float LaneLength = 6; ///< metres, more or less

    /// Straight on.
    void Cut(const TrafficRoute& whole) {
        const int count = int(std::round(whole.road->Length / LaneLength));
        Ref<RoadSegment> segment;
        const auto joint = [&](int i) {
            return whole.GetPosition(whole.road->Length * float(i) / float(count), segment);
        };
        for (int i = 0; i < count; ++i) AddLane({joint(i), joint(i + 1)});
    }

    /// Straight over both zebras, and between them in an arc.
    void Bend() {
        constexpr float Straight = 5, MinRadius = 6, Chord = 2; // metres
        const auto &arriving = *begin->motherRoute, &leaving = *end->motherRoute;
        const Vector3 from = arriving.GetEndPosition(), to = leaving.GetBeginPosition();
        const Vector3 in = arriving.GetRotation(arriving.GetEndSegment()) * Vector3::Forward;
        const Vector3 out = leaving.GetRotation(leaving.GetBeginSegment()) * Vector3::Forward;
        const Vector3 corner = from + in * (Cross(to - from, out).y / Cross(in, out).y);
        const float turn = SignedAngle(in, out, Vector3::Up),
                    tangent = std::tan(std::abs(turn) / 2 * engine::ToRadians);
        const float room = std::min(Distance(from, corner), Distance(corner, to));
        const float reach = std::min(std::max(room - Straight, MinRadius * tangent), room), radius = reach / tangent;

        const Vector3 start = corner - in * reach, finish = corner + out * reach;
        const Vector3 centre = start + Cross(Vector3::Up, in) * std::copysign(radius, turn);
        const float length = radius * std::abs(turn) * engine::ToRadians;
        const int count = int(std::round(length / LaneLength)), chords = int(std::round(length / float(count) / Chord));
        if (reach < Distance(from, corner)) AddLane({from, start});
        for (int i = 0; i < count; ++i) {
            engine::List<Vector3> corners;
            for (int chord = i * chords; chord <= (i + 1) * chords; ++chord)
                corners.Add(centre + engine::Quaternion::Euler(0, turn * float(chord) / float(count * chords), 0) *
                                         (start - centre));
            AddLane(corners);
        }
        if (reach < Distance(corner, to)) AddLane({finish, to});
    }

    void AddLane(const engine::List<Vector3>& corners) {
        const auto crossroads = begin->Sceneling()->Parent();
        const auto road = CreateChild<Road>("Road" + std::to_string(crossroads->ChildCount()), crossroads);
        for (int i = 1; i < corners.Count(); ++i) {
            const auto segment = CreateChild<RoadSegment>("Segment", road->Sceneling());
            segment->Sceneling()->SetPose(corners[i - 1], engine::Quaternion::Look(corners[i] - corners[i - 1]));
            segment->endPoint = {0, 0, Distance(corners[i - 1], corners[i])};
            segment->maxSpeed = isTurn ? m_Speed / 0.75f : m_Speed;
            segment->road = road;
            segment->previousSegment = road->lastRoadSegment;
            (road->lastRoadSegment ? road->lastRoadSegment->nextSegment : road->firstRoadSegment) = segment;
            road->lastRoadSegment = segment;
        }
        const auto lane = road->routes.Add(CreateChild<TrafficRoute>("Lane", road->Sceneling()));
        lane->road = road;
        lane->sharpCurved = isTurn;
        road->SetUp();

        auto joint = begin;
        if (!lanes.IsEmpty()) {
            joint = CreateChild<RouteConnector>("Joint", crossroads);
            joint->SetPosition(corners.First());
            joint->motherRoute = lanes.Last();
            lanes.Last()->endConnector = joint;
        }
        lane->beginConnector = joint;
        joint->childRoutes.Add(lane);
        lanes.Add(lane);

        Ref<RoadSegment> segment;
        for (float along = 0; along < road->Length; along += 0.5f) {
            const Vector3 position = lane->GetPosition(along, segment);
            m_Places.push_back({position, segment->Sceneling()->Forward(), m_Ends.back() + along});
        }
        m_Ends.push_back(m_Ends.back() + road->Length);
    }

    /// Seconds from the stop line, where the car stood.
    float TimeTo(float along) const {
        constexpr float Acceleration = 2.5f;                        // metres per second, and per second
        const float start = m_Speed * m_Speed / (2 * Acceleration); // metres
        return along < start ? std::sqrt(2 * along / Acceleration) : (along + start) / m_Speed;
    }

    float m_Speed; ///< metres per second
    std::vector<Place> m_Places;
    std::vector<float> m_Ends{0}; ///< metres from the stop line to where the lanes end, after a 0
};

void CutLanes(const Crossroads& crossroads, float throughSpeed) {
    auto lanes = GetComponentsInChildrenSafe<TrafficRoute>(crossroads.Sceneling());
    // Whoever turns left crosses nearly all others.
    for (int i = lanes.Count(); i-- > 0;) {
        const auto isAlternative = [&](const auto& lane) {
            return lane != lanes[i] && lane->beginConnector == lanes[i]->beginConnector;
        };
        if (TurnOf(*lanes[i]) <= -SharpTurnAngle && lanes.Find(isAlternative)) lanes.RemoveAt(i);
    }
    const auto roads = GetComponentsInChildrenSafe<Road>(crossroads.Sceneling());
    for (const auto& connector : GetComponentsInChildrenSafe<RouteConnector>(crossroads.Sceneling()))
        connector->childRoutes.Clear();
    std::vector<Passage> passages;
    for (const auto& lane : lanes) passages.emplace_back(*lane, throughSpeed);
    for (const auto& road : roads) road->Sceneling()->DestroyNow();

    for (const Passage& passage : passages) {
        auto& mustBeEmpty = passage.lanes.First()->mustBeEmptyRoutes;
        if (passage.isTurn)
            mustBeEmpty = {passage.lanes[0], passage.lanes[1]}; // a second slow car would stop on the zebra
        for (const Passage& other : passages)
            for (int lane = 0; lane < other.lanes.Count() && other.begin != passage.begin; ++lane)
                if (passage.MustWaitFor(other, lane)) mustBeEmpty.Add(other.lanes[lane]);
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
    const float throughSpeed = (traffic->minCarSpeed + traffic->maxCarSpeed) / 2;
    for (const auto& crossroads : GetComponentsInChildrenSafe<Crossroads>(manager->Sceneling())) {
        constexpr float Large = 20; // metres
        const auto roads = GetComponentsInChildrenSafe<Road>(crossroads->Sceneling());
        const bool isLarge = roads.Find([](const auto& road) { return road->Length > Large; });
        (isLarge ? CutLanes : WriteRightOfWay)(*crossroads, throughSpeed);
    }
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
