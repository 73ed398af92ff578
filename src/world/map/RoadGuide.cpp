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
    float cost = std::numeric_limits<float>::infinity();
};

float MetresAlong(const TrafficRoute& lane, const RoadSegment& segment, Vector3 position) {
    const float along = engine::Clamp(segment.GetDistance(position).z, 0, segment.Length);
    return lane.IsOpposite() ? segment.NextLength + segment.Length - along : segment.PreviousLength + along;
}

/// The lane that is closest; with a heading, one that leads the other way counts as farther.
LanePlace FindLane(Vector3 position, std::optional<Vector3> heading) {
    constexpr float Reach = 45, Turn = 12; // metres
    engine::List<Ref<RoadSegment>> segments;
    FindRoadSegments(position, Reach, segments);
    LanePlace best;
    for (const auto& segment : segments)
        for (const auto& lane : segment->road->routes) {
            float cost =
                (segment->GetClosestPosition(position) + segment->Sceneling()->Right() * lane->offset - position)
                    .Flat()
                    .Length();
            if (heading && std::abs(lane->GetDistanceAngle(segment, *heading)) > 90) cost += Turn;
            if (cost < best.cost) best = {lane, MetresAlong(*lane, *segment, position), cost};
        }
    return best;
}

/// The shortest way over the lanes, from the first to the last.
std::vector<Ref<TrafficRoute>> FindLanes(const LanePlace& from, const LanePlace& to) {
    struct Known {
        Ref<TrafficRoute> lane, before;
        float metres;
    };
    std::unordered_map<const TrafficRoute*, Known> known;
    using Entry = std::pair<float, const TrafficRoute*>;
    std::priority_queue<Entry, std::vector<Entry>, std::greater<>> open;
    const auto add = [&](const Ref<TrafficRoute>& lane, const Ref<TrafficRoute>& before, float metres) {
        const auto [place, isNew] = known.try_emplace(lane.Get(), Known{lane, before, metres});
        if (!isNew && place->second.metres <= metres) return;
        place->second = {lane, before, metres};
        open.emplace(metres, lane.Get());
    };
    const auto addNext = [&](const Ref<TrafficRoute>& lane, const Ref<TrafficRoute>& before, float metres) {
        for (int i = 0; i < lane->GetNextRouteCount(); ++i) add(lane->GetNextRoute(i), before, metres);
    };
    if (from.lane == to.lane && to.metres >= from.metres) return {from.lane};
    addNext(from.lane, {}, from.lane->road->Length - from.metres); // it may come back to the lane where it begins
    while (!open.empty()) {
        const auto [metres, next] = open.top();
        open.pop();
        const Known current = known.at(next);
        if (metres > current.metres) continue;
        if (current.lane == to.lane) {
            std::vector<Ref<TrafficRoute>> way;
            for (Ref<TrafficRoute> lane = current.lane; lane; lane = known.at(lane.Get()).before) way.push_back(lane);
            way.push_back(from.lane);
            std::ranges::reverse(way);
            return way;
        }
        addNext(current.lane, current.lane, metres + current.lane->road->Length);
    }
    return {};
}

}

std::vector<Vector3> RoadGuide::FindWay(const engine::Sceneling& car, Vector3 goal) {
    const LanePlace from = FindLane(car.Position(), car.Forward()), to = FindLane(goal, {});
    if (!from.lane || !to.lane) return {};
    const auto lanes = FindLanes(from, to);
    std::vector<Vector3> way;
    Ref<RoadSegment> segment;
    float metres = from.metres;
    for (size_t i = 0; i < lanes.size(); ++i) {
        const float end = i + 1 == lanes.size() ? to.metres : lanes[i]->road->Length;
        for (; metres < end; metres += Step) way.push_back(lanes[i]->GetPosition(metres, segment));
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
        m_Way.clear();
        return ShowDots(0);
    }
    Follow(*car->Sceneling(), *goal);
}

void RoadGuide::Follow(const engine::Sceneling& car, Vector3 goal) {
    constexpr float Lost = 30, Moved = 10; // metres
    constexpr int MostDots = 80;
    const Vector3 place = car.Position();
    const auto distance = [&](size_t i) { return (m_Way[i] - place).Flat().Length(); };
    while (m_Way.size() > 1 && (distance(1) < distance(0) || distance(0) < Step)) m_Way.erase(m_Way.begin());
    if (m_Way.empty() || distance(0) > Lost || Distance(goal, m_Goal) > Moved) {
        m_Way = FindWay(car, goal);
        m_Goal = goal;
    }
    const int count = std::min(int(m_Way.size()), MostDots);
    while (m_Dots.Count() < count) {
        const auto director = ServiceLocator::Get<GameplayDirector>();
        const auto dot = engine::Sceneling::Create("guideDot", director->Sceneling());
        dot->SetActive(false);
        dot->AddComponent<Zt::Map::MapIcon>()->Initialize(m_Icon);
        m_Dots.Add(dot);
    }
    for (int i = 0; i < count; ++i)
        if (m_Dots[i]) m_Dots[i]->SetPosition(m_Way[size_t(i)]);
    ShowDots(count);
}

void RoadGuide::ShowDots(int count) {
    m_Dots.RemoveAll([](const auto& dot) { return !dot; }); // they went with their scene
    for (int i = 0; i < m_Dots.Count(); ++i) m_Dots[i]->SetActive(i < count);
}

}
