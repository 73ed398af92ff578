/*
 * Turns the JSON description of a road network into scene objects, with one spline for each road.
 * Crossings are read first, because roads name them among their points; the roads follow, and at
 * the end each crossing is checked against the roads that reached it. A road's points become
 * waypoints, these become knots with a direction, and the knots become spline points with handles.
 * Knots at stop lines are also registered with their crossing, which is how it learns its arms and
 * roads.
 */
#include "world/population/roads/RoadDescription.h"
#include "engine/core/Records.h"
#include "engine/splines/Spline.h"
#include "world/population/roads/SplinoCrossRoad.h"
#include "world/population/roads/SplinoRoad.h"
#include "world/population/roads/SplinoTraffic.h"

namespace App {

using engine::Json;
using engine::List;
using engine::Ref;
using engine::Vector3;

namespace {

constexpr float HandleShare = 0.36f; ///< of the way to the neighbour

struct Crossing {
    Json source;
    Ref<SplinoCrossRoad> crossRoad;
    Vector3 center;
    float radius = 0; ///< metres from the centre to its stop lines
};

/// One entry of a road's "points".
struct Waypoint {
    Json source;
    Vector3 position;
    float radius = 0;                   ///< of a rounded corner; 0 on a smooth point
    const Crossing* crossing = nullptr; ///< when it is one
};

/// A control point with the direction in which the road passes it.
struct Knot {
    Vector3 position, direction;
    const Crossing* crossing = nullptr;
};

[[noreturn]] void Fail(Json at, Json owner, const std::string& message) {
    at.Fail("'" + std::string(owner.Key()) + "': " + message);
}

// Missing members mostly fall back to defaults, so a misspelt name would go unnoticed without this
// check.
void CheckMembers(Json object, std::initializer_list<std::string_view> known) {
    if (!object.IsObject()) Fail(object, object, "an object in braces should stand here");
    for (const Json member : object)
        if (std::ranges::find(known, member.Key()) == known.end())
            Fail(member, object, "there is no member '" + std::string(member.Key()) + "'");
}

Vector3 ReadPosition(Json json, Json owner) {
    // A missing position has no place of its own to report, so the error then points at its owner.
    if (!json.IsList() || json.Count() != 3) Fail(json ? json : owner, owner, "a position is [x, y, z]");
    return {json[0].Float(), json[1].Float(), json[2].Float()};
}

// Without json the object keeps its values. Of several faults only the first is raised.
void ReadFields(engine::Object& object, Json json) {
    if (!json) return;
    engine::RecordReader reader(engine::RecordForm::Authored);
    reader.ReadMembers(object.DescribedType(), object.DescribedType().Start(object), json);
    if (!reader.Faults().empty()) engine::Raise(reader.Faults().front());
}

// Good for one description: the maps are not emptied, so names from a first Read would count as
// duplicates in a second.
class NetworkReader {
public:
    Ref<SplinoTraffic> Read(Json description) {
        CheckMembers(description, {"settings", "lanes", "crossingRadius", "crossings", "roads"});
        m_Description = description;
        m_Traffic = CreateChild<SplinoTraffic>("Road network", {});
        ReadFields(*m_Traffic, description["settings"]);
        for (const Json crossing : description["crossings"]) ReadCrossing(crossing);
        for (const Json road : description["roads"]) ReadRoad(road);
        if (m_Roads.IsEmpty()) description.Fail("there are no roads");
        // Has to wait for the last road, since arms and connected roads are filled in by Connect.
        for (const auto& [name, crossing] : m_Crossings) FinishCrossing(crossing);
        return m_Traffic;
    }

private:
    void ReadCrossing(Json json) {
        CheckMembers(json, {"at", "radius", "forbidden"});
        const std::string name(json.Key());
        if (m_Crossings.contains(name)) Fail(json, json, "stands here twice");
        const auto crossRoad = CreateChild<SplinoCrossRoad>(name, m_Traffic->Sceneling());
        crossRoad->Index = int(m_Crossings.size()) + 1;
        crossRoad->SplinoConnection = crossRoad->Sceneling()->AddComponent<engine::SplineConnection>();
        crossRoad->DontConnectOneLineExists = false;
        // The crossing's own radius wins, then the network's crossingRadius, then 8.
        const float radius = json["radius"].Float(m_Description["crossingRadius"].Float(8));
        if (!(radius > 0)) Fail(json, json, "the radius must be above 0");
        m_Crossings[name] = {json, crossRoad, ReadPosition(json["at"], json), radius};
    }

    void FinishCrossing(const Crossing& crossing) const {
        const Json json = crossing.source;
        // Counts stop lines, not roads: one road passing through and another ending here make 2 +
        // 1 = 3 arms.
        const int arms = crossing.crossRoad->SplinoConnection->Points().Count();
        if (arms < 2 || arms > 4) Fail(json, json, "a crossing has 2 to 4 arms, this one " + std::to_string(arms));
        const auto roadNamed = [&](Json name) {
            // An unknown name gives an empty reference, which no crossing has among its roads, so
            // it fails with the same message.
            const auto road = m_Roads.GetOr(std::string(name.Text()), {});
            if (!crossing.crossRoad->ConnectedRoads.Contains(road))
                Fail(json, json, "the road '" + std::string(name.Text()) + "' does not meet it");
            return road;
        };
        for (const Json pair : json["forbidden"])
            crossing.crossRoad->ForbiddenConnections.Add({roadNamed(pair[0]), roadNamed(pair[1]), true});
    }

    // The JSON type decides: a list is a smooth point, an object a rounded corner, and a text the
    // name of a crossing.
    Waypoint ReadWaypoint(Json json, Json road) const {
        if (json.IsList()) return {json, ReadPosition(json, road)};
        if (json.IsObject()) {
            if (!(json["radius"].Float() > 0)) Fail(json, road, "a corner needs a radius above 0");
            return {json, ReadPosition(json["corner"], road), json["radius"].Float()};
        }
        const auto found = m_Crossings.find(std::string(json.Text()));
        if (found == m_Crossings.end()) Fail(json, road, "there is no crossing '" + std::string(json.Text()) + "'");
        return {json, found->second.center, found->second.radius, &found->second};
    }

    /// A crossing becomes one knot at each stop line, a corner the two ends and the middle of its arc.
    static List<Knot> MakeKnots(const List<Waypoint>& waypoints, bool isClosed, Json road) {
        List<Knot> knots;
        const int count = waypoints.Count();
        for (int i = 0; i < count; ++i) {
            const Waypoint& here = waypoints[i];
            const bool hasBefore = isClosed || i > 0, hasAfter = isClosed || i + 1 < count;
            // At the ends of an open road the missing side stays a zero vector, so in + out below
            // is simply the direction of the other side.
            const Vector3 in =
                hasBefore ? (here.position - waypoints[(i + count - 1) % count].position).Unit() : Vector3();
            const Vector3 out = hasAfter ? (waypoints[(i + 1) % count].position - here.position).Unit() : Vector3();
            const float turn = Angle(in, out) * engine::ToRadians;
            const auto add = [&](Vector3 offset, Vector3 direction) {
                const Vector3 position = here.position + offset;
                // Progress is measured along the incoming direction, so overlaps count as
                // negative. Two crossings of radius 8 that are 20 m apart leave 12 - 8 = 4 m
                // between their stop lines; at 15 m it would be 7 - 8 = -1, which fails.
                if (!knots.IsEmpty() && Dot(position - knots.Last().position, in) < 0.5f)
                    Fail(here.source, road, "this point is too close to the one before it");
                knots.Add({position, direction, here.crossing});
            };
            if (here.crossing) {
                if (hasBefore) add(in * -here.radius, in);
                if (hasAfter) add(out * here.radius, out);
            } else if (here.radius > 0 && turn > 0.01f) {
                // Distance from the corner to where the arc touches both legs. For radius 10 and a
                // right angle it is 10 m, and the middle of the arc lies 10 / cos 45° - 10 = 4.1 m
                // from the corner.
                const float reach = here.radius * std::tan(turn / 2);
                add(in * -reach, in);
                // The rest of the arc bypasses add: with radius 1 and a right angle its end is
                // only 0.29 m further along the incoming direction than its middle, and would be
                // refused.
                knots.Add({here.position + (out - in).Unit() * (here.radius / std::cos(turn / 2) - here.radius),
                           (in + out).Unit()});
                knots.Add({here.position + out * reach, out});
            } else {
                // Corners that turn by 0.01 radians or less, about half a degree, end up here too.
                add({}, (in + out).Unit());
            }
        }
        // The way through the first crossing closes the loop, so the spline starts where it leaves that crossing.
        if (isClosed) std::ranges::rotate(knots.Span(), knots.Span().begin() + 1);
        return knots;
    }

    void ReadRoad(Json json) {
        CheckMembers(json, {"points", "closed", "lanes"});
        const std::string name(json.Key());
        if (m_Roads.Contains(name)) Fail(json, json, "stands here twice");
        List<Waypoint> waypoints;
        for (const Json point : json["points"]) waypoints.Add(ReadWaypoint(point, json));
        const bool isClosed = json["closed"].Bool();
        // With two points in a loop, the neighbours before and after would be the same point, and
        // in + out would cancel out. The check also keeps First() below from meeting an empty
        // list.
        if (waypoints.Count() < (isClosed ? 3 : 2)) Fail(json, json, "it has too few points");
        // MakeKnots rotates a closed road by one knot, which is right only if the first knot is
        // the stop line where the road arrives at a crossing.
        if (isClosed && !waypoints.First().crossing) Fail(json, json, "a closed road starts at a crossing");

        const auto road = m_Roads.Add(name, CreateChild<SplinoRoad>(name, m_Traffic->Sceneling()));
        const auto spline = road->AssignedSpline = CreateChild<engine::Spline>(name, road->Sceneling());
        spline->SetClosed(isClosed);
        const auto lanes = spline->Sceneling()->AddComponent<RoadSplineSettings>();
        // The network's lanes come first, so that the road's own override them member by member.
        // The refresh must follow both, as the check after it reads the road's values.
        ReadFields(*lanes, m_Description["lanes"]);
        ReadFields(*lanes, json["lanes"]);
        road->RefreshSettingsFromSpline();
        if (road->centerOffset <= 0 && road->roadType != RoadType::OnePositive &&
            road->roadType != RoadType::TwoPositive)
            Fail(json, json, "lanes that run against the road need a centerOffset above 0");

        const List<Knot> knots = MakeKnots(waypoints, isClosed, json);
        for (int i = 0, count = knots.Count(); i < count; ++i) {
            const Knot& knot = knots[i];
            // A neighbour 50 m away gives a handle of 18 m. Adding count keeps the index of the
            // first knot's predecessor from being negative; it wraps around on open roads too.
            const auto handle = [&](int other) {
                return knot.direction *
                       (HandleShare * Distance(knot.position, knots[(other + count) % count].position));
            };
            const auto point = spline->Append(knot.position);
            // Both handles lie on one line through the knot, so the road passes it without a kink.
            point->SetHandles(-handle(i - 1), handle(i + 1));
            if (knot.crossing) Connect(road, point, knot.crossing->crossRoad);
        }
    }

    // Called once per stop line, so a road that passes through comes twice: both points are added,
    // but road and crossing are linked only the first time.
    static void Connect(const Ref<SplinoRoad>& road, const Ref<engine::SplinePoint>& point,
                        const Ref<SplinoCrossRoad>& crossRoad) {
        crossRoad->SplinoConnection->Add(point);
        if (crossRoad->ConnectedRoads.AddUnique(road))
            road->ConnectedCrossRoads.Add({crossRoad, crossRoad->SplinoConnection});
    }

    Json m_Description;
    Ref<SplinoTraffic> m_Traffic;
    // Waypoints and knots point into this map, whose elements stay in place when others are added.
    std::map<std::string, Crossing> m_Crossings;
    engine::Map<std::string, Ref<SplinoRoad>> m_Roads;
};

}

Ref<SplinoTraffic> ReadRoadDescription(Json description) { return NetworkReader().Read(description); }

}
