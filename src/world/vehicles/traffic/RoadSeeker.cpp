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
constexpr double Patience = 20;           ///< seconds that a car waits at a crossing before it claims its turn
constexpr float WaiterDistance = 20;      ///< metres before a lane's end from which a car waits for the next
constexpr float NextVehicleDistance = 30; ///< metres
constexpr float LostDistance = 6;         ///< metres from its segment at which a car has left its lane
constexpr float RejoinTurnCost = 8;       ///< metres that turning round counts in that search

Vector3 ClosestLanePoint(const TrafficRoute& route, const RoadSegment& segment, Vector3 position) {
    return segment.GetClosestPosition(position) + segment.Sceneling()->Right() * route.offset;
}

}

void RoadSeekProgress::UpdateStates(const RoadSegment& roadSegment, const TrafficRoute& route, Vector3 position) {
    const float along = roadSegment.GetDistance(position).z;
    m_Position =
        route.IsOpposite() ? roadSegment.NextLength + roadSegment.Length - along : along + roadSegment.PreviousLength;
}

void RoadSeeker::Initialize(const Ref<VehicleComponents>& vehicle) {
    if (const auto& director = vehicle->GameplayDirector()) vehiclesManager = director->GetManager<VehiclesManager>();
}

void RoadSeeker::Count(int change) const {
    if (!m_IsCounted) return;
    if (m_Route) m_Route->VehicleCount += change;
    if (!waiterRoute || !routeReservationEnabled) return;
    waiterRoute->WaiterCount += change;
    if (m_HasClaim) waiterRoute->ClaimCount += change;
}

void RoadSeeker::OnObjectEnabled() {
    m_IsCounted = true;
    Count(1);
}

void RoadSeeker::OnObjectDisabled() {
    Count(-1);
    m_IsCounted = m_HasClaim = false;
    waiterRoute = {};
}

void RoadSeeker::SetRoute(const Ref<TrafficRoute>& route) {
    Count(-1);
    m_Route = route;
    m_Road = route ? route->road : nullptr;
    Count(1);
}

void RoadSeeker::SetWaiterRoute(const Ref<TrafficRoute>& route) {
    Count(-1);
    waiterRoute = route;
    m_WaitsSince = engine::Time::Now();
    m_HasClaim = m_IsHurried = false;
    Count(1);
}

/// In dense traffic somebody with the right of way is always near, and a car would wait at a side street for good.
void RoadSeeker::UpdateClaim() {
    constexpr double Duration = 15; // seconds; it lapses in case something stands on the crossing
    const bool isDue = waiterRoute && std::fmod(engine::Time::Now() - m_WaitsSince, Patience + Duration) > Patience;
    if (isDue == m_HasClaim) return;
    Count(-1);
    m_HasClaim = isDue;
    Count(1);
}

void RoadSeeker::ClaimCrossing() {
    if (!waiterRoute) return;
    m_IsHurried = true;
    if (m_HasClaim) return;
    m_WaitsSince = engine::Time::Now() - Patience - 0.01;
    UpdateClaim();
}

void RoadSeeker::EnableRouteReservation(bool enable) {
    Count(-1);
    routeReservationEnabled = enable;
    Count(1);
}

void RoadSeeker::Connect(const Ref<App::RoadSegment>& roadSegment, const Ref<TrafficRoute>& route) {
    SetRoute(route);
    SetWaiterRoute({});
    m_RoadSegment = roadSegment;
    RefreshNext(); // a pooled car would otherwise run its first junction on the plans of its last life
    UpdateStates();
    m_IsReadyForAI = true;
}

void RoadSeeker::Disconnect() {
    SetRoute({});
    m_IsReadyForAI = false;
}

void RoadSeeker::Despawn() {
    Disconnect();
    SetWaiterRoute({});
    m_RoadSegment = {};
    nextRoute = {};
    routeReservationEnabled = true;
    Haste = 1;
    seekProgress.Clean();
}

bool RoadSeeker::RejoinRoad(float reach) {
    if (!m_Route) return false;
    const Vector3 position = ReferencePosition();
    const auto distanceTo = [&](const TrafficRoute& route, const App::RoadSegment& segment) {
        return Distance(ClosestLanePoint(route, segment, position), position);
    };
    const auto turnTo = [&](const TrafficRoute& route, const Ref<App::RoadSegment>& segment) {
        return std::abs(route.GetDistanceAngle(segment, Sceneling()->Forward())) / 180 * RejoinTurnCost;
    };
    float bestCost = distanceTo(*m_Route, *m_RoadSegment);
    if (bestCost < LostDistance) return false;
    bestCost += turnTo(*m_Route, m_RoadSegment);
    engine::List<Ref<App::RoadSegment>> segments;
    FindRoadSegments(position, reach, segments);
    Ref<App::RoadSegment> bestSegment;
    Ref<TrafficRoute> bestRoute;
    for (const auto& segment : segments) {
        for (const auto& route : segment->road->routes) {
            const float distance = distanceTo(*route, *segment), cost = distance + turnTo(*route, segment);
            if (distance > reach || cost >= bestCost) continue;
            bestCost = cost;
            bestSegment = segment;
            bestRoute = route;
        }
    }
    if (bestRoute) Connect(bestSegment, bestRoute);
    return bool(bestRoute);
}

void RoadSeeker::RefreshNext() {
    nextRoadSegment = m_Route->GetNextSegment(m_RoadSegment);
    const int count = m_Route->GetNextRouteCount(), first = count > 1 ? engine::Random::Range(0, count) : 0;
    nextRoute = count > 0 ? m_Route->GetNextRoute(first) : nullptr;
    for (int i = 1; i < count && nextRoute && nextRoute->IsClosed(); ++i)
        nextRoute = m_Route->GetNextRoute((first + i) % count);
    if (nextRoute && !nextRoadSegment) nextRoadSegment = nextRoute->GetBeginSegment();
}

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
        if (waiterRoute != nextRoute) SetWaiterRoute({});
    }
    if (nextRoute && !waiterRoute && remain.z < WaiterDistance && IsOnLastSegment()) {
        if (nextRoute->IsClosed()) RefreshNext(); // since it was chosen
        SetWaiterRoute(nextRoute);
    }
    UpdateClaim();
    seekProgress.UpdateStates(*m_RoadSegment, *m_Route, ReferencePosition());
    return remain;
}

Vector3 RoadSeeker::GetSegmentRemainDistance() const {
    return m_Route ? m_Route->GetSegmentRemainDistance(m_RoadSegment, ReferencePosition()) : Vector3::Zero;
}

float RoadSeeker::GetTresholdSpeed(float maxSpeed) const {
    if (!m_Route) return 0;
    return std::min(maxSpeed, m_RoadSegment->maxSpeed * (m_Route->sharpCurved ? SharpCurveSpeedFactor : Haste));
}

/// Who is too near to stop when the amber comes drives on.
bool RoadSeeker::MustWaitForLight() const {
    constexpr float BrakingDistance = 7; // metres
    if (m_IsHurried || nextRoute->signal == Signal::None || nextRoute->signal == Signal::Green) return false;
    return nextRoute->signal == Signal::Red || GetSegmentRemainDistance().z > BrakingDistance;
}

float RoadSeeker::GetNextTresholdSpeed(float maxSpeed) const {
    if (!nextRoadSegment) return 0;
    const bool changesLane = nextRoute && IsOnLastSegment();
    if (changesLane && (MustWaitForLight() || !nextRoute->CanEnter(m_HasClaim && routeReservationEnabled))) return 0;
    return std::min(maxSpeed, nextRoadSegment->maxSpeed *
                                  (changesLane && nextRoute->sharpCurved ? SharpCurveSpeedFactor : Haste));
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
