/*
 * Judges in two ways whether a car is blocked. While it sleeps, repeated MarkSleeping calls have
 * the box sensor analyse what it touches, and the answer returns through OnAnalysisDone. While it
 * drives, UpdateStates keeps a timer for each direction, and Imobile needs both to have run out.
 */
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

void VehicleStuckManager::MarkSleeping() {
    // The first call only notes the time and starts the timer, so the first analysis comes five
    // seconds into the sleep at the earliest.
    if (fallAsleepTime < 0) {
        fallAsleepTime = engine::Time::Now();
        checkBoxSenserTimer.Run(CheckInterval);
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
    // Stored before the event, so that its listeners can already ask HitVehicle.
    boxAnalysisResult = result;
    hasBoxAnalysisResult = true;
    if (result.HitImobileObstacle(ComponentsRoot())) OnImobileObstacle.Raise();
}

void VehicleStuckManager::UpdateStates(float vertical, float absoluteSpeed, bool isHemmedIn) {
    if (absoluteSpeed >= StuckSensor::StuckSpeed) return ClearImobile();
    // An unfinished try is dropped when the direction changes, a finished one stays. So 1.5 s
    // forwards and then 1.5 s backwards make the car immobile, while a hemmed-in car runs both at
    // once.
    const auto track = [](DurationTimer& timer, bool isTrying) {
        if (isTrying && !timer.Running())
            timer.Run(TryDuration);
        else if (!isTrying && timer.InProgress())
            timer.Stop();
    };
    track(forwardStuckTimer, vertical > 0 || isHemmedIn);
    track(backStuckTimer, vertical < 0 || isHemmedIn);
}

void VehicleStuckManager::ClearImobile() {
    forwardStuckTimer.Stop();
    backStuckTimer.Stop();
}

}
