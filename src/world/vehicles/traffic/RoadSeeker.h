#pragma once
#include "world/ai/AbstractAIScript.h"
#include "world/vehicles/IVehicleComponent.h"
#include "world/vehicles/traffic/RoadGraph.h"

namespace App {

class VehiclesManager;

/// How far a car has come along its lane.
class RoadSeekProgress {
public:
    float Position() const { return m_Position; } ///< metres from the lane's start
    void UpdateStates(const RoadSegment& roadSegment, const TrafficRoute& route, engine::Vector3 position);
    void Clean() { m_Position = 0; }

private:
    float m_Position = 0;
};

/// Keeps a car's place on the road graph and the lanes' vehicle and waiter counts. It never steers, and it counts only
/// while it is enabled.
class RoadSeeker final : public AbstractAIScript, public IVehicleComponent {
    ENGINE_TYPE(RoadSeeker)
public:
    const engine::Ref<App::Road>& Road() const { return m_Road; }
    const engine::Ref<App::RoadSegment>& RoadSegment() const { return m_RoadSegment; }
    const engine::Ref<TrafficRoute>& Route() const { return m_Route; }
    const engine::Ref<TrafficRoute>& NextRoute() const { return nextRoute; }
    bool IsReadyForAI() const { return m_IsReadyForAI; }
    engine::Vector3 ReferencePosition() const { return (referencePoint ? referencePoint : Sceneling())->Position(); }

    void Connect(const engine::Ref<App::RoadSegment>& roadSegment, const engine::Ref<TrafficRoute>& route);
    void Disconnect();
    /// For a car that comes back from a chase or a detour: when it has left its lane or turned round, takes the near
    /// one that fits its place and heading best.
    void RejoinRoad();
    /// Forgets the lane, for the car's next life.
    void Despawn() override;

    /// Moves on to the next segment or lane when the end is passed, and answers the remain vector there.
    engine::Vector3 UpdateStates(engine::Vector3 segmentRemainDistance);
    engine::Vector3 UpdateStates() { return UpdateStates(GetSegmentRemainDistance()); }
    /// x: metres right of the lane's centre line; z: metres left on the segment.
    engine::Vector3 GetSegmentRemainDistance() const;
    float GetSeekPosition() const { return seekProgress.Position(); }
    /// Metres per second allowed on this segment, and on the next: 0 where the car has to stop.
    float GetTresholdSpeed(float maxSpeed) const;
    float GetNextTresholdSpeed(float maxSpeed) const;
    /// Degrees that a direction points to the right of the lane.
    float GetDistanceAngle(engine::Vector3 direction) const;
    engine::Vector3 GetDirectionDistance(engine::Vector3 forward) const;
    /// The root of the car ahead within 30 m; may be empty.
    engine::Ref<engine::Sceneling> GetNextVehicle(engine::Ref<RoadSeeker>& nextSeeker);
    engine::Vector3 GetForwardPosition(float distance, engine::Ref<TrafficRoute>& route,
                                       engine::Ref<App::RoadSegment>& segment) const;
    bool IsOnLastSegment() const { return m_Route && m_RoadSegment == m_Route->GetEndSegment(); }

    /// Whether waiting for the next lane counts on that lane.
    bool RouteReservationEnabled() const { return routeReservationEnabled; }
    void EnableRouteReservation(bool enable);

    void Initialize(const engine::Ref<VehicleComponents>& vehicle) override;
    void Deinitialize() override {}
    void Spawn() override {}

    engine::Ref<engine::Sceneling> referencePoint; ///< the tracked point of the car; its own object unless set

private:
    void OnObjectEnabled() override;
    void OnObjectDisabled() override;
    /// Every change to what is counted stands between `Count(-1)` and `Count(1)`.
    void Count(int change) const;
    void SetRoute(const engine::Ref<TrafficRoute>& route);
    void SetWaiterRoute(const engine::Ref<TrafficRoute>& route);
    void RefreshNext();

    engine::Ref<App::Road> m_Road;
    engine::Ref<App::RoadSegment> m_RoadSegment, nextRoadSegment;
    engine::Ref<TrafficRoute> m_Route, nextRoute;
    engine::Ref<TrafficRoute> waiterRoute; ///< the next lane, once the car is near it
    engine::Ref<VehiclesManager> vehiclesManager;
    RoadSeekProgress seekProgress;
    bool routeReservationEnabled = true;
    bool m_IsReadyForAI = false;
    bool m_IsCounted = false; ///< between the enable and the disable hook
};

}
