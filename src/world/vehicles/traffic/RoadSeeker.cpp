/*
 * Follows a car over the road graph and plans one lane ahead. Connect puts the car on a lane;
 * after that each UpdateStates moves it on once the remaining distance turns negative, first along
 * the lane's segments and then to the lane that RefreshNext has picked. The speed and look-ahead
 * queries read this plan and the progress stored with it. The current lane and the awaited one are
 * mirrored in counters on the lanes themselves, which other cars read through CanEnter, so a
 * reference and its count have to change together.
 */
#include "world/vehicles/traffic/RoadSeeker.h"
#include "engine/math/Random.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "world/vehicles/VehicleComponents.h"
#include "world/vehicles/VehiclesManager.h"

ENGINE_DESCRIBE(App::RoadSeeker) { ENGINE_FIELD(referencePoint); }

namespace App {

using engine::Ref;
using engine::Vector3;

namespace {

constexpr float SharpCurveSpeedFactor = 0.75f;
constexpr float WaiterDistance = 20;      ///< metres before a lane's end from which a car waits for the next
constexpr float NextVehicleDistance = 30; ///< metres
constexpr float LostDistance = 6;         ///< metres from its segment at which a car has left its lane
constexpr float RejoinRadius = 80;        ///< metres within which a lost car looks for a road
constexpr float RejoinTurnCost = 8;       ///< metres that turning round counts in that search

Vector3 ClosestLanePoint(const TrafficRoute& route, const RoadSegment& segment, Vector3 position) {
    return segment.GetClosestPosition(position) + segment.Sceneling()->Right() * route.offset;
}

}

// On a 20 m segment with 10 m of road before it and 30 m after it, a car 5 m along the axis is at
// 15 on a positive lane and at 30 + 20 - 5 = 45 on an opposite one.
void RoadSeekProgress::UpdateStates(const RoadSegment& roadSegment, const TrafficRoute& route, Vector3 position) {
    const float along = roadSegment.GetDistance(position).z;
    m_Position =
        route.IsOpposite() ? roadSegment.NextLength + roadSegment.Length - along : along + roadSegment.PreviousLength;
}

// Without a director the manager stays empty, and GetNextVehicle then finds nobody.
void RoadSeeker::Initialize(const Ref<VehicleComponents>& vehicle) {
    if (const auto& director = vehicle->GameplayDirector()) vehiclesManager = director->GetManager<VehiclesManager>();
}

// Does nothing while the seeker is disabled: lanes set in that time are counted when it is
// enabled.
void RoadSeeker::Count(int change) const {
    if (!m_IsCounted) return;
    if (m_Route) m_Route->VehicleCount += change;
    if (waiterRoute && routeReservationEnabled) waiterRoute->WaiterCount += change;
}

void RoadSeeker::OnObjectEnabled() {
    m_IsCounted = true;
    Count(1);
}

// The counts must come off while the flag and waiterRoute still stand. The lane itself is kept, so
// enabling the car again counts it there once more.
void RoadSeeker::OnObjectDisabled() {
    Count(-1);
    m_IsCounted = false;
    waiterRoute = {};
}

// The first Count still sees the old lane and the second the new one. The awaited lane goes down
// and up again and ends unchanged.
void RoadSeeker::SetRoute(const Ref<TrafficRoute>& route) {
    Count(-1);
    m_Route = route;
    m_Road = route ? route->road : nullptr;
    Count(1);
}

void RoadSeeker::SetWaiterRoute(const Ref<TrafficRoute>& route) {
    Count(-1);
    waiterRoute = route;
    Count(1);
}

void RoadSeeker::EnableRouteReservation(bool enable) {
    Count(-1);
    routeReservationEnabled = enable;
    Count(1);
}

// Both arguments must be set, and the route and segment must be stored before RefreshNext, which
// reads them to plan ahead.
void RoadSeeker::Connect(const Ref<App::RoadSegment>& roadSegment, const Ref<TrafficRoute>& route) {
    SetRoute(route);
    SetWaiterRoute({});
    m_RoadSegment = roadSegment;
    RefreshNext(); // a pooled car would otherwise run its first junction on the plans of its last life
    UpdateStates();
    m_IsReadyForAI = true;
}

// Keeps the segment, the plan and the awaited lane; Despawn drops these as well.
void RoadSeeker::Disconnect() {
    SetRoute({});
    m_IsReadyForAI = false;
}

void RoadSeeker::Despawn() {
    Disconnect();
    SetWaiterRoute({});
    // From here on both counted lanes are empty, which is why the reservation flag below can be
    // set without a pair of Count calls.
    m_RoadSegment = {};
    nextRoute = {};
    routeReservationEnabled = true;
    seekProgress.Clean();
}

// Turning round fully weighs as much as 8 m: a lane 3 m away that runs against the car costs 11
// and loses to one 10 m away that runs its way. If no lane is found nearby, the car stays on its
// old one.
void RoadSeeker::RejoinRoad() {
    const Vector3 position = ReferencePosition();
    if (!m_Route) return;
    const bool isOnItsWay = std::abs(GetDistanceAngle(Sceneling()->Forward())) < 90; // else it would turn on the spot
    if (isOnItsWay && Distance(ClosestLanePoint(*m_Route, *m_RoadSegment, position), position) < LostDistance) return;
    engine::List<Ref<App::RoadSegment>> segments;
    FindRoadSegments(position, RejoinRadius, segments);
    Ref<App::RoadSegment> bestSegment;
    Ref<TrafficRoute> bestRoute;
    float bestCost = std::numeric_limits<float>::infinity();
    for (const auto& segment : segments) {
        for (const auto& route : segment->road->routes) {
            const float turn = std::abs(route->GetDistanceAngle(segment, Sceneling()->Forward())) / 180;
            const float cost = Distance(ClosestLanePoint(*route, *segment, position), position) + turn * RejoinTurnCost;
            if (cost >= bestCost) continue;
            bestCost = cost;
            bestSegment = segment;
            bestRoute = route;
        }
    }
    if (bestRoute) Connect(bestSegment, bestRoute);
}

// Runs at each change of segment, so the choice among several lanes is drawn anew until the car is
// on the last segment. There the next segment is the first one of the chosen lane.
void RoadSeeker::RefreshNext() {
    nextRoadSegment = m_Route->GetNextSegment(m_RoadSegment);
    const int count = m_Route->GetNextRouteCount();
    nextRoute = count > 0 ? m_Route->GetNextRoute(count > 1 ? engine::Random::Range(0, count) : 0) : nullptr;
    if (nextRoute && !nextRoadSegment) nextRoadSegment = nextRoute->GetBeginSegment();
}

// Moves on by one segment at most per call. At a dead end the car stays on its segment and the
// negative remainder is returned.
Vector3 RoadSeeker::UpdateStates(Vector3 remain) {
    if (!m_Route) return remain;
    if (remain.z < 0) {
        auto segment = m_Route->GetNextSegment(m_RoadSegment);
        if (!segment && nextRoute) {
            SetRoute(nextRoute);
            segment = m_Route->GetBeginSegment();
        }
        if (segment) {
            m_RoadSegment = segment;
            remain = GetSegmentRemainDistance();
        }
        RefreshNext();
        // The lane just entered now counts the car as a vehicle; waiting for it as well would keep
        // others out twice over.
        if (waiterRoute != nextRoute) SetWaiterRoute({});
    }
    // On a last segment shorter than 20 m the waiting begins as soon as the car is on it.
    if (nextRoute && !waiterRoute && remain.z < WaiterDistance && IsOnLastSegment()) SetWaiterRoute(nextRoute);
    seekProgress.UpdateStates(*m_RoadSegment, *m_Route, ReferencePosition());
    return remain;
}

Vector3 RoadSeeker::GetSegmentRemainDistance() const {
    return m_Route ? m_Route->GetSegmentRemainDistance(m_RoadSegment, ReferencePosition()) : Vector3::Zero;
}

// A 14 m/s segment of a sharply curved lane allows 10.5, unless maxSpeed is lower still.
float RoadSeeker::GetTresholdSpeed(float maxSpeed) const {
    if (!m_Route) return 0;
    return std::min(maxSpeed, m_RoadSegment->maxSpeed * (m_Route->sharpCurved ? SharpCurveSpeedFactor : 1));
}

// The answer is 0 at a dead end, and on the last segment also while the next lane cannot be
// entered. Before that the next segment belongs to the car's own lane, where nobody has to be let
// through.
float RoadSeeker::GetNextTresholdSpeed(float maxSpeed) const {
    if (!nextRoadSegment) return 0;
    const bool changesLane = nextRoute && IsOnLastSegment();
    if (changesLane && !nextRoute->CanEnter()) return 0;
    return std::min(maxSpeed,
                    nextRoadSegment->maxSpeed * (changesLane && nextRoute->sharpCurved ? SharpCurveSpeedFactor : 1));
}

float RoadSeeker::GetDistanceAngle(Vector3 direction) const {
    return m_Route && m_RoadSegment ? m_Route->GetDistanceAngle(m_RoadSegment, direction) : 0;
}

Vector3 RoadSeeker::GetDirectionDistance(Vector3 forward) const {
    return m_RoadSegment->Sceneling()->DirectionToLocal(forward);
}

Ref<engine::Sceneling> RoadSeeker::GetNextVehicle(Ref<RoadSeeker>& nextSeeker) {
    nextSeeker = vehiclesManager && m_Route ? vehiclesManager->GetNext(this, NextVehicleDistance) : nullptr;
    return nextSeeker ? nextSeeker->ComponentsRoot() : nullptr;
}

// Needs a lane. At position 95 on a 100 m road, a distance of 10 leads 5 m into the next lane;
// without a next lane the answer stops at this lane's end.
Vector3 RoadSeeker::GetForwardPosition(float distance, Ref<TrafficRoute>& route, Ref<App::RoadSegment>& segment) const {
    const float position = seekProgress.Position() + distance;
    route = m_Route;
    if (position <= m_Road->Length) return route->GetPosition(position, segment);
    if (!nextRoute) {
        segment = route->GetEndSegment();
        return route->GetEndPosition();
    }
    route = nextRoute;
    return route->GetPosition(position - m_Road->Length, segment);
}

}
