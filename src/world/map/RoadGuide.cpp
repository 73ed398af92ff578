/*
 * Lays a trail of dots along the roads from the player's car to the radar's goal. At intervals
 * OnFrame checks whether a trail is wanted; Follow then trims the part already driven, or asks
 * FindWay for a new way when the car has strayed or the goal has moved. FindWay looks up the lanes
 * near both ends, searches the lane graph for the shortest connection and samples it into points.
 * The dots are kept and reused, and ShowDots decides how many are visible.
 */
#include "world/map/RoadGuide.h"
#include "engine/core/Describe.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "world/characters/PlayerAgent.h"
#include "world/map/HUDRadar.h"
#include "world/map/MapIcon.h"
#include "world/vehicles/VehicleComponents.h"
#include "world/vehicles/traffic/RoadGraph.h"

#include <queue>
#include <unordered_map>

ENGINE_DESCRIBE(App::RoadGuide) { ENGINE_FIELD(m_Icon); }

namespace App {

using engine::Ref, engine::Vector3;

namespace {

struct LanePlace {
    Ref<TrafficRoute> lane;
    float metres = 0; ///< from the lane's start
    // Infinite, so that the first real cost found for a lane replaces it.
    float cost = std::numeric_limits<float>::infinity();
};

float MetresAlong(const TrafficRoute& lane, const RoadSegment& segment, Vector3 position) {
    // Positions before or beyond the segment count as its nearer end.
    const float along = engine::Clamp(segment.GetDistance(position).z, 0, segment.Length);
    // An opposite lane is measured from the road's other end. With PreviousLength 10, Length 20,
    // NextLength 30 and 5 metres along, the one direction gives 15 and the other 30 + 20 - 5 = 45;
    // together they make the whole 60.
    return lane.IsOpposite() ? segment.NextLength + segment.Length - along : segment.PreviousLength + along;
}

/// The closest lane and those that are hardly farther: several cross at a crossing. With a heading, one that leads the
/// other way counts as farther.
std::vector<LanePlace> FindLanesAt(Vector3 position, std::optional<Vector3> heading, float margin) {
    constexpr float Reach = 45, Turn = 12; // metres
    engine::List<Ref<RoadSegment>> segments;
    FindRoadSegments(position, Reach, segments);
    std::unordered_map<const TrafficRoute*, LanePlace> places;
    float least = std::numeric_limits<float>::infinity();
    for (const auto& segment : segments)
        for (const auto& lane : segment->road->routes) {
            // Distance on the ground plan to the lane's own line, which runs beside the segment by
            // the lane's offset. Height does not count.
            float cost =
                (segment->GetClosestPosition(position) + segment->Sceneling()->Right() * lane->offset - position)
                    .Flat()
                    .Length();
            // A lane 4 metres away that leads the other way costs 16, so it wins only if no
            // suitable lane is about as near.
            if (heading && std::abs(lane->GetDistanceAngle(segment, *heading)) > 90) cost += Turn;
            LanePlace& place = places[lane.Get()];
            // A lane can pass through several segments in reach; its closest one decides.
            if (cost < place.cost) place = {lane, MetresAlong(*lane, *segment, position), cost};
            least = std::min(least, cost);
        }
    std::vector<LanePlace> near;
    for (const auto& [_, place] : places)
        if (place.cost <= least + margin) near.push_back(place);
    return near;
}

// No lanes and infinite metres mean that no way was found.
struct Way {
    std::vector<Ref<TrafficRoute>> lanes;
    float start = 0, end = 0; ///< metres along the first and the last lane
    float metres = std::numeric_limits<float>::infinity();
};

/// The shortest way over the lanes, from one of the first places to one of the second.
Way FindWayBetween(const std::vector<LanePlace>& from, const std::vector<LanePlace>& to) {
    struct Known {
        Ref<TrafficRoute> lane;
        // Null when the lane follows directly on a starting lane, which ends the walk back.
        const TrafficRoute* before = nullptr;
        const LanePlace* start = nullptr;
        float metres = 0; ///< to the lane's start
    };
    std::unordered_map<const TrafficRoute*, Known> known;
    using Entry = std::pair<float, const TrafficRoute*>;
    std::priority_queue<Entry, std::vector<Entry>, std::greater<>> open;
    const auto addNext = [&](const TrafficRoute& lane, const TrafficRoute* before, const LanePlace* start,
                             float metres) {
        for (int i = 0; i < lane.GetNextRouteCount(); ++i) {
            const Ref<TrafficRoute> next = lane.GetNextRoute(i);
            const auto [place, isNew] = known.try_emplace(next.Get(), Known{next, before, start, metres});
            // A lane is taken up again only if this route reaches its start sooner.
            if (!isNew && place->second.metres <= metres) continue;
            place->second = {next, before, start, metres};
            open.emplace(metres, next.Get());
        }
    };
    float shortest = std::numeric_limits<float>::infinity();
    Way way;
    for (const LanePlace& start : from) {
        for (const LanePlace& end : to)
            if (start.lane == end.lane && end.metres >= start.metres && end.metres - start.metres < shortest) {
                // With the goal ahead on the same lane no search is needed. A goal behind the car
                // on that lane can be reached only by a loop, which the call below makes possible.
                shortest = end.metres - start.metres;
                way = {{start.lane}, start.metres, end.metres};
            }
        // It may come back to the lane where it begins.
        addNext(*start.lane, nullptr, &start, start.lane->road->Length - start.metres);
    }
    while (!open.empty()) {
        const auto [metres, next] = open.top();
        open.pop();
        // Entries come out in order of distance, so none of the remaining ones can beat the way
        // already found.
        if (metres >= shortest) break;
        const Known current = known.at(next);
        // A lane that was reached more cheaply later is queued again, not updated in place; this
        // skips the outdated entry.
        if (metres > current.metres) continue;
        for (const LanePlace& end : to) {
            if (end.lane != current.lane || metres + end.metres >= shortest) continue;
            shortest = metres + end.metres;
            // The lanes are collected from the goal backwards and then reversed. The starting lane
            // is added separately, because the before chain stops just short of it.
            way = {{}, current.start->metres, end.metres};
            for (const TrafficRoute* lane = next; lane; lane = known.at(lane).before)
                way.lanes.push_back(known.at(lane).lane);
            way.lanes.push_back(current.start->lane);
            std::ranges::reverse(way.lanes);
        }
        addNext(*current.lane, next, current.start, metres + current.lane->road->Length);
    }
    way.metres = shortest;
    return way;
}

}

std::vector<Vector3> RoadGuide::FindWay(const engine::Sceneling& car, Vector3 goal) {
    constexpr float SameLane = 3, SameCrossing = 6; // metres
    constexpr float Detour = 120; // metres: driving half round a block takes longer than turning round
    // No heading here: either side of the road will do at the goal.
    const auto goals = FindLanesAt(goal, {}, SameCrossing);
    const auto find = [&](Vector3 heading) {
        return FindWayBetween(FindLanesAt(car.Position(), heading, SameLane), goals);
    };
    Way found = find(car.Forward());
    // Turning round must save more than Detour: against 500 metres ahead, 350 behind wins (470)
    // and 400 does not (520). If there is no way ahead, any way behind is taken.
    if (Way back = find(-car.Forward()); back.metres + Detour < found.metres) found = std::move(back);
    std::vector<Vector3> way;
    Ref<RoadSegment> segment;
    float metres = found.start;
    for (size_t i = 0; i < found.lanes.size(); ++i) {
        const float end = i + 1 == found.lanes.size() ? found.end : found.lanes[i]->road->Length;
        for (; metres < end; metres += Step) way.push_back(found.lanes[i]->GetPosition(metres, segment));
        // Carries the remainder into the next lane, so the spacing stays even across the joint.
        // With a Step of 10 and a lane of 95 metres, the point after 90 lies 5 metres into the
        // next lane.
        metres -= end;
    }
    return way;
}

void RoadGuide::OnFrame(float deltaTime) {
    constexpr float Interval = 0.3f; // seconds
    constexpr float Near = 40;       // metres: there he sees it
    if ((m_UntilCheck -= deltaTime) > 0) return;
    m_UntilCheck = Interval;
    if (!m_Radar) m_Radar = FindComponent<HUDRadar>();
    const auto director = ServiceLocator::Get<GameplayDirector>(false);
    const auto hero = director ? director->Player() : nullptr;
    const auto car = hero ? hero->GetVehicle() : nullptr;
    const auto goal = m_Radar ? m_Radar->Goal() : std::nullopt;
    if (!car || !car->roadSeeker || !goal || (*goal - car->Position()).Flat().Length() < Near) {
        // Forgetting the way makes the next trail start from a fresh search.
        m_Way.clear();
        return ShowDots(0);
    }
    Follow(*car->Sceneling(), *goal);
}

void RoadGuide::Follow(const engine::Sceneling& car, Vector3 goal) {
    constexpr float Lost = 30, Moved = 10; // metres
    constexpr int MostDots = 80;
    const Vector3 place = car.Position();
    // The loop below drops points that the car has passed or is about to reach, but keeps the last
    // one, so trimming alone does not force a new search.
    const auto distance = [&](size_t i) { return (m_Way[i] - place).Flat().Length(); };
    while (m_Way.size() > 1 && (distance(1) < distance(0) || distance(0) < Step)) m_Way.erase(m_Way.begin());
    // If no way is found m_Way stays empty, and the search is repeated at the next check.
    if (m_Way.empty() || distance(0) > Lost || Distance(goal, m_Goal) > Moved) {
        m_Way = FindWay(car, goal);
        m_Goal = goal;
    }
    // The way begins near the car, so the limit cuts off the far end.
    const int count = std::min(int(m_Way.size()), MostDots);
    while (m_Dots.Count() < count) {
        const auto director = ServiceLocator::Get<GameplayDirector>();
        const auto dot = engine::Sceneling::Create("guideDot", director->Sceneling());
        // Hidden until it has a position; ShowDots switches it on.
        dot->SetActive(false);
        dot->AddComponent<Zt::Map::MapIcon>()->Initialize(m_Icon);
        m_Dots.Add(dot);
    }
    // Dots destroyed since the last check are still in the list here. ShowDots removes them
    // afterwards, and the next call fills the gap.
    for (int i = 0; i < count; ++i)
        if (m_Dots[i]) m_Dots[i]->SetPosition(m_Way[size_t(i)]);
    ShowDots(count);
}

void RoadGuide::ShowDots(int count) {
    m_Dots.RemoveAll([](const auto& dot) { return !dot; }); // they went with their scene
    // Surplus dots are hidden and kept for a longer way.
    for (int i = 0; i < m_Dots.Count(); ++i) m_Dots[i]->SetActive(i < count);
}

}
