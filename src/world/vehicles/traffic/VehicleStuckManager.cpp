#include "world/vehicles/traffic/VehicleStuckManager.h"
#include "engine/core/Describe.h"
#include "world/vehicles/VehicleComponents.h"

ENGINE_DESCRIBE(App::VehicleStuckManager) { ENGINE_FIELD(boxSensor); }

namespace App {

void VehicleStuckManager::Spawn(const engine::Ref<VehicleComponents>& vehicle) {
    if (!boxSensor) boxSensor = vehicle->FindInChildren<AICarBoxSensor>();
    boxSensor->OnAnalysisDone.AddUnique(this, &VehicleStuckManager::OnAnalysisDone);
}

void VehicleStuckManager::Despawn() {
    if (boxSensor) boxSensor->OnAnalysisDone.Remove(this, &VehicleStuckManager::OnAnalysisDone);
}

void VehicleStuckManager::MarkSleeping(bool mayGo) {
    constexpr float SamePlace = 2, LongestStop = 30; // metres, seconds
    const double now = engine::Time::Now();
    m_MayGo = mayGo;
    if (!mayGo || Distance(m_HeldAt, ComponentsRoot()->Position()) > SamePlace) {
        m_HeldAt = ComponentsRoot()->Position();
        m_HeldSince = now;
    }
    if (now > m_HeldSince + LongestStop) {
        // Something in its way comes and goes, or was never there when the box was looked into.
        m_HeldSince = now;
        return OnImobileObstacle.Raise();
    }
    if (fallAsleepTime < 0) {
        fallAsleepTime = engine::Time::Now();
        checkBoxSenserTimer.Run(CheckInterval);
        if (boxSensor && boxSensor->Hit()) boxSensor->AnalyzeContent();
    } else if (checkBoxSenserTimer.Done()) {
        // The timer goes on after an analysis too: the car ahead may lose its driver at any time.
        checkBoxSenserTimer.Run(CheckInterval);
        if (boxSensor && boxSensor->Hit()) boxSensor->AnalyzeContent();
    }
}

void VehicleStuckManager::MarkWakeUp() {
    fallAsleepTime = -1;
    hasBoxAnalysisResult = false;
}

void VehicleStuckManager::OnAnalysisDone(const BoxAnalysisResult& result) {
    // The dead are passed at once, as each car of a queue comes to them. Anything else gets time to move away.
    if (m_MayGo && result.HitOnlyBodies()) return OnImobileObstacle.Raise();
    if (fallAsleepTime >= 0 && engine::Time::Now() < fallAsleepTime + CheckInterval) return;
    boxAnalysisResult = result;
    hasBoxAnalysisResult = true;
    // Somebody who lies in the road, or a car that has no room to back out, would hold up the street for good.
    const float patience = result.vehicleCount == 0 ? 14 : 24; // seconds
    const bool staysInTheWay = fallAsleepTime >= 0 && engine::Time::Now() > fallAsleepTime + patience;
    if (staysInTheWay || result.HitImobileObstacle(ComponentsRoot())) OnImobileObstacle.Raise();
}

void VehicleStuckManager::UpdateStates(float vertical, float absoluteSpeed) {
    if (absoluteSpeed >= StuckSensor::StuckSpeed) return ClearImobile();
    const auto track = [](DurationTimer& timer, bool isTrying) {
        if (isTrying && !timer.Running())
            timer.Run(TryDuration);
        else if (!isTrying && timer.InProgress())
            timer.Stop();
    };
    track(forwardStuckTimer, vertical > 0);
    track(backStuckTimer, vertical < 0);
}

void VehicleStuckManager::ClearImobile() {
    forwardStuckTimer.Stop();
    backStuckTimer.Stop();
}

}
