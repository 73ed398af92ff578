/*
 * Slides door leaves, fades the rolling sound and drives a locomotive from station to station.
 * Each frame TrainStationController looks for a station within braking distance and sets throttle
 * and brake; at a standstill it works the TrainDoorsController, which passes the state on to its
 * leaves and to the wagons. It does nothing until Initialize has given it a train.
 */
#include "engine/railroad/Railroad.h"
#include "engine/audio/AudioSource.h"
#include "engine/core/Describe.h"
#include "engine/scene/Scene.h"

ENGINE_DESCRIBE(engine::WagonDoor) {
    ENGINE_FIELD(m_Slide);
    ENGINE_FIELD(m_Speed);
}
ENGINE_DESCRIBE(engine::TrainDoorsController) {}
ENGINE_DESCRIBE(engine::TrainWagon) {
    ENGINE_FIELD(m_RollingSound);
    ENGINE_FIELD(m_LoudestSpeed);
}
ENGINE_DESCRIBE(engine::Locomotive) {}
ENGINE_DESCRIBE(engine::TrainStation) {
    ENGINE_FIELD(m_StopSeconds);
    ENGINE_FIELD(m_IsTerminus);
}
ENGINE_DESCRIBE(engine::TrainStationController) {}

namespace engine {

void WagonDoor::OnFrame(float deltaTime) {
    const Vector3 position = Sceneling()->LocalPosition(), target = m_IsOpen ? m_Closed + m_Slide : m_Closed;
    if (position != target) Sceneling()->SetLocalPosition(MoveTowards(position, target, m_Speed * deltaTime));
}

void TrainDoorsController::RefreshWagons() {
    m_Wagons.Clear();
    if (const auto locomotive = FindComponent<Locomotive>())
        for (const auto& wagon : locomotive->Wagons()) wagon->Sceneling()->FindAll(m_Wagons);
}

void TrainDoorsController::SetOpen(bool isOpen) {
    // The station controller calls this in each frame at rest, so only a change goes on to search
    // for doors.
    if (std::exchange(m_IsOpen, isOpen) == isOpen) return;
    List<Ref<WagonDoor>> doors;
    Sceneling()->FindAllInChildren(doors, true);
    for (const auto& door : doors) door->SetOpen(isOpen);
    // A car without door leaves keeps its solid hull.
    if (m_Car && !doors.IsEmpty()) m_Car->SetMainCollidersActivity(!isOpen);
    for (const auto& wagon : m_Wagons)
        if (wagon) wagon->SetOpen(isOpen);
}

void TrainWagon::OnFrame(float) {
    if (!m_RollingSound) return;
    // At 7.5 of 15 m/s the share is 0.5 and the pitch 0.9; without a train the share is 0 and the
    // sound silent.
    const float share = m_Train ? InverseLerp(0, m_LoudestSpeed, m_Train->Speed()) : 0;
    m_RollingSound->SetVolume(share);
    m_RollingSound->SetPitch(Lerp(0.6f, 1.2f, share));
}

void TrainStationController::Initialize(const Ref<ITrain>& train) {
    m_Train = train;
    m_Stations.Clear();
    // Collected once: a station added later is found only after another Initialize.
    Scenes::FindAll(m_Stations);
}

Ref<TrainStation> TrainStationController::StationToBrakeFor() const {
    constexpr float TrackWidth = 3; // metres to each side
    const float direction = m_Train->IsPushing(FindComponent<Locomotive>()) ? -1 : 1;
    for (const auto& station : m_Stations) {
        if (!station || station == m_LastStop) continue;
        const Vector3 offset = Sceneling()->PointToLocal(station->Sceneling()->Position());
        // Ahead is +z, or -z when pushing: a station at z = -40 is then 40 m ahead and chosen once
        // the braking distance is at least 40 m.
        const float ahead = offset.z * direction;
        if (std::hypot(offset.x, offset.y) < TrackWidth && ahead > 0 && ahead <= m_Train->BrakingDistance())
            return station;
    }
    return {};
}

void TrainStationController::OnFrame(float deltaTime) {
    constexpr float ClosingSeconds = 2, LeftBehind = 20; // seconds, metres
    if (!m_Train) return;
    // The last stop is skipped until it is more than 20 m away, else the train could brake for it
    // again while leaving. After that it can be served anew.
    if (m_LastStop && Distance(m_LastStop->Sceneling()->Position(), Sceneling()->Position()) > LeftBehind)
        m_LastStop = {};
    // Kept once found, so the brake stays on even when the station no longer passes the search.
    if (!m_Stop) m_Stop = StationToBrakeFor();
    const auto locomotive = FindComponent<Locomotive>();
    // Needs a Locomotive on the same object. The engines are not switched on here, and until they
    // are, Throttle() stays 0.
    locomotive->SetThrottle(m_Stop ? 0 : 1);
    locomotive->SetBrake(m_Stop ? 1 : 0);
    if (!m_Stop || m_Train->Speed() > 0) return;

    m_Waited += deltaTime;
    // With the default of 12 s the doors are told to close at 12 s, and the stop ends at 14 s.
    if (const auto doors = FindComponent<TrainDoorsController>()) doors->SetOpen(m_Waited < m_Stop->m_StopSeconds);
    if (m_Waited < m_Stop->m_StopSeconds + ClosingSeconds) return;
    m_Waited = 0;
    // With m_Stop empty, the next frame can release the brake and open the throttle.
    m_LastStop = std::exchange(m_Stop, {});
    if (m_LastStop->m_IsTerminus) m_Train->ReverseDirection();
}

}
